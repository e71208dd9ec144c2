#include "engine/model/ModelData.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

Mat4 ModelPart::ToParent(const PartPose& pose) const {
    Mat4 place = glm::translate(Mat4(1), position + pose.move);
    return glm::scale(place * glm::mat4_cast(rotation * FromEuler(pose.turn)), scale * pose.scale);
}

int ModelData::FindPart(std::string_view partName) const {
    for (size_t i = 0; i < parts.size(); ++i) {
        if (parts[i].name == partName) return static_cast<int>(i);
    }
    return -1;
}

int ModelData::FindClip(int32_t id) const {
    for (size_t i = 0; i < clips.size(); ++i) {
        const auto& triggers = clips[i].triggers;
        if (clips[i].id == id || std::find(triggers.begin(), triggers.end(), id) != triggers.end())
            return static_cast<int>(i);
    }
    return -1;
}

void ModelData::Pose(int clip, float time, std::vector<Mat4>& out) const {
    PartPose poses[kMostParts];
    if (clip >= 0) {
        for (const Curve& curve : clips[clip].curves) curve.Apply(time, poses[curve.Part()]);
    }
    out.resize(parts.size());
    for (size_t i = 0; i < parts.size(); ++i) out[i] = parts[i].ToParent(poses[i]);
    for (size_t i = 0; i < parts.size(); ++i) {
        if (parts[i].parent >= 0) out[i] = out[parts[i].parent] * out[i];
    }
    for (size_t i = 0; i < parts.size(); ++i) out[i] = out[i] * parts[i].fromModel;
}

PartPose ModelData::PoseOf(int part, int clip, float time) const {
    PartPose pose;
    if (clip < 0) return pose;
    for (const Curve& curve : clips[clip].curves) {
        if (curve.Part() == part) curve.Apply(time, pose);
    }
    return pose;
}

PartFrames ModelData::BakeFrames() const {
    PartFrames baked;
    if (clips.empty()) return baked;
    baked.partCount = static_cast<int>(parts.size());
    std::vector<Mat4> pose;
    const auto bake = [&](int clip, float time) {
        Pose(clip, time, pose);
        baked.places.insert(baked.places.end(), pose.begin(), pose.end());
    };
    bake(-1, 0);
    for (size_t i = 0; i < clips.size(); ++i) {
        for (int frame = 0; frame <= clips[i].frameCount; ++frame) {
            float share = static_cast<float>(frame) / static_cast<float>(clips[i].frameCount);
            bake(static_cast<int>(i), clips[i].length * share);
        }
    }
    return baked;
}

ModelPose ModelData::FramesAt(int clip, float time) const {
    if (clip < 0) return {};
    const Clip& playing = clips[clip];
    float at = std::clamp(time / playing.length, 0.0f, 1.0f) * static_cast<float>(playing.frameCount);
    int frame = std::min(static_cast<int>(at), playing.frameCount - 1);
    return {static_cast<uint16_t>(playing.firstFrame + frame), static_cast<uint16_t>(playing.firstFrame + frame + 1),
            at - static_cast<float>(frame)};
}

}  // namespace engine
