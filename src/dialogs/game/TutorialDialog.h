#pragma once
#include "ui/dialog/FGDialog.h"

namespace engine {
class Texture;
}

namespace fg {

/// The goblin king's first letter. When the host has read it, the first level is won.
class TutorialDialog final : public FGDialog {
  public:
    static void Open();
    /// Crumples the sheet beforehand, beside the game.
    static std::shared_ptr<Texture> MakePaper();

  private:
    TutorialDialog();
    void OnClose() override;
};

}  // namespace fg
