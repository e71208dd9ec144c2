#include <gtest/gtest.h>

#include "engine/model/Models.h"
#include "support/World.h"

namespace fg {
namespace {

TEST(ShootEventTest, WhatTremblesStandsStillInAPauseAndAfterwards) {
    World world;
    Models models{[](const std::string& name) -> std::optional<std::string> {
        if (name == "palette") return "";
        return "Box size=1\nClip Idle length=1\n    Event Tremble at=0\n    Event Stand at=0.9\n";
    }};
    world.texts["Wreck"] =
        "Wreck position=(3, 0, 4)\n    + ModelView model=Wreck\n    + Animator\n    + Mono_ShootEvent\n";
    const Node& wreck = *Instantiate("Wreck");
    auto moves = [&, before = wreck.Position()]() mutable {
        world.Frame(0.1f);
        return wreck.Position() != std::exchange(before, wreck.Position());
    };
    moves();
    EXPECT_TRUE(moves());
    world.clock.SetTimeScale(0);
    EXPECT_FALSE(moves());
    world.clock.SetTimeScale(1);
    EXPECT_TRUE(moves());
    for (int i = 0; i < 9; ++i) moves();
    EXPECT_EQ(wreck.Position(), Vec3(3, 0, 4));
}

}  // namespace
}  // namespace fg
