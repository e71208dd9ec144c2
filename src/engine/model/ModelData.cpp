/*
 * Looks up parts and clips by going through their lists, where the first match counts, and turns a
 * moment of a clip into two neighbouring frames and the share between them.
 */
#include "engine/model/ModelData.h"

namespace engine {

int ModelData::FindPart(std::string_view partName) const {
    for (size_t i = 0; i < parts.size(); ++i) {
        if (parts[i].name == partName) return static_cast<int>(i);
    }
    return -1;
}

int ModelData::FindClip(int32_t id) const {
    for (size_t i = 0; i < clips.size(); ++i) {
        if (std::ranges::count(clips[i].ids, id)) return static_cast<int>(i);
    }
    return -1;
}

ModelPose ModelData::PoseAt(int clip, float time) const {
    if (clip < 0) return {};
    const Clip& playing = clips[clip];
    const float at = std::clamp(time, 0.0f, playing.Length()) * static_cast<float>(playing.frameRate);
    // With frames 10 to 20 at 10 a second, 0.25 seconds give 12, 13 and 0.5. The end gives 19, 20
    // and 1, so the second frame stays within the clip.
    const int frame = std::min(playing.firstFrame + static_cast<int>(at), playing.lastFrame - 1);
    return {static_cast<uint16_t>(frame), static_cast<uint16_t>(frame + 1),
            at - static_cast<float>(frame - playing.firstFrame)};
}

}  // namespace engine
