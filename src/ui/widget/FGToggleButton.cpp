/*
 * Adds a selected state to the button on its node and shows it by the sprite. A tap may first flip
 * the state, then reaches the listener that gets the sender, then the plain one, and ends with the
 * sound.
 */
#include "ui/widget/FGToggleButton.h"

#include "engine/ui/Picture.h"
#include "engine/ui/widget/Button.h"

namespace fg {

void FGToggleButton::DescribeFields(Fields& fields) {
    fields.Add("normal", &FGToggleButton::normalSprite_);
    fields.Add("selected", &FGToggleButton::selectSprite_);
    fields.Add("sound", &FGToggleButton::sound);
}
REGISTER_COMPONENT(FGToggleButton);

void FGToggleButton::Bind() {
    // Each public setter comes through here, but the tap may be connected only once, or an
    // automatic toggle would flip twice.
    if (std::exchange(isBound_, true)) return;
    SetUp([&] { GetNode().GetOrAdd<Button>().onClick.Add(this, &FGToggleButton::OnTap); });
}

void FGToggleButton::AddOnClickListener(Callback<> listener) {
    Bind();
    onClick_ = std::move(listener);
}

void FGToggleButton::AddOnClickListener(Callback<FGToggleButton&> listener) {
    Bind();
    onSenderClick_ = std::move(listener);
}

void FGToggleButton::InitAsAutoToggle() {
    Bind();
    isAutoToggle_ = true;
}

void FGToggleButton::SetIsSelected(bool isSelected) {
    Bind();
    isSelected_ = isSelected;
    GetNode().GetOrAdd<Picture>().SetSprite(isSelected ? selectSprite_ : normalSprite_);
}

void FGToggleButton::OnTap() {
    // Otherwise the state is left to the owner, as FGToggleGroup does it.
    if (isAutoToggle_) SetIsSelected(!isSelected_);
    Guarded("listener of a toggle", [&] { onSenderClick_(*this); });
    Guarded("listener of a toggle", [&] { onClick_(); });
    PlayClickSound(sound);
}

}  // namespace fg
