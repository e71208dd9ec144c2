/*
 * Shows one side as a list cell and lets its owner attach listeners to the template's buttons. The
 * cell works on its own copy of the side, and listeners get that copy.
 */
#include "editor/sides/InfluenceCell.h"

#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

constexpr Color kGood{0.06f, 0.49f, 0.23f, 1}, kEvil{0.54f, 0.2f, 0.06f, 1};

}  // namespace

InfluenceCell::InfluenceCell(const std::string& templateName, InfluenceData side)
    : ListCell(templateName), side_(std::move(side)) {
    // Reads the member, since the parameter has been moved from.
    root_.SetName(side_.id);
}

void InfluenceCell::OnClick(std::string_view path, Callback<const InfluenceData&> listener) {
    ButtonAt(root_, path).AddListener(this, [this, listener = std::move(listener)] { listener(side_); });
}

void InfluenceCell::Refresh() {
    // Only an alignment of 0 counts as good; any other value gets the brown.
    Widget<Picture>(root_, "Bg").SetColor(side_.alignment == 0 ? kGood : kEvil);
    Widget<Picture>(root_, "Img_TeamColor").SetColor(side_.color);
    Widget<Text>(root_, "NameTF").SetText(side_.DisplayName());
}

}  // namespace fg
