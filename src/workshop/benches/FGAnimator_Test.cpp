#include "core/Common.h"
#include "engine/model/Animator.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// Plays one clip of the model again and again.
class FGAnimator_Test final : public Component {
  public:
    void OnStart() override { animator_ = GetNode().Get<Animator>(); }
    void OnUpdate() override {
        if (animator_ && (!isPlaying_ || animator_->IsFinished())) isPlaying_ = animator_->Play(clip_);
    }

    static void DescribeFields(Fields& fields) { fields.Add("clip", &FGAnimator_Test::clip_); }

  private:
    std::string clip_ = "Shoot";
    Animator* animator_ = nullptr;
    bool isPlaying_ = false;
};
REGISTER_COMPONENT(FGAnimator_Test);

}  // namespace fg
