#include "data/schema/TypedValue.h"

#include "core/FGLog.h"
#include "proto_common.pb.h"

namespace fg {
namespace {
constexpr int kNumber = 2;
constexpr int kBool = 3;
constexpr int kText = 4;
}  // namespace

ProtoObjectTypeSaveData ToTypedValue(const TypedValue& value) {
    ProtoObjectTypeSaveData message;
    if (const auto* flag = std::get_if<bool>(&value)) {
        message.set_type(kBool);
        message.set_saveasbool(*flag);
    } else if (const auto* whole = std::get_if<int64_t>(&value)) {
        message.set_type(kNumber);
        message.set_saveasfloat(static_cast<float>(*whole));
    } else if (const auto* number = std::get_if<double>(&value)) {
        message.set_type(kNumber);
        message.set_saveasfloat(static_cast<float>(*number));
    } else if (const auto* text = std::get_if<std::string>(&value)) {
        message.set_type(kText);
        message.set_saveasstring(*text);
    } else {
        FGLog::LogError("Error_19944 an argument is not float,int,bool,string");
    }
    return message;
}

TypedValue FromTypedValue(const ProtoObjectTypeSaveData& message) {
    switch (message.type()) {
        case kNumber:
            return static_cast<double>(message.saveasfloat());
        case kBool:
            return message.saveasbool();
        case kText:
            return message.saveasstring();
        default:
            FGLog::LogError("Error_55998: {}", message.type());
            return int64_t{0};
    }
}

}  // namespace fg
