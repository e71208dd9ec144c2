#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// A short remark, such as why something can't be done now. Nothing waits for its end; else see MessageDialog.
class OkMessageDialog final : public FGDialog {
  public:
    static void Show(const std::string& message);
    /// `key` is one of the text table.
    static void ShowLocalized(const std::string& key);

  private:
    explicit OkMessageDialog(const std::string& message);
};

}  // namespace fg
