#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "play/deeds/NetMsg_ClientRequest_AnA_LevelUp.h"

namespace fg {

/// Levels of attack and armour in the endless game, as players see them.
struct AnALevelDisplay {
    using LevelUp = NetMsg_ClientRequest_AnA_LevelUp;

    static std::string Symbol(int type);
    /// "2 → 3"
    static std::string Step(const LevelUp& what);
    /// With symbols; red where the player is short of it.
    static std::string Price(const LevelUp& what);
    /// What one more level does, in a few words.
    static std::string Gain(const LevelUp& what);
    /// "+3", or "+1.5"
    static std::string Plus(float level);

    /// Where the player's side can buy them; one castle stands for all.
    static std::vector<OSOHost*> Places();
};

}  // namespace fg
