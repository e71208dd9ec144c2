#include "dialogs/settings/SettingsDialog.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Toggle.h"
#include "services/SettingsStore.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/OkMessageDialog.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

using RenderSetting = Proto_OutGame_RenderSetting;

/// For a row of the render settings.
Callback<bool> Writer(void (RenderSetting::*set)(bool)) {
    return {&SettingsStore::Get(), [set](bool isOn) {
                (SettingsStore::Get().renderSetting.*set)(isOn);
                SettingsStore::Get().SaveRenderSetting();
            }};
}

/// For one that is stored as "don't show".
Callback<bool> HidingWriter(void (RenderSetting::*set)(bool)) {
    return {&SettingsStore::Get(), [set](bool isOn) { Writer(set)(!isOn); }};
}

std::string FrameRateLabel() {
    return SettingsStore::Get().renderSetting.maxfpstype() == 0 ? "30FPS" : "60FPS";
}

void NextFrameRate() {
    RenderSetting& setting = SettingsStore::Get().renderSetting;
    setting.set_maxfpstype(setting.maxfpstype() == 0 ? 1 : 0);
    SettingsStore::Get().SaveRenderSetting();
}

std::string CrowdLabel() {
    return SettingsStore::Get().TierLabel();
}

void NextCrowd() {
    SettingsStore::Get().NextTier();
    SettingsStore::Get().SaveRenderSetting();
}

std::string PlantsLabel() {
    return SettingsStore::Get().PlantShareLabel();
}

void NextPlants() {
    SettingsStore::Get().NextPlantShare();
    SettingsStore::Get().SaveRenderSetting();
}

/// Each language in its own words, for those who can't read the present one.
constexpr std::pair<const char*, const char*> kLanguages[] = {{"", ""}, {"en", "English"}, {"zh", "中文"}};

size_t CurrentLanguage() {
    for (size_t i = 0; i < std::size(kLanguages); ++i) {
        if (SettingsStore::Get().Language() == kLanguages[i].first) return i;
    }
    return 0;
}

std::string LanguageLabel() {
    const size_t language = CurrentLanguage();
    return language == 0 ? Texts::Get().Find("Settings/SystemLanguage") : kLanguages[language].second;
}

void NextLanguage() {
    SettingsStore::Get().SetLanguage(kLanguages[(CurrentLanguage() + 1) % std::size(kLanguages)].first);
}

}  // namespace

SettingsDialog::SettingsDialog() : FGDialog("settings/Settings") {
    SettingsStore& settings = SettingsStore::Get();
    const RenderSetting& picture = settings.renderSetting;
    BindSwitch("Left/Setting_Sound", settings.IsMusicOn(), {&settings, &SettingsStore::SetMusic});
    BindSwitch("Left/Setting_FX", settings.AreEffectsOn(), {&settings, &SettingsStore::SetEffects});
    BindChoice("Left/Setting_Language", LanguageLabel, NextLanguage);
    BindSwitch("Left/Setting_HeroControl", picture.iscanunselecthero(), Writer(&RenderSetting::set_iscanunselecthero));
    OnClick("Core/Columns/Left/Setting_HeroControl/Btn_Info",
            [] { OkMessageDialog::ShowLocalized("Settings/HeroControl_Info"); });
    BindSwitch("Left/Setting_IsShowMiniMap", !picture.isnotshowminimap(),
               HidingWriter(&RenderSetting::set_isnotshowminimap));
    BindChoice("Left/Setting_Max_OSO", CrowdLabel, NextCrowd);
    OnClick("Core/Columns/Left/Setting_Max_OSO/Btn_Info",
            [] { OkMessageDialog::ShowLocalized("Settings/MaxObjects_Info"); });
    BindSwitch("Right/Setting_FullScreen", settings.IsFullScreen(), {&settings, &SettingsStore::SetFullScreen});
    BindSwitch("Right/Setting_Shadow", picture.isshowshadow(), Writer(&RenderSetting::set_isshowshadow));
    BindSwitch("Right/Setting_Particle", !picture.isnotshowparticle(),
               HidingWriter(&RenderSetting::set_isnotshowparticle));
    BindChoice("Right/Setting_EvnKind", PlantsLabel, NextPlants);
    BindChoice("Right/Setting_MaxFPS", FrameRateLabel, NextFrameRate);
    BindSwitch("Right/Setting_IsShowFPS", picture.isshowfps(), Writer(&RenderSetting::set_isshowfps));
    RefreshChoices();
    ChildNode("Core/HintTF").SetActive(SceneFlowState::Get().scene == SceneId::RUNTIME);
    OnClick("Core/CloseBtn", &SettingsDialog::Close);
    // A key changes it too.
    FarrowgateFacade::NOTIFY().AddListener(Notices::kSettingChanged, this, [this] {
        Child<Toggle>("Core/Columns/Right/Setting_FullScreen/Switch").SetOn(SettingsStore::Get().IsFullScreen());
    });
}

void SettingsDialog::BindSwitch(const std::string& row, bool isOn, Callback<bool> onChanged) {
    auto& toggle = Child<Toggle>("Core/Columns/" + row + "/Switch");
    toggle.SetOn(isOn);
    toggle.onChanged.Add(std::move(onChanged));
}

void SettingsDialog::BindChoice(const std::string& row, std::string (*label)(), void (*goOn)()) {
    const std::string button = "Core/Columns/" + row + "/Btn";
    choices_.emplace_back(&Child<Text>(button + "/Label"), label);
    OnClick(button, [this, goOn] {
        goOn();
        RefreshChoices();
    });
}

/// All of them, since one is the language.
void SettingsDialog::RefreshChoices() {
    for (const auto& [text, label] : choices_) text->SetText(label());
}

void SettingsDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new SettingsDialog));
}

}  // namespace fg
