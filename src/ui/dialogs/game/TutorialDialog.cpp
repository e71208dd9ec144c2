#include "ui/dialogs/game/TutorialDialog.h"

#include "core/scene/GameFacade.h"
#include "engine/frame/Delays.h"
#include "engine/net/NetSession.h"
#include "play/rules/WinLoseSystem.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "world/objects/OSOServices.h"

namespace fg {

void TutorialDialog::Open() {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new TutorialDialog()), {.coverAlpha = 0.45f});
}

/// Nobody taps it away unread.
TutorialDialog::TutorialDialog() : FGDialog("popups/TutorialLetter") {
    constexpr float kReading = 1.5f;
    OnClick("Core/OkBtn", &TutorialDialog::Close);
    ChildNode("Core/OkBtn").SetActive(false);
    Delays::Get().Call(kReading, Callback<>(this, [this] { ChildNode("Core/OkBtn").SetActive(true); }));
}

void TutorialDialog::OnClose() {
    if (GameFacade::Find<OSOServices>()->net.IsServer())
        GameFacade::Find<WinLoseSystem>()->SetShiLiResult("Default_GoodGuy", true);
}

}  // namespace fg
