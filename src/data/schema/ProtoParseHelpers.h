#pragma once
#include "engine/base/Math.h"
#include "proto_common.pb.h"

namespace fg {

inline ProtoVectorInt2 ToProtoVectorInt2(engine::IVec2 vector) {
    ProtoVectorInt2 message;
    message.set_x(vector.x);
    message.set_y(vector.y);
    return message;
}
inline engine::IVec2 FromProtoVectorInt2(const ProtoVectorInt2& message) {
    return {message.x(), message.y()};
}

inline ProtoVector2 ToProtoVector2(engine::Vec2 vector) {
    ProtoVector2 message;
    message.set_x(vector.x);
    message.set_y(vector.y);
    return message;
}
inline engine::Vec2 FromProtoVector2(const ProtoVector2& message) {
    return {message.x(), message.y()};
}

inline ProtoVector3 ToProtoVector3(engine::Vec3 vector) {
    ProtoVector3 message;
    message.set_x(vector.x);
    message.set_y(vector.y);
    message.set_z(vector.z);
    return message;
}
inline engine::Vec3 FromProtoVector3(const ProtoVector3& message) {
    return {message.x(), message.y(), message.z()};
}

}  // namespace fg
