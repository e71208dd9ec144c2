#pragma once
#include <string>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// What scripts can do, for those who write one: docs/scripts.md in pages.
class ScriptManualDialog final : public FGDialog {
  public:
    /// Over whatever they are writing.
    static void Show();
    void OnOpen() override { ShowPage(); }

  private:
    ScriptManualDialog();
    void ShowPage();
    void Copy();
    std::string Page() const;

    const std::string manual_;
};

}  // namespace fg
