/*
 * Puts up messages that rise, fade and then remove themselves. The other methods fetch a text by
 * its key and end in Show, which creates the toast, limits its width, finds a place for it and
 * starts both tweens. The width has to be settled before the place, since the place depends on the
 * height.
 */
#include "ui/popups/FloatingToast.h"

#include "engine/objects/Templates.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiTweens.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

// A text of 40 bytes stays for 0.85 + 40 * 0.03 = 2.05 seconds.
constexpr float kShortest = 0.85f, kToReadOneByte = 0.03f;  // seconds; a Chinese word has few characters of many bytes
constexpr float kMoveDistance = 80;
constexpr float kFadeAlpha = 0.6f;
constexpr float kGap = 12;
constexpr float kBelowTopEdge = -210;  // where no game has its bars, and its task below them

/// Long ones, and those in narrow windows, take several lines.
void KeepInWindow(UiRect& panel) {
    constexpr float kMargins = 80;
    const float widest = panel.GetCanvas()->GetRect().Size().x - kMargins;
    if (panel.Size().x <= widest) return;
    panel.SetWidth(widest);
    panel.SetAutoSize(false, true);
}

/// In the first room between those that are still to be seen, which rise; one that says the same goes.
void PlaceAmongEarlierOnes(UiRect& panel, const std::string& text) {
    struct Toast {
        Ref<UiRect> panel;
        std::string text;
        float Top() const { return panel->AnchoredPosition().y; }
    };
    // Lives on between calls; toasts that have ended are dropped at the next one.
    static std::vector<Toast> shown;
    std::erase_if(shown, [&](const Toast& earlier) {
        if (earlier.panel && earlier.text == text) earlier.panel->GetNode().Parent()->Destroy();
        // The text is compared again, as a toast just destroyed may still have its panel. What
        // remains has one, which the sort and the loop rely on.
        return !earlier.panel || earlier.text == text;
    });
    std::ranges::sort(shown, std::greater(), &Toast::Top);
    float top = panel.AnchoredPosition().y;
    for (const Toast& earlier : shown) {
        // Sorted from the top down, so the first toast that stays below even after a full rise
        // ends the search. With top -210, height 40 and gap 12 the limit is -262: one at -350
        // reaches -270 and leaves room, while one at -300 could reach -220, so the new toast goes
        // below it, to -352.
        if (earlier.Top() + kMoveDistance <= top - panel.Size().y - kGap) break;
        top = std::min(top, earlier.Top() - earlier.panel->Size().y - kGap);
    }
    panel.SetAnchoredY(top);
    shown.push_back({&panel, text});
}

}  // namespace

void FloatingToast::Show(const std::string& text, const Color& color) {
    Node* root = Instantiate("popups/Toast");
    if (!root) return;
    auto& message = Widget<Text>(*root, "Panel/MsgTF");
    message.SetText(text);
    message.SetColor(color);
    auto& panel = Widget<UiRect>(*root, "Panel");
    const bool isInGame = SceneFlowState::Exists() && SceneFlowState::Get().scene == SceneId::RUNTIME;
    if (!isInGame) panel.SetAnchoredY(kBelowTopEdge);
    KeepInWindow(panel);
    PlaceAmongEarlierOnes(panel, text);
    const float duration = kShortest + kToReadOneByte * static_cast<float>(text.size());
    Fade(panel, kFadeAlpha, duration).InRealTime();
    // Takes as long as the fade, and its end removes the whole toast.
    Tweens::MoveAxis(panel.GetNode(), 1, kMoveDistance, duration).Relative().InRealTime().OnDone(root, [root] {
        root->Destroy();
    });
}

void FloatingToast::ShowLocalized(const std::string& key) {
    ShowLocalizedColored(key, {1, 1, 1, 1});
}

void FloatingToast::ShowLocalizedColored(const std::string& key, const Color& color) {
    Show(Texts::Get().Find(key), color);
}

void FloatingToast::ShowSuccess(const std::string& key) {
    Show("<color=good>" + Texts::Get().Find(key) + "</color>", {1, 1, 1, 1});
}

void FloatingToast::ShowProblem(const std::string& key) {
    Show("<color=bad>" + Texts::Get().Find(key) + "</color>", {1, 1, 1, 1});
}

}  // namespace fg
