#pragma once
#include "world/objects/Ability.h"

namespace fg {

/// Walkers go around the object.
class OSO_CP_Obstacle final : public Ability {
  public:
    struct Settings {
        bool isLand = false;  ///< where no other way leads, walkers climb over it
    };
    static void DescribeFields(SettingsOf<OSO_CP_Obstacle>& fields) { fields.Add("isLand", &Settings::isLand); }

    OSO_CP_Obstacle() = default;
    explicit OSO_CP_Obstacle(const Settings& settings) : isLand_(settings.isLand) {}

    void OnBegin(const OSOInitContext&) override;
    void OnEnd() override;

  private:
    bool isLand_ = false;
};

}  // namespace fg
