/*
 * Checks which picture stands for the name of an actor: its model when the tables know it, an
 * empty icon when they don't.
 */
#include "ui/widget/IconSpriteResolver.h"

#include <gtest/gtest.h>

#include "data/meta/tables/ActorConfigTable.h"
#include "data/meta/tables/MetaTableReader.h"
#include "engine/frame/MainThread.h"
#include "engine/model/ModelPictures.h"
#include "engine/model/Models.h"
#include "engine/ui/UiWorld.h"

namespace fg {
namespace {

TEST(IconSpriteResolver, GivesAPictureForEverything) {
    UiWorld ui;
    MainThread mainThread;
    // Each name but the palette gives the same box, so no model has to be read from disk.
    Models models([](const std::string& name) { return name == "palette" ? "" : "Box size=1\n"; });
    ModelPictures pictures;
    MetaTableReader reader;
    // The two names come from different tables, and the goblin's sprite alone is expected to end
    // in "@foe".
    reader.Read("Buildings kind=tower size=2\n    Tower\nUnits score=1\n    Goblin\n", "t.txt");
    ActorConfigTable tables(std::move(reader.tables));

    EXPECT_EQ(IconSpriteResolver::GetSmallIcon("Tower")->name, "model/Tower");
    const SpritePtr goblin = IconSpriteResolver::GetSmallIcon("Goblin");
    EXPECT_EQ(goblin->name, "model/Goblin@foe");
    EXPECT_EQ(goblin->texture->Name(), "Goblin") << "in another colour, but the same model";
    EXPECT_EQ(IconSpriteResolver::GetSmallIcon("Nobody")->name, "Small_Icon_Empty");
    EXPECT_EQ(IconSpriteResolver::GetPortraitIcon("Nobody")->name, "Portrait_Icon_Empty");
}

}  // namespace
}  // namespace fg
