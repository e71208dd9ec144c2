/*
 * Puts marks on the map with nodes from FGObjectPool and remembers them in icons_, so that Clear
 * can hand them back together. Add and AddSign return null when the pool gives no node, and then
 * store nothing. The destructor calls Clear too, so a returned node is the caller's to use only
 * until then.
 */
#include "hud/marks/SceneIcons.h"

#include "core/pool/FGObjectPool.h"
#include "engine/render/LineRenderer.h"
#include "engine/ui/layout/UiRect.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/Widgets.h"

namespace fg {

Node* SceneIcons::AddSign(Vec3 place, const std::string& text) {
    Node* sign = FGObjectPool::Request("play/SceneSign", {.position = place});
    if (!sign) return nullptr;
    Widget<Text>(*sign, "TF").SetText(text);
    icons_.emplace_back(sign);
    return sign;
}

Node* SceneIcons::Add(Vec3 place, const std::string& text, Strength strength) {
    Node* icon = FGObjectPool::Request("play/SceneIcon", {.position = place});
    if (!icon) return nullptr;
    icon->Get<Text>()->SetText(text);
    icon->Get<UiRect>()->SetAlpha(strength == Strength::Faint ? 0.45f : 1);
    icons_.emplace_back(icon);
    return icon;
}

void SceneIcons::AddArrow(Vec3 place) {
    icons_.emplace_back(FGObjectPool::Request("play/SceneArrow", {.position = place}));
}

void SceneIcons::AddLine(Vec3 from, Vec3 to) {
    constexpr float kHeight = 0.1f;
    constexpr float kAside = 22, kAlong = 0.61f;  // where the bow's corner lies: in degrees, and a part of the way
    constexpr int kPieces = 12;
    Node* line = FGObjectPool::Request("play/CurvedLine");
    if (!line) return;
    from.y = to.y = kHeight;
    const float side = to.x < from.x ? 1.0f : -1.0f;  // two that help each other have two lines
    const Vec3 corner = from + FromEuler({0, side * kAside, 0}) * (kAlong * (to - from));
    auto& points = line->Get<LineRenderer>()->points;
    // A pooled line may have been used before, so its former points have to go.
    points.clear();
    // A quadratic curve of 13 points: it starts at from, ends at to, and halfway weighs from,
    // corner and to as 1:2:1.
    for (int i = 0; i <= kPieces; ++i) {
        const float part = static_cast<float>(i) / kPieces;
        points.push_back(glm::mix(glm::mix(from, corner, part), glm::mix(corner, to, part), part));
    }
    icons_.emplace_back(line);
}

void SceneIcons::Clear() {
    for (const Ref<Node>& icon : icons_) {
        // AddArrow stores the pool's answer untested, so an entry can be empty.
        if (icon) FGObjectPool::Recycle(icon.Get());
    }
    icons_.clear();
}

}  // namespace fg
