#pragma once
#include <list>

#include "editor/fill/FillMapScatter.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Fills the map with units: whose, which, how often each, and how densely.
class MapFillDialog final : public FGDialog {
  public:
    static void Show();

  private:
    MapFillDialog();
    void OnOpen() override { Refresh(); }
    void Refresh();
    void ListEntries();
    void ChooseFaction();
    void AddEntry(const std::string& metaID);
    void SetPercent(const std::string& text);
    void Confirm();

    std::list<FillMapUnitEntry> entries_;  // cells know theirs
    std::string faction_;                  // its id; empty until it is chosen
    int percent_ = 60;
};

}  // namespace fg
