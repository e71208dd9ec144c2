/*
 * Supplies what scene objects need to live in a test without the whole game. ObjectsWorld adds the
 * real templates, navigation, interface and silent sounds to the map world and moves time on; an
 * ObjectsPeer is one player with a session, terrain and objects of its own. Tests declare the
 * world first and the peers after it, so the peers go first, and several peers can share one world
 * as host and guest.
 */
#pragma once
#include "core/GameSoundManager.h"
#include "core/scene/MapMode.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/files/AssetNames.h"
#include "engine/files/Assets.h"
#include "engine/input/InputEvents.h"
#include "engine/nav/Navigation.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Ui.h"
#include "ui/scene/SceneFlowState.h"
#include "world/map/MapWorld.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// All that scene objects need, with the real tables and templates.
struct ObjectsWorld : MapWorld {
    SceneFlowState flow;
    Navigation navigation{Navigation::Answers::NextUpdate};
    InputQueue fingers;
    Theme theme;
    Ui ui;
    Sounds sounds{{.folder = Assets::Folder() / "sounds", .silent = true}};
    GameSoundManager soundManager;
    const ActorConfigTable tables;

    ObjectsWorld() {
        flow.scene = SceneId::RUNTIME;
        SetCurrentMapMode(MapMode::Defence);
        world.templates.AddSource([names = AssetNames("templates", "*.txt")](const std::string& name) {
            const std::string* path = names.Find(name);
            // An unknown name gives nothing instead of failing, which leaves the answer to the
            // caller.
            return path ? Assets::Read(*path) : std::nullopt;
        });
        AddObjectTemplates();
    }
    // Quits while the members of this struct still live; the base's destructor does so too, but by
    // then they are gone.
    ~ObjectsWorld() { world.loop.Quit(); }

    /// Lets the game run.
    void Pass(float seconds, float frame = 0.03f) {
        // Runs whole frames until the time is reached, so it may overshoot: 0.1 seconds at 0.03 a
        // frame are four frames, or 0.12.
        for (float past = 0; past < seconds; past += frame) world.Frame(frame);
    }
};

/// One who plays on a map of 30 x 30 tiles of land, with objects of its own.
struct ObjectsPeer {
    static constexpr int kBuildTime = 4;  ///< seconds, of all buildings

    explicit ObjectsPeer(bool isPlayed = true)
        : terrain({.size = {30, 30}, .isPlayed = isPlayed}, *land, net), objects(*root, terrain, properties, net) {
        terrain.Grid().FillWithLand({30, 30});
        properties.globalTable.GetOrCreate<ShareBB_Int>("Property_BuildTime").SetValue(kBuildTime);
        net.SetTemplates(
            {"House_Lv1", "Wall_Lv1", "Tower_Archer_Lv1", "Goblin_Skinny", "Goblin_Portal", "Bridge_Wood"});
    }
    ~ObjectsPeer() {
        // The nodes go while terrain and objects still exist, as members are destroyed after this
        // body. A Ref is empty when its node has gone already.
        if (land) land->DestroyNow();
        if (root) root->DestroyNow();
    }

    OSOHost* Spawn(const std::string& metaID, IVec2 tile, const std::string& influence = "Default_GoodGuy") {
        return objects.facade.SpawnOnServer(
            {.position = FGCommonUtil::CellCentre(tile), .metaID = metaID, .shili = influence});
    }
    // The tile must lie on the map, since the pointer isn't checked; a tile nobody stands on gives
    // null.
    const OSOHost* At(IVec2 tile) { return terrain.Grid().TryGetTile(tile)->buildingOccupant.Get(); }

    // Members are built in this order, whatever the constructor's list says: session and nodes
    // must come before the terrain and objects that receive them.
    NetSession net;
    Ref<Node> land = &Node::Make("Env");
    Ref<Node> root = &Node::Make("OSO");
    TerrainService terrain;
    OSOPropertyReader properties;
    OSOServices objects;
};

}  // namespace fg
