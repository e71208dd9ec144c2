#include "ui/dialog/SideSheet.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/dialog/SlideInTransition.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

SideSheet::SideSheet(const std::string& templateName) : FGDialog(templateName) {
    OnClick("Core/CloseBtn", &SideSheet::Close);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, &SideSheet::CloseWhenBusy);
    Texts::Get().onLanguageChanged.Add(this, &SideSheet::Close);
}

void SideSheet::OpenSheet(std::unique_ptr<SideSheet> sheet) {
    if (open_) open_->Close();
    open_ = sheet.get();
    FGDialogManager::Get().OpenWindow(std::move(sheet), {.transition = std::make_unique<SlideInTransition>()});
}

void SideSheet::CloseWhenBusy() {
    if (!SceneFlowState::Get().notifyFlags.IsAllClear()) Close();
}

}  // namespace fg
