#pragma once
#include "ui/widget/FGScrollList.h"

namespace fg {

class EditorChoiceListDialog;
class IEditorPaletteMeta;

/// One thing that can be placed on the map: how it looks and what it is called.
class Mono_EGM_ChoiceDragDropTarget_CellRender final : public ListCell {
  public:
    Mono_EGM_ChoiceDragDropTarget_CellRender(const IEditorPaletteMeta& thing, EditorChoiceListDialog& dialog);

    void Refresh() override;
    int SortOrder() const override;

  private:
    const IEditorPaletteMeta& thing_;
    EditorChoiceListDialog& dialog_;
};

}  // namespace fg
