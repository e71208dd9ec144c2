#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// A longer text to read, with a heading.
class InfoWindow final : public FGDialog {
  public:
    /// The entries `key`/Title and `key`/Text of the text table. "#Folder#" is where the game keeps its files.
    static void Show(const std::string& key);

    bool IsForReading() const override { return true; }

  private:
    explicit InfoWindow(const std::string& key);
};

}  // namespace fg
