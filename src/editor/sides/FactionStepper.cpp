/*
 * Steps through the sides of the map with two buttons. Only the id of the selected side is kept;
 * the ordered list is built anew for each step and each refresh, so it follows changes to the
 * sides. A step selects the neighbour and then raises onChanged, while Select alone only updates
 * the display.
 */
#include "editor/sides/FactionStepper.h"

#include "core/scene/GameFacade.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

// The pointers lead into the manager's own data, so the list is for immediate use and not for
// keeping.
std::vector<const InfluenceData*> SidesInOrder() {
    std::vector<const InfluenceData*> sides;
    for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) sides.push_back(&side);
    // Stable, so sides with equal sortOrder keep the manager's order from one call to the next.
    std::ranges::stable_sort(sides, {}, &InfluenceData::sortOrder);
    return sides;
}

int IndexOf(const std::vector<const InfluenceData*>& sides, const std::string& id) {
    const auto found = std::ranges::find(sides, id, &InfluenceData::id);
    // An unknown id counts as the first side. With an empty list the result is 0 too, so callers
    // must check before they use it as an index.
    return found == sides.end() ? 0 : static_cast<int>(found - sides.begin());
}

}  // namespace

void FactionStepper::OnStart() {
    ButtonAt(GetNode(), "Btn_Prev").AddListener(this, [this] { Step(-1); });
    ButtonAt(GetNode(), "Btn_Next").AddListener(this, [this] { Step(1); });
}

void FactionStepper::Select(const std::string& side) {
    selected_ = side;
    Refresh();
}

void FactionStepper::Step(int by) {
    const auto sides = SidesInOrder();
    const int next = IndexOf(sides, selected_) + by;
    // Doesn't wrap around: with three sides, a step from index 2 gives 3 and is dropped, and no
    // listener is called.
    if (next < 0 || next >= std::ssize(sides)) return;
    Select(sides[next]->id);
    onChanged(selected_);
}

void FactionStepper::Refresh() {
    const auto sides = SidesInOrder();
    const int index = IndexOf(sides, selected_);
    ButtonAt(GetNode(), "Btn_Prev").SetInteractable(index > 0);
    ButtonAt(GetNode(), "Btn_Next").SetInteractable(index + 1 < std::ssize(sides));
    // Without sides both buttons are already disabled, as 0 > 0 and 1 < 0 are false, and there is
    // nothing to index.
    if (sides.empty()) return;
    // Replaces an id that wasn't found by that of the first side, so Selected agrees with what is
    // shown.
    selected_ = sides[index]->id;
    Widget<Picture>(GetNode(), "Img_ShiLi_Color").SetColor(sides[index]->color);
    Widget<Text>(GetNode(), "TF_ShiLi_Name").SetText(sides[index]->DisplayName());
}
REGISTER_COMPONENT(FactionStepper);

}  // namespace fg
