#pragma once
#include <string>
#include <string_view>

#include "engine/frame/Clock.h"
#include "engine/model/ModelData.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

class Fields;
class ModelView;

/// Plays the clips of a model in its node's time (see GoesOnInPause): of the first ModelView with clips on its node or
/// below it. It counts alone: with the ModelView off, out of sight or without a screen, all stays the same. Whenever it
/// is enabled it begins with its start clip.
///
///     + Animator
///     Model + ModelView model=Goblin_Skinny
class Animator : public Component {
  public:
    static constexpr float kBlendSeconds = 0.12f;  ///< from one clip to the next

    /// Each event that the clip passes, once and in order, however long the frame. A listener may start another clip:
    /// the old one's remaining events are dropped and the rest of the frame is the new one's.
    Event<const ClipEvent&> clipEvents;

    /// From its beginning, also when it plays already. The id is the StringHash of a clip's name or of a trigger.
    /// False when the model has no such clip: then the present one goes on.
    bool Play(int32_t id);
    bool Play(std::string_view clipOrTrigger);
    /// The clip goes on from there, 0 to 1 of its length; what lies before has no events.
    void SkipTo(float part);

    /// 1 is as it was made; 0 stands still.
    float Speed() const { return speed_; }
    void SetSpeed(float speed);

    const Clip* Playing() const;          ///< null when the model has no clips
    float Time() const { return time_; }  ///< seconds into the clip
    bool IsFinished() const;              ///< holds the last moment of a clip that doesn't loop
    /// Seconds at speed 1; 0 when there is none.
    float ClipLength(int32_t id);
    float ClipLength(std::string_view clipOrTrigger);

    /// Where a part of the model is now, in the world: for muzzles, hands, hats. The model's own place when it has no
    /// such part.
    Mat4 PlaceOfPart(std::string_view part);

    /// Which baked frames show this moment.
    ModelPose Pose() const;

    void OnEnable() override;
    void OnUpdate() override;
    static void DescribeFields(Fields& fields);

  private:
    struct Moment {
        int clip = -1;
        float time = 0;
    };

    const ModelData* Model();
    void Advance(float seconds);
    float BlendWeight() const { return 1 - blendLeft_ / kBlendSeconds; }

    std::string start_ = "Idle";
    Part<ModelView> view_;
    const ModelData* model_ = nullptr;  // whose clip numbers those below are
    int clip_ = -1;
    float time_ = 0;
    size_t nextEvent_ = 0;
    Moment before_;  // the clip that is being left, stopped there
    float blendLeft_ = 0;
    float speed_ = 1;
    TimeKind timeKind_ = TimeKind::Game;
};

}  // namespace engine
