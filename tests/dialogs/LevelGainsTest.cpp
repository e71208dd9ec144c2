/*
 * Describes each possible upgrade in the actor table, in two map modes, and expects a gain marked
 * as good in the first line.
 */
#include "dialogs/game/LevelGains.h"

#include "core/scene/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/deeds/NetMsg_ClientRequest_LevelUp_Building.h"
#include "ui/DialogWorld.h"

namespace fg {
namespace {

TEST(LevelGains, BeginWithWhatMakesTheNextLevelWorthItsPrice) {
    const ActorConfigTable tables;
    const DialogWorld ui;
    for (const MapMode mode : {MapMode::Defence, MapMode::TD}) {
        SetCurrentMapMode(mode);
        for (const MetaRecord* record : tables.Records()) {
            const std::string next = NetMsg_ClientRequest_LevelUp_Building::NextLevelOf(record->metaID);
            // No next level means there is nothing to describe.
            if (next.empty()) continue;
            const std::string gains = LevelGains::Describe(record->metaID, next);
            EXPECT_NE(gains.substr(0, gains.find('\n')).find("color=good"), std::string::npos) << next << ": " << gains;
        }
    }
    // The mode is shared by the whole process, so it is put back for later tests.
    SetCurrentMapMode(MapMode::None);
}

}  // namespace
}  // namespace fg
