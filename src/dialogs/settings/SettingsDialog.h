#pragma once
#include "ui/dialog/FGDialog.h"

namespace engine {
class Text;
}

namespace fg {

/// What the player can set; every change holds at once, and is kept. A new setting is a field of
/// Proto_OutGame_RenderSetting, a row in the template settings/Settings and a line in the constructor.
class SettingsDialog final : public FGDialog {
  public:
    static void Show();

    bool IsForReading() const override { return true; }

  private:
    SettingsDialog();

    /// A row that is on or off.
    void BindSwitch(const std::string& row, bool isOn, Callback<bool> onChanged);
    /// A row with a button that goes on to the next choice. `label` says which one holds.
    void BindChoice(const std::string& row, std::string (*label)(), void (*goOn)());
    void RefreshChoices();

    std::vector<std::pair<Text*, std::string (*)()>> choices_;
};

}  // namespace fg
