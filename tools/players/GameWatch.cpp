#include "GameWatch.h"

#include <algorithm>

#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "data/schema/InfluenceData.h"
#include "play/economy/ShareBB_ResourceStore.h"
#include "world/combat/DamageTarget.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

void GameWatch::Look() {
    Sight now;
    for (const OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
        const auto* blood = host->TryGetComponent<OSO_CP_Blood>();
        const std::string& side = host->Container().ShiLi_String();
        if (blood && side == InfluenceData::kBadGuy) now.enemies += blood->NowBlood();
        if (!blood || side != InfluenceData::kGoodGuy) continue;
        now.own += blood->MaxBlood();
        now.buildings += host->Target() && !host->Target()->IsUnit();
    }
    hasFought_ = hasFought_ || now.enemies < before_.enemies;
    const bool isQuiet = now.enemies >= before_.enemies && now.own == before_.own;
    quiet_ = hasFought_ && isQuiet ? quiet_ + 1 : 0;
    longest_ = std::max(longest_, quiet_);
    fallen_ += std::max(before_.buildings - now.buildings, 0);
    least_ = std::min(least_, LeftOfHome());
    before_ = now;
}

int GameWatch::LeftOfHome() {
    constexpr float kLives = 20;
    if (CurrentMapMode() == MapMode::TD)
        return static_cast<int>(
            std::max(GameFacade::Find<ShareBB_ResourceStore>()->GetSelfEconomy().Value().life, 0.0f) / kLives * 100);
    const auto homes = GameFacade::Find<OSOServices>()->index.GetHomebases(InfluenceData::kGoodGuy);
    if (homes.empty()) return 0;
    const auto* blood = homes.front()->TryGetComponent<OSO_CP_Blood>();
    return blood ? static_cast<int>(100.0f * blood->NowBlood() / blood->MaxBlood()) : 100;
}

}  // namespace fg
