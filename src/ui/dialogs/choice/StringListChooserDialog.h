#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

class FGScrollList;

/// All buildings that can be taken into a game, of which the player picks some. Leaving it changes nothing.
class StringListChooserDialog final : public FGDialog {
  public:
    using Done = Callback<const std::vector<std::string>&>;  ///< meta ids in the order in which they were picked

    /// What isn't offered any more is dropped from `chosen`.
    static void Show(int most, const std::vector<std::string>& chosen, Done onDone);

    /// For its cells.
    bool IsChosen(const std::string& metaID) const;
    void Toggle(const std::string& metaID);

  private:
    StringListChooserDialog(int most, const std::vector<std::string>& chosen, Done onDone);
    void AddCells(const std::vector<std::string>& chosen);
    void Refresh();
    void Confirm();

    size_t most_;
    std::vector<std::string> chosen_;
    Done onDone_;
    FGScrollList& list_;
};

}  // namespace fg
