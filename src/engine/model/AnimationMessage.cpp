/*
 * Turns a model's clips and baked frames into a protobuf message and back. ToMessage stores a clip
 * once for each of its ids, one after another, and ReadMessage joins neighbours that begin at the
 * same frame into one clip again. Matrices go through Write and Read, which must agree on two
 * things: an absent matrix is the identity, and the fields run row by row while a Mat4 is filled
 * column by column.
 */
#include "engine/model/AnimationMessage.h"

namespace engine {
namespace {

using Bone = Proto_FG_GPU_Animated_Sub_EachFrame_BoneInfo;
using Matrix = Proto_FG_Common_Matrix;

/// What is at rest needs no matrix.
void Write(const Mat4& place, Bone& bone) {
    if (place == Mat4(1)) return;
    Matrix& matrix = *bone.mutable_bonevertexlocal2worldmatrix();
    // i = 1 is column 1, row 0, which Read takes from m01; so the message must declare its fields
    // row by row.
    for (int i = 0; i < 16; ++i) {
        const float value = place[i % 4][i / 4];
        if (value != 0) matrix.GetReflection()->SetFloat(&matrix, Matrix::descriptor()->field(i), value);
    }
}

Mat4 Read(const Bone& bone) {
    if (!bone.has_bonevertexlocal2worldmatrix()) return Mat4(1);
    const Matrix& m = bone.bonevertexlocal2worldmatrix();
    return {m.m00(), m.m10(), m.m20(), m.m30(), m.m01(), m.m11(), m.m21(), m.m31(),
            m.m02(), m.m12(), m.m22(), m.m32(), m.m03(), m.m13(), m.m23(), m.m33()};
}

}  // namespace

Proto_FG_GPU_Animated_Target ToMessage(const ModelData& model) {
    Proto_FG_GPU_Animated_Target animation;
    for (const Clip& clip : model.clips) {
        Proto_FG_GPU_Animated_Sub_ClipInfo info;
        info.set_name(clip.name);
        info.set_startframe(clip.firstFrame);
        info.set_endframe(clip.lastFrame);
        info.set_isloop(clip.isLooping);
        info.set_framerate(clip.frameRate);
        for (const ClipEvent& event : clip.events) {
            auto& stored = *info.add_eventlist();
            stored.set_functionname(event.name);
            stored.set_triggertime(event.time);
            stored.set_arg_int(event.id);
        }
        // Ids {7, 9} give two entries that differ only in their id; a clip without ids leaves
        // none.
        for (int32_t id : clip.ids) {
            info.set_id(id);
            *animation.add_clipinfolist() = info;
        }
    }
    if (!model.frames) return animation;
    animation.set_bonenum(model.frames->partCount);
    // With 3 parts, part 1 of frame 2 is places[7]. Each part adds a bone even when its matrix is
    // left out, so the parts behind it keep their numbers.
    for (int i = 0; i < model.frames->FrameCount(); ++i) {
        auto& frame = *animation.add_frameinfolist();
        for (int part = 0; part < model.frames->partCount; ++part)
            Write(model.frames->places[i * model.frames->partCount + part], *frame.add_boneinfolist());
    }
    return animation;
}

void ReadMessage(const Proto_FG_GPU_Animated_Target& animation, ModelData& model) {
    for (const auto& info : animation.clipinfolist()) {
        if (!model.clips.empty() && model.clips.back().firstFrame == info.startframe()) {  // under another name
            // The stored order is kept, so the id that came first in the clip stays first.
            model.clips.back().ids.push_back(info.id());
            continue;
        }
        Clip& clip = model.clips.emplace_back();
        clip.name = info.name();
        clip.ids = {info.id()};
        clip.isLooping = info.isloop();
        clip.firstFrame = info.startframe();
        clip.lastFrame = info.endframe();
        clip.frameRate = info.framerate();
        for (const auto& event : info.eventlist())
            clip.events.push_back({event.triggertime(), event.functionname(), event.arg_int()});
    }
    if (model.clips.empty()) return;
    PartFrames frames{animation.bonenum()};
    frames.places.reserve(static_cast<size_t>(animation.frameinfolist_size() * animation.bonenum()));
    for (const auto& frame : animation.frameinfolist()) {
        for (const Bone& bone : frame.boneinfolist()) frames.places.push_back(Read(bone));
    }
    model.frames = std::make_shared<PartFrames>(std::move(frames));
}

}  // namespace engine
