/*
 * Builds one cell of the choice list: icon and name are set once, and only the selection mark is
 * renewed later. A tap doesn't mark the cell itself but tells the dialog, which holds the one
 * selection that the cells compare themselves with.
 */
#include "editor/objects/Mono_EGM_ChoiceDragDropTarget_CellRender.h"

#include "data/meta/MetaI18N.h"
#include "data/meta/records/MetaInterfaces.h"
#include "editor/objects/EditorChoiceListDialog.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/FGToggleButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"

namespace fg {

// Keeps references to both arguments, so the meta record and the dialog must outlive the cell.
Mono_EGM_ChoiceDragDropTarget_CellRender::Mono_EGM_ChoiceDragDropTarget_CellRender(const IEditorPaletteMeta& thing,
                                                                                   EditorChoiceListDialog& dialog)
    : ListCell("editor/ChoiceCell"), thing_(thing), dialog_(dialog) {
    const std::string& metaID = thing.MetaID();
    root_.SetName(metaID);
    Widget<FGToggleButton>(root_, "Bg").AddOnClickListener(Callback<>(this, [this] {
        dialog_.Select(thing_.MetaID());
    }));
    Widget<Picture>(root_, "Icon").SetSprite(IconSpriteResolver::GetSmallIcon(metaID));
    Widget<Text>(root_, "NameTF").SetText(MetaI18N::GetMetaDisplayName(metaID, false));
}

// Compares by MetaID, so a cell loses its mark here once another one is selected.
void Mono_EGM_ChoiceDragDropTarget_CellRender::Refresh() {
    Widget<FGToggleButton>(root_, "Bg").SetIsSelected(dialog_.Selected() == thing_.MetaID());
}

int Mono_EGM_ChoiceDragDropTarget_CellRender::SortOrder() const {
    return thing_.SortOrder();
}

}  // namespace fg
