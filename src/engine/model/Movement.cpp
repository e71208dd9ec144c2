/*
 * Samples the curves of all clips into matrices, one for each part in each frame, and strings the
 * clips together in one list. A matrix tells how far a part has gone from its rest in the model,
 * so identity means at rest, and frame 0 holds nothing else.
 */
#include "engine/model/Movement.h"

#include <glm/gtc/matrix_transform.hpp>
#include <map>

namespace engine {
namespace {

constexpr int kFewestFrames = 30, kMostFrames = 100;  // a second

/// Such that the clip has whole frames.
int FrameRate(float length) {
    // 0.8 s fits at 30 already, with 24 steps; 0.45 s would give 13.5 there and climbs to 40,
    // which gives 18. When nothing fits, the highest rate stays.
    int rate = kFewestFrames;
    while (rate < kMostFrames && std::abs(std::remainder(length * static_cast<float>(rate), 1.0f)) > 0.01f) ++rate;
    return rate;
}

/// What isn't moved itself goes along with what it hangs on.
void BakeFrame(const ModelData& model, const std::vector<Joint>& joints, const std::map<size_t, PartPose>& poses,
               std::vector<Mat4>& places) {
    const size_t first = places.size();
    for (size_t i = 0; i < joints.size(); ++i) {
        const int parent = joints[i].parent;
        Mat4 place = parent < 0 ? Mat4(1) : places[first + parent];
        if (const auto pose = poses.find(i); pose != poses.end()) {
            // Read from the right: from the model back to the part's own space, posed into its
            // parent's, out to the model again, then along with the parent's movement.
            if (parent >= 0) place = place * model.parts[parent].place;
            place = place * joints[i].ToParent(pose->second) * glm::inverse(model.parts[i].place);
        }
        places.push_back(place);
    }
}

}  // namespace

Mat4 Joint::ToParent(const PartPose& pose) const {
    // The move goes along the parent's axes, while the turn, standing right of the rotation, goes
    // about the part's own.
    const Mat4 place = glm::translate(Mat4(1), position + pose.move);
    return glm::scale(place * glm::mat4_cast(rotation * FromEuler(pose.turn)), scale * pose.scale);
}

void BakeMovements(ModelData& model, const std::vector<Joint>& joints, const std::vector<Movement>& movements) {
    if (movements.empty()) return;
    PartFrames frames{static_cast<int>(joints.size()), std::vector<Mat4>(joints.size(), Mat4(1))};
    for (const Movement& movement : movements) {
        Clip& clip = model.clips.emplace_back(movement.clip);
        clip.frameRate = FrameRate(movement.length);
        clip.firstFrame = frames.FrameCount();
        const auto rate = static_cast<float>(clip.frameRate);
        // Both ends count: 0.8 s at 30 gives steps 0 to 24, and even a clip of no length gets two
        // frames.
        for (long i = 0; i <= std::max(1l, std::lround(movement.length * rate)); ++i) {
            std::map<size_t, PartPose> poses;
            for (const Curve& curve : movement.curves) curve.Apply(static_cast<float>(i) / rate, poses[curve.Part()]);
            BakeFrame(model, joints, poses, frames.places);
        }
        clip.lastFrame = frames.FrameCount() - 1;
    }
    model.frames = std::make_shared<PartFrames>(std::move(frames));
}

}  // namespace engine
