#include "data/meta/objects/ObjectTemplates.h"

#include <gtest/gtest.h>

#include "data/meta/objects/NetSpawnTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/meta/tables/MetaTableReader.h"
#include "engine/files/AssetNames.h"
#include "engine/files/Assets.h"
#include "engine/model/ModelView.h"
#include "engine/model/Models.h"
#include "engine/net/NetObject.h"
#include "engine/physics/Collider.h"
#include "support/PlayUntil.h"
#include "support/World.h"

namespace fg {
namespace {

/// Only whether there is a model matters here: boxes are made faster.
std::optional<std::string> BoxFor(const std::string& model) {
    if (model == "palette") return "white #ffffff";
    // A missing model file stays missing, so a template that names one is still caught by the
    // checks of Data below.
    if (!Assets::Exists("models/" + model + ".txt")) return std::nullopt;
    return "Box size=(1, 1, 1) color=white";
}

struct TemplatesWorld {
    World world;
    Models models{BoxFor};
    const ActorConfigTable tables;

    /// With the game's own tables, or with these.
    template <class... Records>
    explicit TemplatesWorld(Records... records) : tables(std::move(records)...) {
        // The lambda owns the list of names, so it can be asked long after this constructor is
        // done. A name without a file gives nullopt.
        world.templates.AddSource([names = AssetNames("templates", "*.txt")](const std::string& name) {
            const std::string* path = names.Find(name);
            return path ? Assets::Read(*path) : std::nullopt;
        });
        // Comes last, when the members, with the tables among them, are already built.
        AddObjectTemplates();
    }
};

struct ObjectTemplates : testing::Test, TemplatesWorld {};

TEST_F(ObjectTemplates, WhatStandsInTheTablesCanBeCreated) {
    const struct {
        const char* id;
        float width;
    } things[] = {{"Tower_Archer_Lv2", 2}, {"Trap_Mine_Lv1", 1}, {"Barrack_Sword_Lv1", 3}, {"Homebase_Defence_Lv1", 4},
                  {"Wall_Lv1", 1},         {"TrainTrack_L", 3},  {"Goblin_Portal", 3}};
    for (const auto& thing : things) {
        Node* node = Instantiate(thing.id);
        // Stops the test here, since the lines below use the node.
        ASSERT_TRUE(node) << thing.id;
        EXPECT_FLOAT_EQ(node->Get<BoxCollider>()->Size().x, thing.width) << thing.id;
        EXPECT_TRUE(node->Find("Model")->Get<ModelView>()->Data()) << thing.id;
        EXPECT_GT(node->Find("TopPH")->LocalPosition().y, 0.2f) << thing.id;
    }
    for (const char* id : {"Hero_Knight", "Boss_Tank", "Train_Hit", "Goblin_Skinny"}) {
        EXPECT_TRUE(Instantiate(id)) << id;
    }
    // Being in the tables isn't enough: a buff gets no template.
    EXPECT_FALSE(Templates::Get().Has("Buff_Fire_Lv1"));
}

TEST_F(ObjectTemplates, GuestsCanCopyWhateverAHostCreates) {
    for (const std::string& name : NetSpawnTemplates()) {
        Node* node = Instantiate(name);
        ASSERT_TRUE(node) << name;
        EXPECT_EQ(node->GetOrAdd<NetObject>().TemplateName(), name);
        // Some of these objects may have no model, but one that is there must have loaded.
        if (const Node* model = node->Find("Model")) {
            EXPECT_TRUE(model->Get<ModelView>()->Data()) << name;
        }
    }
}

TEST(NewBuilding, IsSeenByGuestsOnceItStandsInTheTables) {
    MetaTableReader reader;
    reader.Read("EconomyBuildings\n    Bakery size=2 gold=80\n", "economy.txt");
    // The tables must hold Bakery before NetSpawnTemplates is asked for the names both sessions
    // get.
    TemplatesWorld game(std::move(reader.tables));
    NetSession host, guest;
    for (NetSession* session : {&host, &guest}) session->SetTemplates(NetSpawnTemplates());
    host.StartHost();
    ASSERT_TRUE(host.OpenToOthers(47'210));
    guest.StartClient("127.0.0.1", host.Port());
    // Both sessions have to be played along, as each waits for the other's messages.
    ASSERT_TRUE(PlayUntil(game.world, {&host, &guest}, [&] { return guest.IsConnected(); }));
    guest.SetReady();
    // Host and guest know the object by the same number, so the one returned here is what the
    // guest is asked for.
    const uint32_t id = host.Spawn(*Instantiate("Bakery"));
    EXPECT_TRUE(PlayUntil(game.world, {&host, &guest}, [&] { return guest.FindObject(id) != nullptr; }));
}

}  // namespace
}  // namespace fg
