#pragma once
#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"

namespace engine {
class Button;
}

namespace fg {

/// What a button sounds like when nobody says otherwise.
inline constexpr const char* kDefaultClickSound = "Audio_UI_Button_Click";
void PlayClickSound(const std::string& name);  ///< "" is silent

/// What a button makes of a double tap that nobody listens to.
enum class DoubleTap {
    Twice,   ///< two clicks
    Once,    ///< one click: the second would undo what the first has done, or do it again
    Series,  ///< one click, too; but whoever taps on means each tap, as for what is wanted again and again
};
bool ReadValue(std::string_view text, DoubleTap& out);  ///< twice, once, series

/// What the game's buttons add to the engine's button on the same node: no second click by a trembling finger, double
/// clicks, and a sound.
class FGButton final : public Component {
  public:
    static void DescribeFields(Fields& fields);

    /// Listeners add up; they are called in the order in which they came, and the sound follows them.
    void AddListener(Callback<> listener);
    template <class Object, class Function>
    void AddListener(Object* owner, Function function) {
        AddListener(Callback<>(owner, std::move(function)));
    }
    /// The first tap of a double click is an ordinary click too; the second one comes here only.
    void AddListener_DoubleClick(Callback<> listener);

    bool Interactable() const;
    void SetInteractable(bool interactable);

    DoubleTap doubleTap = DoubleTap::Twice;
    std::string sound = kDefaultClickSound;

  private:
    Button& Bind();
    void OnTap();
    bool CheckDoubleClick(double now);

    static constexpr double kLongAgo = -1e9;

    bool isBound_ = false;
    Event<> onClick_, onDoubleClick_;
    double lastClickTime_ = kLongAgo;
    double lastTapTime_ = kLongAgo;
    int tapCount_ = 0;
    int series_ = 0;  ///< taps with less than the gap between them
};

}  // namespace fg
