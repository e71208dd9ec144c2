/*
 * Shows the account's hero and opens HeroChoiceDialog on a tap. When the dialog closes, the panel
 * draws itself anew and only then tells its own listeners.
 */
#include "dialogs/choice/HeroChoicePanel.h"

#include "data/meta/MetaI18N.h"
#include "dialogs/choice/HeroChoiceDialog.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "services/AccountStore.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"

namespace fg {

REGISTER_COMPONENT(HeroChoicePanel);

void HeroChoicePanel::OnStart() {
    ButtonAt(GetNode(), "Btn_ChoiceHero").AddListener(this, [this] {
        HeroChoiceDialog::Open({this, [this] {
                                    Refresh();
                                    onChosen();
                                }});
    });
    Refresh();
}

void HeroChoicePanel::Refresh() {
    // The panel keeps no hero of its own, so a change made elsewhere shows only after another
    // Refresh.
    const std::string& hero = AccountStore::Get().HeroMetaId();
    Widget<Picture>(GetNode(), "Bg/Icon").SetSprite(IconSpriteResolver::GetPortraitIcon(hero));
    Widget<Text>(GetNode(), "Bg/NameTF").SetText(MetaI18N::GetMetaDisplayName(hero, false));
}

}  // namespace fg
