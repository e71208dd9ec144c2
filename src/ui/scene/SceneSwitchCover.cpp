/*
 * Shuts a gate of two doors over the screen and opens it again, and animates the dots behind a
 * loading text. Close creates the gate and waits while the base class moves it through Place; Open
 * only starts the way back and doesn't wait.
 */
#include "ui/scene/SceneSwitchCover.h"

#include "core/GameSoundManager.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/ui/layout/UiRect.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

Ref<SceneSwitchCover> theGate;

constexpr float kBeyondEdge = 100;  // units of the canvas, so that no shadow of a door stays in the picture

}  // namespace

Routine<> SceneSwitchCover::Close() {
    if (!theGate) {
        Node* node = Instantiate("start/Gate");
        // Without the template the caller goes on at once, with nothing hidden.
        if (!node) co_return;
        theGate = node->Get<SceneSwitchCover>();
        GameSoundManager::Get().PlaySound("Audio_UI_CloseDoor");
    }
    while (theGate && !theGate->IsClosed()) co_await NextFrame();
}

void SceneSwitchCover::Open() {
    if (!theGate) return;
    theGate->BeginOpening();
    // The gate finishes opening by itself and is let go here already. A Close in the meantime thus
    // makes a new gate; an opening one never counts as closed, so waiting for it would only end
    // with its destruction.
    theGate = nullptr;
    GameSoundManager::Get().PlaySound("Audio_UI_CloseDoor");
}

void SceneSwitchCover::OnCreate() {
    // Place uses this rectangle without a check, and the base class calls Place as soon as the
    // cover is enabled.
    GetNode().GetOrAdd<UiRect>();
}

void SceneSwitchCover::Place(float shown) {
    Node& root = GetNode();
    // On a canvas 1920 wide the doors stand 960 + 100 = 1060 units away at 0, 530 at 0.5 and meet
    // at 1.
    const float away = (1 - shown) * (root.Get<UiRect>()->Size().x / 2 + kBeyondEdge);
    Widget<UiRect>(root, "Door/Left").SetAnchoredX(-away);
    Widget<UiRect>(root, "Door/Right").SetAnchoredX(away);
    Widget<UiRect>(root, "Logo").SetAlpha(shown);
    const float grown = std::min(1.0f, 1.5f * (1 - shown));  // sooner than the doors are open
    // While closing, the logo shrinks from 4 to 1. While opening it grows from 1 to 2 and is there
    // when `shown` has fallen to a third, since 1.5 * 2/3 = 1.
    NodeAt(root, "Logo").SetLocalScale(Vec3(IsOpening() ? 1 + grown : glm::mix(4.0f, 1.0f, shown)));
    Widget<UiRect>(root, "LoadingTF").SetAlpha(shown);
}
REGISTER_COMPONENT(SceneSwitchCover);

/// Ends its text with dots, which come one by one.
class Mono_LoadingTF_DotAnimation final : public Component {
  public:
    void OnStart() override {
        auto& text = *GetNode().Get<Text>();
        text.SetText(text.GetText() + std::string(kDots, '.'));
    }
    void OnUpdate() override {
        auto step = static_cast<int>(Clock::Get().RealNow() / kInterval);
        auto& text = *GetNode().Get<Text>();
        // The dots are always part of the text and only their visibility changes. With 12
        // characters, 5 of them dots, step 3 shows 12 - 5 + 3 = 10, so three dots; after five dots
        // come none again.
        text.SetVisibleCharacters(text.CharacterCount() - kDots + step % (kDots + 1));
    }

  private:
    static constexpr float kInterval = 0.3f;
    static constexpr int kDots = 5;
};
REGISTER_COMPONENT(Mono_LoadingTF_DotAnimation);

}  // namespace fg
