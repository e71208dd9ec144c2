#include "ui/dialogs/popups/SettingsDialog.h"

#include "engine/ui/widget/Toggle.h"
#include "services/SettingsStore.h"
#include "ui/framework/dialog/FGDialogManager.h"

namespace fg {

SettingsDialog::SettingsDialog() : FGDialog("popups/Settings") {
    SettingsStore& settings = SettingsStore::Get();
    auto& music = Child<Toggle>("Core/Music/Switch");
    music.SetOn(settings.IsMusicOn());
    music.onChanged.Add(&settings, &SettingsStore::SetMusic);
    auto& effects = Child<Toggle>("Core/Effects/Switch");
    effects.SetOn(settings.AreEffectsOn());
    effects.onChanged.Add(&settings, &SettingsStore::SetEffects);
    auto& frameRate = Child<Toggle>("Core/FrameRate/Switch");
    frameRate.SetOn(settings.renderSetting.isshowfps());
    frameRate.onChanged.Add(&settings, [&settings](bool isShown) {
        settings.renderSetting.set_isshowfps(isShown);
        settings.SaveRenderSetting();
    });
    OnClick("Core/CloseBtn", &SettingsDialog::Close);
}

void SettingsDialog::Show() {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new SettingsDialog));
}

}  // namespace fg
