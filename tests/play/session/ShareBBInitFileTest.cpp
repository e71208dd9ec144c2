#include "play/session/ShareBBInitFile.h"

#include <gtest/gtest.h>

#include "core/scene/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/meta/tables/MetaTableReader.h"
#include "services/SavesWorld.h"

namespace fg {
namespace {

TEST(ShareBBInitFile, WhatAMapHasSetComesBackButDefaultsAreNew) {
    SavesWorld world;
    MetaTableReader reader;
    reader.Read("Buildings kind=tower\n    Tower\n        Lv1 gold=100\n", "t.txt");
    ActorConfigTable tables(std::move(reader.tables));
    SetCurrentMapMode(MapMode::Defence);
    {
        OSOPropertyReader properties;
        ShareBBInitFile file(properties);
        file.Init();
        properties.globalTable.GetOrCreate<ShareBB_Int>("Key_GameDay_Per_GameTime").SetValue(30);
        properties.globalTable.GetOrCreate<ShareBB_String>("Key_Mine").SetValue("kept");
        properties.metaTables.GetOrCreate("Tower_Lv1").GetOrCreate<ShareBB_Int>("Property_MaxBlood").SetValue(999);
        properties.instanceTables.GetOrCreate("Broken").GetOrCreate<ShareBB_String>("Property_MaxBlood").SetValue("x");
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
    }
    OSOPropertyReader later;
    ShareBBInitFile file(later);
    file.Init();
    EXPECT_EQ(later.TryGet<int>("Key_GameDay_Per_GameTime", "", ""), 30);
    EXPECT_EQ(later.TryGet<std::string>("Key_Mine", "", ""), "kept");
    EXPECT_EQ(later.TryGet<int>("Property_MaxBlood", "", "Tower_Lv1"), 0);
    EXPECT_EQ(later.TryGet<int>("Property_MaxBlood", "Broken", "Tower_Lv1"), 0);
    SetCurrentMapMode(MapMode::None);
}

}  // namespace
}  // namespace fg
