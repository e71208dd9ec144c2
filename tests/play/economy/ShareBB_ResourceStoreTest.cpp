#include "play/economy/ShareBB_ResourceStore.h"

#include <gtest/gtest.h>

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/MapMode.h"
#include "support/World.h"

namespace fg {
namespace {

TEST(ShareBB_ResourceStore, TellsWhoseStoreHasChanged) {
    World world;
    OSOPropertyReader properties;
    const std::string factions[] = {"green", "red"};
    ShareBB_ResourceStore stores(properties, factions, "green");
    std::vector<std::string> heard;
    Trackable listener;
    FarrowgateFacade::NOTIFY().AddListener(Notices::kStoreChanged, &listener,
                                           [&](const ResourceAmounts& store, const std::string& faction) {
                                               heard.push_back(fmt::format("{} {}", faction, store.gold));
                                           });
    FarrowgateFacade::NOTIFY().AddListener(Notices::kOwnStoreChanged, &listener, [&] { heard.push_back("own"); });

    stores.Get("red").SetValue({.gold = 7});
    stores.GetSelfEconomy().SetValue({.gold = 8});
    EXPECT_EQ(heard, (std::vector<std::string>{"red 7", "green 8", "own"}));

    SetCurrentMapMode(MapMode::TD);
    stores.SetStartAmounts();
    SetCurrentMapMode(MapMode::None);
    EXPECT_EQ(stores.Get("red").Value(), (ResourceAmounts{.gold = 1500, .life = 20}));

    LogCapture log;
    stores.Get("blue").SetValue({.gold = 9});
    EXPECT_TRUE(stores.Get("blue").Value().IsZero());
    EXPECT_TRUE(log.Has("Error_72922: blue"));
}

}  // namespace
}  // namespace fg
