#pragma once
#include "data/schema/InfluenceData.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// All that can be set of a side; every change counts at once.
class InfluenceEditDialog final : public FGDialog {
  public:
    static void Show(const std::string& side);

    void OnOpen() override { Refresh(); }

  private:
    explicit InfluenceEditDialog(std::string side);
    InfluenceData& Side() const;
    void Refresh();
    void Rename(const std::string& name);
    void EditTags();
    void ChooseColor();
    void PickBornTile();

    const std::string id_;
};

}  // namespace fg
