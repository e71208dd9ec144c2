#pragma once
#include "engine/objects/Callback.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// All units that there can be on this map; a tap chooses one.
class UnitChooserDialog final : public FGDialog {
  public:
    using Chosen = Callback<const std::string&>;  ///< its MetaID

    static void Show(Chosen onChosen);

  private:
    explicit UnitChooserDialog(Chosen onChosen);
    void OnOpen() override;

    Chosen onChosen_;
};

}  // namespace fg
