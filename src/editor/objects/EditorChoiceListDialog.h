#pragma once
#include "engine/objects/Callback.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

class FGScrollList;

/// Everything that can be placed on this map, in pictures. What has levels is there once.
class EditorChoiceListDialog final : public FGDialog {
  public:
    using Chosen = Callback<const std::string&>;  ///< its MetaID

    static void Show(Chosen onChosen);

    /// For its cells.
    void Select(const std::string& metaID);
    const std::string& Selected() const { return selected_; }

    void OnOpen() override { ShowTab(); }

  private:
    explicit EditorChoiceListDialog(Chosen onChosen);
    void ShowTab();
    void Confirm();

    Chosen onChosen_;
    FGScrollList& list_;
    std::string selected_;
};

}  // namespace fg
