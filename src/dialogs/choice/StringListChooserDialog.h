#pragma once
#include "core/scene/MapMode.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

class FGScrollList;

/// All buildings that can be taken into a game, of which the player picks some. Leaving it changes nothing.
class StringListChooserDialog final : public FGDialog {
  public:
    using Done = Callback<const std::vector<std::string>&>;  ///< meta ids in the order in which they were picked

    /// With the prices on such maps. What isn't offered any more is dropped from `chosen`.
    static void Show(MapMode mode, int most, const std::vector<std::string>& chosen, Done onDone);

    /// For its cells.
    MapMode Mode() const { return mode_; }
    bool IsChosen(const std::string& metaID) const;
    void Toggle(const std::string& metaID);

  private:
    StringListChooserDialog(MapMode mode, int most, const std::vector<std::string>& chosen, Done onDone);
    void AddCells(const std::vector<std::string>& chosen);
    void Refresh();
    void Confirm();

    MapMode mode_;
    size_t most_;
    std::vector<std::string> chosen_;
    Done onDone_;
    FGScrollList& list_;
};

}  // namespace fg
