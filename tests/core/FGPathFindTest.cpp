#include "core/path/FGPathFind.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "core/CoreWorld.h"

namespace fg {
namespace {

/// '#' can't be walked, nor can what lies outside. Rows go down from y = 0.
struct DrawnMap : GridSearchMap {
    explicit DrawnMap(std::vector<std::string> drawn, DirectionMode ways = DirectionMode::EIGHT_DIRECTION_FIX_CORNER)
        : rows(std::move(drawn)), mode(ways) {}
    bool IsWalkable(IVec2 cell) const override {
        return cell.x >= 0 && cell.y >= 0 && cell.y < static_cast<int>(rows.size()) &&
               cell.x < static_cast<int>(rows[cell.y].size()) && rows[cell.y][cell.x] != '#';
    }
    DirectionMode GetDirectionMode() const override { return mode; }

    std::vector<std::string> rows;
    DirectionMode mode;
};

/// Without an end, and nobody ever arrives.
struct EndlessMap : GridSearchMap {
    bool IsWalkable(IVec2) const override { return true; }
    int Evaluate(IVec2 cell, IVec2, IVec2 end) const override { return -std::abs(cell.x - end.x); }
};

TEST(FGPathFind, GoesRoundWhatIsInTheWay) {
    using Mode = GridSearchMap::DirectionMode;
    struct Case {
        std::vector<std::string> rows;
        Mode mode;
        IVec2 to;
        size_t steps;  // 0 for no path
    };
    const Case cases[] = {
        {{"..."}, Mode::EIGHT_DIRECTION, {0, 0}, 1},
        {{"..", ".."}, Mode::FOUR_DIRECTION, {1, 1}, 3},
        {{"..", ".."}, Mode::EIGHT_DIRECTION_FIX_CORNER, {1, 1}, 2},
        {{".#", ".."}, Mode::EIGHT_DIRECTION_FIX_CORNER, {1, 1}, 3},
        {{".#", "#."}, Mode::EIGHT_DIRECTION, {1, 1}, 2},
        {{".#", "#."}, Mode::EIGHT_DIRECTION_FIX_CORNER, {1, 1}, 0},
        {{".#..", ".#.#", "...."}, Mode::FOUR_DIRECTION, {3, 0}, 8},
        {{".#"}, Mode::EIGHT_DIRECTION, {1, 0}, 0},
        {{"#."}, Mode::EIGHT_DIRECTION, {1, 0}, 0},
    };
    for (const Case& c : cases) {
        DrawnMap map(c.rows, c.mode);
        PathResult result = FGPathFind::FindPath({0, 0}, c.to, map);
        EXPECT_EQ(result.isHavePath, c.steps > 0) << fmt::format("{}", fmt::join(c.rows, "\n"));
        EXPECT_EQ(result.steps.size(), c.steps) << result.ToString();
        for (IVec2 step : result.steps) EXPECT_TRUE(map.IsWalkable(step)) << result.ToString();
    }
}

TEST(FGPathFind, GivesUpAfterAWhile) {
    CoreWorld world;
    Trackable owner;
    LogCapture log;
    EXPECT_FALSE(FGPathFind::FindPath({0, 0}, {0, 9}, EndlessMap()).isHavePath);
    EXPECT_TRUE(log.Has("Reach FGPathFind max loop"));

    std::vector<int> framesOf[3];
    int frame = 0;
    const auto ask = [&](int who, std::shared_ptr<GridSearchMap> map, Trackable& asker) {
        FGPathFind::FindPathAsync({0, 0}, {0, 9}, std::move(map),
                                  {&asker, [&, who](const PathResult&) { framesOf[who].push_back(frame); }});
    };
    ask(0, std::make_shared<EndlessMap>(), owner);
    ask(1, std::make_shared<DrawnMap>(std::vector<std::string>{"."}), owner);
    {
        Trackable gone;
        ask(2, std::make_shared<DrawnMap>(std::vector<std::string>{"."}), gone);
    }
    for (; frame < 110; ++frame) world.Frame();
    EXPECT_EQ(framesOf[0], std::vector{FGPathFind::kMostSteps});
    EXPECT_EQ(framesOf[1], std::vector{1});
    EXPECT_TRUE(framesOf[2].empty());
}

}  // namespace
}  // namespace fg
