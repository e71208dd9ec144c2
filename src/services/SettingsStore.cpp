#include "services/SettingsStore.h"

#include "core/GameSoundManager.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/schema/MessageIO.h"
#include "engine/app/Engine.h"
#include "engine/files/Entries.h"
#include "engine/files/Storage.h"
#include "engine/graphics/Window.h"
#include "engine/render/Renderer.h"
#include "engine/ui/text/Texts.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"

namespace fg {
namespace {

constexpr const char* kMusic = "Key_Sound";
constexpr const char* kEffects = "Key_FX";
constexpr const char* kFullScreen = "Key_FullScreen";
constexpr const char* kLanguage = "Key_Language";
constexpr int kSparingFrameRate = 30;

struct ObjectTier {
    int mostObjects;
    const char* textKey;
};

constexpr ObjectTier kTiers[] = {{-1, "Settings/Tier_Unlimited"}, {35, "Settings/Tier_VeryFew"},
                                 {60, "Settings/Tier_Few"},       {100, "Settings/Tier_Medium"},
                                 {130, "Settings/Tier_Many"},     {170, "Settings/Tier_VeryMany"}};
constexpr int kTierCount = std::size(kTiers);
constexpr int kDefaultTier = 2;

struct PlantChoice {
    float share;
    const char* textKey;
};

constexpr PlantChoice kPlants[] = {
    {0.1f, "Settings/Tier_Few"}, {0.5f, "Settings/Tier_Medium"}, {1, "Settings/Tier_Many"}};
constexpr int kPlantChoices = std::size(kPlants);

Proto_OutGame_RenderSetting DefaultRenderSetting() {
    Proto_OutGame_RenderSetting setting;
    setting.set_maxfpstype(1);
    setting.set_isshowshadow(true);
    setting.set_resourcekindtype(kPlantChoices - 1);
    setting.set_onscenemaxosotier(kDefaultTier);
    return setting;
}

int TierOf(const Proto_OutGame_RenderSetting& setting) {
    int tier = setting.onscenemaxosotier();
    return tier >= 0 && tier < kTierCount ? tier : kDefaultTier;
}

int PlantsOf(const Proto_OutGame_RenderSetting& setting) {
    return std::clamp(setting.resourcekindtype(), 0, kPlantChoices - 1);
}

}  // namespace

SettingsStore::SettingsStore() : renderSetting(DefaultRenderSetting()) {
    Entries entries;
    isMusicOn_ = entries.GetBool(kMusic, true);
    areEffectsOn_ = entries.GetBool(kEffects, true);
    ApplySound();
    isFullScreen_ = entries.GetBool(kFullScreen);
    if (isFullScreen_) Window::Get().SetFullScreen(true);
    language_ = entries.GetText(kLanguage);
    if (!language_.empty() && Engine::Get().Settings().language.empty()) Texts::Get().SetLanguage(language_);

    Proto_OutGame_RenderSetting saved;
    if (FileTroubles::ReadOwn(StoragePaths::kRenderSettingFile, saved)) renderSetting = saved;
    ApplyRenderSetting();
}

void SettingsStore::ApplySound() const {
    GameSoundManager::Get().SetIsMusicOn(isMusicOn_);
    GameSoundManager::Get().SetIsEffectsOn(areEffectsOn_);
}

void SettingsStore::SetMusic(bool isOn) {
    if (isOn == isMusicOn_) return;
    isMusicOn_ = isOn;
    Entries().SetBool(kMusic, isOn);
    ApplySound();
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kSettingChanged);
}

void SettingsStore::SetEffects(bool areOn) {
    if (areOn == areEffectsOn_) return;
    areEffectsOn_ = areOn;
    Entries().SetBool(kEffects, areOn);
    ApplySound();
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kSettingChanged);
}

void SettingsStore::SetFullScreen(bool isFull) {
    if (isFull == isFullScreen_) return;
    isFullScreen_ = isFull;
    Entries().SetBool(kFullScreen, isFull);
    Window::Get().SetFullScreen(isFull);
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kSettingChanged);
}

void SettingsStore::SetLanguage(const std::string& language) {
    language_ = language;
    Entries().SetText(kLanguage, language);
    Texts::Get().SetLanguage(language);
}

/// Programs without a picture, such as tools and small tests, have nothing to apply it to.
void SettingsStore::ApplyRenderSetting() const {
    if (Engine::Exists()) Engine::Get().SetFrameLimit(renderSetting.maxfpstype() == 0 ? kSparingFrameRate : 0);
    if (Renderer::Exists()) Renderer::Get().SetFeature("Shadows", renderSetting.isshowshadow());
}

void SettingsStore::SaveRenderSetting() {
    ApplyRenderSetting();
    Storage::Get().Write(StoragePaths::kRenderSettingFile, WriteMessage(renderSetting));
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kRenderSettingSaved);
}

float SettingsStore::PlantShare() const {
    return kPlants[PlantsOf(renderSetting)].share;
}

void SettingsStore::NextPlantShare() {
    renderSetting.set_resourcekindtype((PlantsOf(renderSetting) + 1) % kPlantChoices);
}

const std::string& SettingsStore::PlantShareLabel() const {
    return Texts::Get().Find(kPlants[PlantsOf(renderSetting)].textKey);
}

int SettingsStore::MaxSceneObjects() const {
    return kTiers[TierOf(renderSetting)].mostObjects;
}

void SettingsStore::NextTier() {
    renderSetting.set_onscenemaxosotier((TierOf(renderSetting) + 1) % kTierCount);
}

const std::string& SettingsStore::TierLabel() const {
    return Texts::Get().Find(kTiers[TierOf(renderSetting)].textKey);
}

}  // namespace fg
