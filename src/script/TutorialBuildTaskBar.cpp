#include "script/TutorialBuildTaskBar.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "engine/objects/Templates.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "script/LuaEnvSetup.h"
#include "ui/framework/widget/IconSpriteResolver.h"
#include "ui/framework/widget/Widgets.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {

TutorialBuildTaskBar::TutorialBuildTaskBar(Task task) : task_(std::move(task)), panel_(Instantiate("play/TaskBar")) {
    Widget<Picture>(*panel_, "TaskBar/Icon").SetSprite(IconSpriteResolver::GetSmallIcon(task_.metaID));
    FarrowgateFacade::NOTIFY().AddListener(Notices::kBuilt, this, &TutorialBuildTaskBar::OnBuildingFinished);
    RefreshText();
}

TutorialBuildTaskBar::~TutorialBuildTaskBar() {
    if (panel_) panel_->Destroy();
}

void TutorialBuildTaskBar::RefreshText() {
    std::string text = MetaI18N::Translate("Manual/TutorialTask/Build");
    text = Texts::Fill(std::move(text), "#name#", MetaI18N::GetMetaDisplayName(task_.metaID, false));
    text = Texts::Fill(std::move(text), "#now#", std::to_string(built_));
    Widget<Text>(*panel_, "TaskBar/MsgTF").SetText(Texts::Fill(std::move(text), "#max#", std::to_string(task_.count)));
}

void TutorialBuildTaskBar::OnBuildingFinished(OSOHost* building) {
    if (isDone_ || !panel_) return;
    if (building->Container().MetaID() == task_.metaID) ++built_;
    isDone_ = built_ >= task_.count;
    if (!isDone_) return RefreshText();
    panel_->SetActive(false);
    GameFacade::Find<LuaEnvSetup>()->GlobalContainer()->Call(task_.function, task_.arguments);
}

}  // namespace fg
