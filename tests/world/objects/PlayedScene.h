/*
 * Test fixture for a game that a host plays. It creates the managers through GameFacade, opens the
 * session, lays the land, sets the default properties, starts the factions and lets a moment pass,
 * so a test begins with a map that is ready for objects.
 */
#pragma once
#include <gtest/gtest.h>

#include "core/scene/GameFacade.h"
#include "play/session/ShareBBInitFile.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/ObjectsWorld.h"

namespace fg {

/// Humans and goblins on 30 x 30 tiles of land, with the managers where the game looks for them.
struct PlayedScene : testing::Test {
    ObjectsWorld map;
    NetSession net;
    // GameFacade owns the managers and these are references to them. The order counts: the objects
    // are given the terrain, properties and session above.
    TerrainService& terrain =
        GameFacade::Create<TerrainService>(TerrainSettings{.size = {30, 30}, .isPlayed = true}, Node::Make("Env"), net);
    OSOPropertyReader& properties = GameFacade::Create<OSOPropertyReader>();
    OSOServices& objects = GameFacade::Create<OSOServices>(Node::Make("OSO"), terrain, properties, net);

    PlayedScene() {
        net.StartHost();
        terrain.Grid().FillWithLand({30, 30});
        ShareBBInitFile defaults(properties);
        defaults.Init();
        auto& influences = GameFacade::Create<InfluenceManager>(net);
        StartRoutine(&influences, influences.Start());
        // Gives the factions' start routine some frames to finish.
        map.Pass(0.1f);
    }
    // Runs before the members are destroyed, so the managers go while the session and the world
    // they use are still there.
    ~PlayedScene() override { GameFacade::DisposeManagers(); }

    OSOHost* Spawn(const std::string& metaID, IVec2 tile, const std::string& influence = InfluenceData::kGoodGuy) {
        return objects.facade.SpawnOnServer(
            {.position = FGCommonUtil::CellCentre(tile), .metaID = metaID, .shili = influence});
    }
    // For hosts that have blood; the component isn't checked.
    static int LifeOf(const OSOHost& host) { return host.TryGetComponent<OSO_CP_Blood>()->NowBlood(); }
};

}  // namespace fg
