#include "data/meta/ObjectTemplates.h"

#include <gtest/gtest.h>

#include "data/meta/ActorConfigTable.h"
#include "engine/files/Assets.h"
#include "engine/model/ModelView.h"
#include "engine/model/Models.h"
#include "engine/physics/Collider.h"
#include "support/World.h"

namespace fg {
namespace {

std::optional<std::string> TextAt(const std::string& path) {
    return Assets::Exists(path) ? Assets::Read(path) : std::nullopt;
}

TEST(ObjectTemplates, WhatStandsInTheTablesCanBeCreated) {
    World world;
    Models models([](const std::string& name) { return TextAt("models/" + name + ".txt"); });
    const ActorConfigTable tables;
    world.templates.AddSource([](const std::string& name) { return TextAt("templates/" + name + ".txt"); });
    AddObjectTemplates();

    const struct {
        const char* id;
        float width;
    } things[] = {{"Tower_Archer_Lv2", 2}, {"Trap_Mine_Lv1", 1}, {"Barrack_Sword_Lv1", 3}, {"Homebase_Defence_Lv1", 4},
                  {"Wall_Lv1", 1},         {"TrainTrack_L", 3},  {"Goblin_Portal", 3}};
    for (const auto& thing : things) {
        Node* node = Instantiate(thing.id);
        ASSERT_TRUE(node) << thing.id;
        EXPECT_FLOAT_EQ(node->Get<BoxCollider>()->Size().x, thing.width) << thing.id;
        EXPECT_TRUE(node->Find("Model")->Get<ModelView>()->Data()) << thing.id;
        EXPECT_GT(node->Find("TopPH")->LocalPosition().y, 0.2f) << thing.id;
    }
    for (const char* id : {"Hero_Knight", "Boss_Tank", "Train_Hit", "Goblin_Skinny"}) {
        EXPECT_TRUE(Instantiate(id)) << id;
    }
    EXPECT_FALSE(Templates::Get().Has("Buff_Fire_Lv1"));
}

}  // namespace
}  // namespace fg
