#include "engine/render/passes/ModelBatch.h"

namespace engine {

Mat4 PartFrames::MoveOf(int part, const ModelPose& pose) const {
    const auto at = [&](int frame) { return places[static_cast<size_t>(frame * partCount + part)]; };
    return at(pose.frame) * (1 - pose.blend) + at(pose.nextFrame) * pose.blend;
}

void ModelInstance::SetPlace(const Mat4& world) {
    for (int row = 0; row < 3; ++row) rows[row] = {world[0][row], world[1][row], world[2][row], world[3][row]};
}

uint32_t PackColor(const Color& color) {
    auto byte = [](float part) { return static_cast<uint32_t>(glm::clamp(part, 0.0f, 1.0f) * 255.0f + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

}  // namespace engine
