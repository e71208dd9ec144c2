#pragma once
#include <string>

#include "services/maps/saves/SaveRecord.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Lets the player choose a save to go on with.
class LoadGameDialog final : public FGDialog {
  public:
    using Loaded = Callback<const SaveRecord&>;

    /// Offers the saves of a folder, the latest first. `onLoad` is called only when the player has chosen one.
    static void Show(const std::string& saveFolder, Loaded onLoad);

    void OnOpen() override;
    bool IsForReading() const override { return true; }

  private:
    LoadGameDialog(std::string saveFolder, Loaded onLoad);
    void AskToLoad(const SaveRecord& save);

    std::string saveFolder_;
    Loaded onLoad_;
};

}  // namespace fg
