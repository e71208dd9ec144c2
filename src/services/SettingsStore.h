#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "engine/objects/Ref.h"
#include "proto_out_game.pb.h"

namespace fg {

/// What the player has set, in force from the start of the program.
class SettingsStore : public Service<SettingsStore>, public Trackable {
  public:
    SettingsStore();

    // A change is told as Notices::kSettingChanged.
    bool IsMusicOn() const { return isMusicOn_; }
    void SetMusic(bool isOn);
    bool AreEffectsOn() const { return areEffectsOn_; }
    void SetEffects(bool areOn);
    bool IsFullScreen() const { return isFullScreen_; }
    void SetFullScreen(bool isFull);

    /// "en", "zh"; empty for the system's. What the command line says goes before it.
    const std::string& Language() const { return language_; }
    void SetLanguage(const std::string& language);

    /// Change it and save it: then it is in force, and told as Notices::kRenderSettingSaved.
    Proto_OutGame_RenderSetting renderSetting;
    void SaveRenderSetting();

    /// How much of what can grow on a map does, from 0 to 1.
    float PlantShare() const;
    void NextPlantShare();
    const std::string& PlantShareLabel() const;

    /// How many scene objects a game may have; -1 for as many as it wants.
    int MaxSceneObjects() const;
    /// The next choice after the present one, from the last to the first.
    void NextTier();
    /// "Few", "Many" and so on, in the player's language.
    const std::string& TierLabel() const;

  private:
    void ApplySound() const;
    void ApplyRenderSetting() const;

    bool isMusicOn_ = true;
    bool areEffectsOn_ = true;
    bool isFullScreen_ = false;
    std::string language_;
};

}  // namespace fg
