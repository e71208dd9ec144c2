#include "dialogs/game/TutorialDialog.h"

#include "core/scene/GameFacade.h"
#include "data/schema/InfluenceData.h"
#include "dialogs/game/VictoryCelebration.h"
#include "engine/frame/Delays.h"
#include "engine/model/ModelPictures.h"
#include "engine/net/NetSession.h"
#include "engine/ui/Picture.h"
#include "input/GameCameraManager.h"
#include "play/rules/WinLoseSystem.h"
#include "ui/dialog/FGDialogManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

void TutorialDialog::Open() {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new TutorialDialog()));
}

std::shared_ptr<Texture> TutorialDialog::MakePaper() {
    constexpr int kPixels = 768;
    return ModelPictures::Get().Get("KingsLetter", Color(), kPixels);
}

/// Nobody taps it away unread.
TutorialDialog::TutorialDialog() : FGDialog("popups/TutorialLetter") {
    constexpr float kReading = 1.5f;
    Child<Picture>("Core/Paper").SetTexture(MakePaper());
    OnClick("Core/OkBtn", &TutorialDialog::Close);
    ChildNode("Core/OkBtn").SetActive(false);
    Delays::Get().Call(kReading, Callback<>(this, [this] { ChildNode("Core/OkBtn").SetActive(true); }));
}

/// The victory is celebrated in a moment.
void TutorialDialog::OnClose() {
    constexpr float kSeconds = 2.6f, kNear = 10;  // tiles, as in the level itself
    VictoryCelebration::SetHudAlpha(1);
    if (const OSOHost* castle = VictoryCelebration::Place())
        GameFacade::Find<GameCameraManager>()->FlyTo(castle->Root().Position(), kNear, kSeconds);
    if (!GameFacade::Find<OSOServices>()->net.IsServer()) return;
    for (const InfluenceData* side : GameFacade::Find<InfluenceManager>()->ListMatching(InfluenceData::kPlayers))
        GameFacade::Find<WinLoseSystem>()->SetShiLiResult(side->id, true);
}

}  // namespace fg
