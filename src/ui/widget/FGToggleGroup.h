#pragma once
#include "ui/widget/FGToggleButton.h"

namespace fg {

/// Makes the toggle buttons below it a choice of one, known by the names of their nodes.
class FGToggleGroup final : public Component {
  public:
    /// One listener of each kind; a later one takes its place. Only another choice by the player is a change.
    void AddOnChangeListener(Callback<> listener);
    void AddOnChangeListener(Callback<FGToggleButton&> listener);

    const std::string& SelectBtnName() const { return selectedName_; }  ///< empty before the first choice
    void SetSelectBtn(std::string name);

  private:
    void Bind();
    void RefreshSelection();
    void OnToggleClicked(FGToggleButton& button);

    bool isBound_ = false;
    std::vector<Part<FGToggleButton>> buttons_;  ///< those that were active at the first call
    std::string selectedName_;
    Callback<FGToggleButton&> onSenderChange_;
    Callback<> onChange_;
};

}  // namespace fg
