#include "ui/help/MetaHelpDialog.h"

#include "data/meta/MetaI18N.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/IconSpriteResolver.h"

namespace fg {

MetaHelpDialog::MetaHelpDialog(const std::string& metaID, const std::string& facts, std::optional<WebPage> help)
    : FGDialog("popups/MetaHelp") {
    Child<Text>("Core/Title").SetText(MetaI18N::GetMetaDisplayName(metaID, false));
    Child<Text>("Core/DescTF").SetText(MetaI18N::GetDesc(metaID));
    Child<Text>("Core/FactsTF").SetText(facts);
    ChildNode("Core/FactsTF").SetActive(!facts.empty());
    auto& preview = Child<Picture>("Core/Preview");
    preview.SetSprite(IconSpriteResolver::GetSmallIcon(metaID));
    if (auto* stage = ChildNode("Stage").Get<IMetaPreview>()) stage->ShowIn(preview, metaID);
    OnClick("Core/CloseBtn", &MetaHelpDialog::Close);
    OnClick("Core/OkBtn", &MetaHelpDialog::Close);
    if (!help) return;
    constexpr Vec2 kBesideHelp{160, 46};
    Child<UiRect>("Core/OkBtn").SetAnchoredPosition(kBesideHelp);
    ChildNode("Core/HelpBtn").SetActive(true);
    OnClick("Core/HelpBtn", [this, page = *help] {
        Close();
        ShowWebPage(page);
    });
}

void MetaHelpDialog::Show(const std::string& metaID, const std::string& facts, std::optional<WebPage> help) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new MetaHelpDialog(metaID, facts, help)));
}

}  // namespace fg
