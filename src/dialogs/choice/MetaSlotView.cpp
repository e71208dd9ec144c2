/*
 * Shows the id found at the slot's own index, or the mark of a free place when the list is too
 * short or the id is empty.
 */
#include "dialogs/choice/MetaSlotView.h"

#include "data/meta/MetaI18N.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"

namespace fg {

void MetaSlotView::Show(const std::vector<std::string>& metaIDs) {
    const std::string metaID = index_ < metaIDs.size() ? metaIDs[index_] : "";
    NodeAt(root_, "Icon_Empty").SetActive(metaID.empty());
    NodeAt(root_, "Icon").SetActive(!metaID.empty());
    NodeAt(root_, "NameTF").SetActive(!metaID.empty());
    // With two ids the slot of index 2 ends here; its old picture is merely hidden.
    if (metaID.empty()) return;
    Widget<Picture>(root_, "Icon").SetSprite(IconSpriteResolver::GetSmallIcon(metaID));
    Widget<Text>(root_, "NameTF").SetText(MetaI18N::GetMetaDisplayName(metaID, false));
}

}  // namespace fg
