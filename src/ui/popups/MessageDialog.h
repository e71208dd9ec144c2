#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Tells the player something. Each one lies above those before it.
class MessageDialog final : public FGDialog {
  public:
    /// `onClosed` is called once it is out of sight, whichever button closed it.
    static void Show(const std::string& message, Callback<> onClosed = {});
    /// `key` is one of the text table.
    static void ShowLocalized(const std::string& key, Callback<> onClosed = {});

    void OnClose() override { onClosed_(); }

  private:
    MessageDialog(const std::string& message, Callback<> onClosed);

    Callback<> onClosed_;
};

}  // namespace fg
