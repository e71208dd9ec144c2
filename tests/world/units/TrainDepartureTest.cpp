#include "world/objects/PlayedScene.h"
#include "world/units/trains/TrainDeparture.h"

namespace fg {
namespace {

struct TrainDepartures : PlayedScene {
    const OSOHost* From(Vec3 place, const std::string& influence) {
        const TrackLayer::Piece* rails = TrainDeparture::Find(objects, place, influence);
        return rails ? rails->thing.Get() : nullptr;
    }
};

TEST_F(TrainDepartures, UseRailsOnTheSpotElseAFreeTunnelThatIsNoEnemys) {
    constexpr Vec3 kMeadow{25.5f, 0, 25.5f};
    const std::string own = InfluenceData::kGoodGuy, goblins = InfluenceData::kBadGuy;
    EXPECT_FALSE(From(kMeadow, own));
    OSOHost* first = Spawn("TrainCave", {5, 10}, own);
    OSOHost* second = Spawn("TrainCave", {15, 10}, own);
    const OSOHost* piece = Spawn("TrainTrack_I", {25, 15}, own);
    EXPECT_EQ(From({25.5f, 0, 16.5f}, goblins), piece);
    EXPECT_FALSE(From(kMeadow, goblins));
    for (OSOHost* cave : {first, second}) {
        TrackLayer::Piece& rails = *objects.rails.At(FGCommonUtil::CellKey(cave->Root().Position()));
        rails.taken = cave;
        EXPECT_EQ(From(kMeadow, own), cave == first ? second : first);
        rails.taken = nullptr;
    }
}

}  // namespace
}  // namespace fg
