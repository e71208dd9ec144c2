#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// A message that a tap anywhere on the screen takes away, without a sound.
class ClickMessageDialog final : public FGDialog {
  public:
    static void Show(const std::string& message);
    /// `key` is one of the text table.
    static void ShowLocalized(const std::string& key);

  private:
    explicit ClickMessageDialog(const std::string& message);
};

}  // namespace fg
