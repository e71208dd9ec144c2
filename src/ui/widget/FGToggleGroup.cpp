/*
 * Holds the name of the chosen button and makes the buttons below follow it. Both a tap and
 * SetSelectBtn store the name and refresh them all, but only a tap calls the listeners. Bind takes
 * each button's sender listener for the group.
 */
#include "ui/widget/FGToggleGroup.h"

namespace fg {

REGISTER_COMPONENT(FGToggleGroup);

void FGToggleGroup::Bind() {
    if (std::exchange(isBound_, true)) return;
    std::vector<FGToggleButton*> found;
    GetNode().Collect(found, true);
    buttons_.assign(found.begin(), found.end());
    SetUp([&] {
        for (FGToggleButton* button : found) {
            button->AddOnClickListener(Callback<FGToggleButton&>(this, &FGToggleGroup::OnToggleClicked));
        }
    });
}

void FGToggleGroup::AddOnChangeListener(Callback<> listener) {
    Bind();
    onChange_ = std::move(listener);
}

void FGToggleGroup::AddOnChangeListener(Callback<FGToggleButton&> listener) {
    Bind();
    onSenderChange_ = std::move(listener);
}

void FGToggleGroup::SetSelectBtn(std::string name) {
    Bind();
    selectedName_ = std::move(name);
    RefreshSelection();
}

void FGToggleGroup::RefreshSelection() {
    for (Part<FGToggleButton>& button : buttons_) {
        if (button) button->SetIsSelected(button->GetNode().Name() == selectedName_);
    }
}

void FGToggleGroup::OnToggleClicked(FGToggleButton& button) {
    // Compared before the name is overwritten.
    bool isChange = selectedName_ != button.GetNode().Name();
    selectedName_ = button.GetNode().Name();
    // Needed even without a change: a button that toggles itself has just switched off and is
    // selected again here.
    RefreshSelection();
    if (!isChange) return;
    onSenderChange_(button);
    onChange_();
}

}  // namespace fg
