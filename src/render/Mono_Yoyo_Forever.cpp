#include "engine/objects/ComponentType.h"
#include "engine/tween/Tween.h"

namespace fg {

/// Its node sways for as long as it is there, in a pause, too:
///
///     SceneArrow use=play/SceneIcon
///         + Mono_Yoyo_Forever range=(0, 1, 0) speed=1
class Mono_Yoyo_Forever final : public Component {
  public:
    void OnEnable() override {
        if (speed_ <= 0) return;
        swing_ = Tweens::Move(GetNode(), range_, glm::length(range_) / speed_).Relative();
        swing_.Repeat(Tween::kEndless, true).InRealTime();
    }
    void OnDisable() override { swing_.Kill(); }
    static void DescribeFields(Fields& fields) {
        fields.Add("range", &Mono_Yoyo_Forever::range_);
        fields.Add("speed", &Mono_Yoyo_Forever::speed_);
    }

  private:
    Vec3 range_{0, 1, 0};  ///< from where it stands, there and back
    float speed_ = 1;      ///< tiles a second
    Tween swing_;
};
REGISTER_COMPONENT(Mono_Yoyo_Forever);

}  // namespace fg
