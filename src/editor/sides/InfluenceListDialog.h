#pragma once
#include "data/schema/InfluenceData.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// The sides of the map in the order in which players see them: makes, changes, moves and removes them.
class InfluenceListDialog final : public FGDialog {
  public:
    static void Show();

    void OnOpen() override;

  private:
    InfluenceListDialog();
    void Move(const std::string& side, int by);
    void AskForNew();
    void Create(const std::string& id);
};

}  // namespace fg
