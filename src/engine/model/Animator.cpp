/*
 * Counts time through a clip, calls out the events it passes and hands the view the frames to
 * show. OnUpdate first lets Model look whether the view has another model, then Advance moves
 * time_ and nextEvent_, and Pose turns them into frames. clip_ and before_ hold numbers from
 * model_'s list of clips, so they change together with model_; while clip_ is 0 or more, model_
 * isn't null. Listeners run in the middle of Advance and may call Play, so the clip is looked up
 * again after each event.
 */
#include "engine/model/Animator.h"

#include "engine/base/StringHash.h"
#include "engine/frame/GoesOnInPause.h"
#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"

namespace engine {
namespace {

/// Only a listener that restarts a clip from its first event gets that far.
constexpr int kMostStepsInFrame = 500;

}  // namespace

void Animator::OnEnable() {
    timeKind_ = TimeOf(GetNode());
    clip_ = -1;  // nothing to blend from
    blendLeft_ = 0;
    Play(start_);
}

const ModelData* Animator::Model() {
    if (!view_) {
        std::vector<ModelView*> views;
        GetNode().Collect(views);
        auto moving = std::find_if(views.begin(), views.end(),
                                   [](ModelView* view) { return view->Data() && !view->Data()->clips.empty(); });
        if (!views.empty()) view_ = moving != views.end() ? *moving : views[0];
    }
    const ModelData* model = view_ ? view_->Data() : nullptr;
    if (model == model_) return model;
    // Another model was put there: what played goes on with its own clip of that name.
    int32_t id = clip_ >= 0 ? model_->clips[clip_].ids[0] : StringHash(start_);
    model_ = model;
    before_ = {};
    blendLeft_ = 0;
    clip_ = model ? model->FindClip(id) : -1;
    time_ = 0;
    nextEvent_ = 0;
    return model;
}

bool Animator::Play(int32_t id) {
    // This comes before clip_ is read, for it may change both model_ and clip_.
    const ModelData* model = Model();
    int clip = model ? model->FindClip(id) : -1;
    if (clip < 0) return false;
    if (clip_ >= 0) {
        // A blend still under way is dropped: the new one begins at the unmixed moment of the clip
        // being left.
        before_ = {clip_, time_};
        blendLeft_ = kBlendSeconds;
    }
    clip_ = clip;
    time_ = 0;
    nextEvent_ = 0;
    view_->SetPose(Pose());
    return true;
}

bool Animator::Play(std::string_view clipOrTrigger) {
    return Play(StringHash(clipOrTrigger));
}

void Animator::SkipTo(float part) {
    if (clip_ < 0) return;
    const Clip& clip = model_->clips[clip_];
    time_ = std::clamp(part, 0.0f, 1.0f) * clip.Length();
    // An event exactly at time_ is still to come.
    for (nextEvent_ = 0; nextEvent_ < clip.events.size() && clip.events[nextEvent_].time < time_;) ++nextEvent_;
    view_->SetPose(Pose());
}

void Animator::SetSpeed(float speed) {
    // Infinity and what isn't a number become 1; below 0 becomes 0, for Advance only goes forward.
    speed_ = std::isfinite(speed) ? std::clamp(speed, 0.0f, 100.0f) : 1;
}

const Clip* Animator::Playing() const {
    return clip_ >= 0 ? &model_->clips[clip_] : nullptr;
}

bool Animator::IsFinished() const {
    const Clip* clip = Playing();
    return clip && !clip->isLooping && time_ >= clip->Length();
}

float Animator::ClipLength(int32_t id) {
    const ModelData* model = Model();
    int clip = model ? model->FindClip(id) : -1;
    return clip < 0 ? 0 : model->clips[clip].Length();
}

float Animator::ClipLength(std::string_view clipOrTrigger) {
    return ClipLength(StringHash(clipOrTrigger));
}

void Animator::OnUpdate() {
    if (!Model() || clip_ < 0) return;
    float seconds = Clock::Get().DeltaIn(timeKind_) * speed_;
    if (seconds <= 0) return;
    Advance(seconds);
    if (view_) view_->SetPose(Pose());
}

// With an event at 0.5, a step of 0.3 from 0.4 goes to 0.5, calls the event and uses the remaining
// 0.2 to reach 0.7.
void Animator::Advance(float seconds) {
    blendLeft_ = std::max(0.0f, blendLeft_ - seconds);
    for (int step = 0; step < kMostStepsInFrame; ++step) {
        const Clip& clip = model_->clips[clip_];
        bool hasEvent = nextEvent_ < clip.events.size();
        float stop = hasEvent ? clip.events[nextEvent_].time : clip.Length();
        if (time_ + seconds < stop) {
            time_ += seconds;
            return;
        }
        seconds -= stop - time_;
        time_ = stop;
        if (hasEvent) {
            // nextEvent_ moves on before the listener runs, so a Play in there can set it to 0 for
            // the new clip.
            clipEvents(clip.events[nextEvent_++]);
            if (!IsRunning() || clip_ < 0) return;
        } else if (clip.isLooping) {
            time_ = 0;
            nextEvent_ = 0;
        } else {
            return;
        }
    }
}

Mat4 Animator::PlaceOfPart(std::string_view partName) {
    const ModelData* model = Model();
    if (!model) return GetNode().WorldMatrix();
    const Mat4 world = view_->GetNode().WorldMatrix();
    const int part = model->FindPart(partName);
    // To be read from the right: from the part's space to the model's at rest, then to where the
    // clip moves it, then into the world.
    return part < 0 ? world : world * model->MoveOf(part, Pose()) * model->parts[part].place;
}

ModelPose Animator::Pose() const {
    if (clip_ < 0) return {};
    ModelPose pose = model_->PoseAt(clip_, time_);
    if (blendLeft_ <= 0) return pose;
    // Only two frames can be mixed: for this moment each clip shows the one that is nearest.
    const auto nearest = [](const ModelPose& of) { return of.blend < 0.5f ? of.frame : of.nextFrame; };
    // With 0.03 of the 0.12 seconds left the weight is 0.75, so the new clip already counts for
    // three quarters.
    return {nearest(model_->PoseAt(before_.clip, before_.time)), nearest(pose), BlendWeight()};
}

void Animator::DescribeFields(Fields& fields) {
    fields.Add("start", &Animator::start_);
}
REGISTER_COMPONENT(Animator);

}  // namespace engine
