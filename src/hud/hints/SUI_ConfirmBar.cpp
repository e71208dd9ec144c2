#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/input/Gestures.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widget/TouchTarget.h"
#include "play/construction/PlacementHint.h"
#include "script/runtime/LuaEnvSetup.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

bool Overlap(const Rect& a, const Rect& b) {
    const Rect both = Intersect(a, b);
    return both.width > 0 && both.height > 0;
}

}  // namespace

/// The yes and the no that hang over the roof of what is being placed, with what it would bring. Whoever begins to drag
/// on them means what lies below.
class SUI_ConfirmBar final : public TouchTarget {
  public:
    bool WantsDrag(Vec2 way) const override {
        return glm::length(way) >= PanGesture::Settings().startInches * Gestures::Get().PixelsPerInch();
    }
    void OnDrag(const Touch&) override { Ui::Get().LeaveToScene(*this); }
    bool IsClear() const override { return true; }

    /// Where something else lies over the roof, it hangs below the building. It goes when the player looks elsewhere.
    void HangOver(const BuildDragContext& plan) {
        constexpr float kAboveRoof = 26, kEdge = 16;
        const Camera* camera = Camera::Main();
        if (!camera || !plan.root) return;
        const Vec2 screen(Ui::Get().ScreenSize());
        GetNode().SetActive(Rect{0, 0, screen.x, screen.y}.Contains(Vec2(camera->ToScreen(plan.root->Position()))));
        UiRect& area = Area();
        const Vec2 size = GetRect().Size();
        const Vec2 roof = area.FromScreen(Vec2(camera->ToScreen(plan.root->ToWorld(plan.top))));
        const auto [front, back] = GroundOf(plan, *camera);
        const float above = std::max(roof.y + kAboveRoof, area.FromScreen(back).y);
        const float farthest = std::max(kEdge, area.Size().x - size.x - kEdge);
        Rect place{std::clamp(roof.x - size.x / 2, kEdge, farthest), above, size.x, size.y};
        place.y = FreeHeight(place, area.FromScreen(front).y - size.y);
        GetRect().SetAnchoredPosition({place.x + size.x / 2, place.y});
    }

  private:
    UiRect& Area() const { return *GetNode().Parent()->Get<UiRect>(); }

    /// As near to this place as the other bars leave room; `below` is the height for when one above is in the way.
    float FreeHeight(Rect place, float below) const {
        constexpr float kResources = 146, kTask = 256;  // at the top
        const auto* scripts = GameFacade::Find<LuaEnvSetup>();
        const Vec2 room = Area().Size();
        const float highest = room.y - (scripts && scripts->OpenTask() ? kTask : kResources) - place.height;
        if (place.y > highest) place.y = std::min(below, highest);
        for (const Node* other : Area().GetNode().Children()) {
            UiRect* rect = other == &GetNode() || !other->IsActiveSelf() ? nullptr : other->Get<UiRect>();
            if (!rect) continue;
            const Vec2 corner = rect->Corner(), size = rect->Size();
            if (!Overlap(place, {corner.x, corner.y, size.x, size.y})) continue;
            const bool isAbove = corner.y > room.y / 2;
            place.y = isAbove ? std::min(below, corner.y - place.height) : corner.y + size.y;
        }
        return place.y;
    }

    /// The nearest and the farthest corner of the ground that it takes, in pixels.
    static std::pair<Vec2, Vec2> GroundOf(const BuildDragContext& plan, const Camera& camera) {
        const Bounds box = plan.root->Get<Collider>()->WorldBounds();
        const auto pixel = [&](float x, float z) { return Vec2(camera.ToScreen({x, box.min.y, z})); };
        const auto [front, back] = std::ranges::minmax({pixel(box.min.x, box.min.z), pixel(box.min.x, box.max.z),
                                                        pixel(box.max.x, box.min.z), pixel(box.max.x, box.max.z)},
                                                       {}, &Vec2::y);
        return {front, back};
    }
};
REGISTER_COMPONENT(SUI_ConfirmBar);

namespace {

class ConfirmBarHint final : public PlacementHint {
    void OnBuildModeEnter(Node& root) override {
        placedTime_ = kLongAgo;
        bar_ = &Widget<SUI_ConfirmBar>(root, "Safe/SUI_ConfirmBar");
        ButtonAt(bar_->GetNode(), "Buttons/Btn_Ok").AddListener(this, [this] { placedTime_ = Clock::Get().RealNow(); });
    }
    void OnPreviewBegin(BuildDragContext& context) override {
        context_ = &context;
        proposed_ = context.GetCell();
    }
    /// Refresh comes too early for it: in the middle of the tap that has placed the one before.
    void Tick() override {
        if (bar_ && context_ && !IsInRow()) bar_->HangOver(*context_);
    }
    void OnPreviewEnd() override { context_ = nullptr; }

    /// Whoever places a row with it looks at the land and taps on at the same place, where the no would be soon.
    bool IsInRow() const {
        constexpr double kUntilNext = 1.5;  // real seconds
        return Clock::Get().RealNow() < placedTime_ + kUntilNext && context_->GetCell() == proposed_;
    }

    static constexpr double kLongAgo = -1e9;

    Ref<SUI_ConfirmBar> bar_;
    const BuildDragContext* context_ = nullptr;
    IVec2 proposed_{0};
    double placedTime_ = kLongAgo;  ///< real
};
REGISTER_KIND(PlacementHint, ConfirmBarHint, "ConfirmBar");

}  // namespace
}  // namespace fg
