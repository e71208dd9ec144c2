#include "core/events/FGTickCenter.h"

#include <gtest/gtest.h>

namespace fg {
namespace {

struct Ticker : IFGTickable {
    Ticker(std::string& log, std::string letter) : ticks(log), name(std::move(letter)) {}
    bool Tick() override {
        ticks += name;
        if (then) then();
        return --callsLeft == 0;
    }
    std::string& ticks;
    std::string name;
    std::function<void()> then;
    int callsLeft = 1000;
};

struct TickCenterTest : testing::Test {
    FGTickCenter center;
    std::string ticks;
    Ticker a{ticks, "a"}, b{ticks, "b"}, c{ticks, "c"}, lasting{ticks, "L"};

    std::string Frame() {
        ticks.clear();
        center.TickFrame();
        return ticks;
    }
};

TEST_F(TickCenterTest, TheLatestComesFirstAndSecondaryOnesLast) {
    center.AddTickable(lasting, false);
    for (Ticker* ticker : {&a, &b, &c}) center.AddTickable(*ticker);
    b.callsLeft = 2;
    EXPECT_EQ(Frame(), "cbaL");
    EXPECT_EQ(Frame(), "cbaL");
    EXPECT_EQ(Frame(), "caL");
    center.SetTickableRemoved(a, false);  // the wrong list
    center.SetTickableRemoved(c);
    EXPECT_EQ(Frame(), "aL");
    center.SetIsRegistrationLocked(true);
    center.AddTickable(b);
    center.DropPrimaryEntries();
    EXPECT_EQ(Frame(), "L");
}

TEST_F(TickCenterTest, EntriesComeAndGoWhileOthersAreCalled) {
    center.AddTickable(a);
    center.AddTickable(b);
    b.then = [&] {
        center.SetTickableRemoved(a);
        center.AddTickable(c);
        center.AddTickable(lasting, false);
        b.then = [&] { throw std::runtime_error("bad tick"); };
    };
    LogCapture log;
    EXPECT_EQ(Frame(), "b");
    EXPECT_TRUE(log.Has("secondary"));
    EXPECT_EQ(Frame(), "cb");
    EXPECT_EQ(Frame(), "cb");
    EXPECT_TRUE(log.Has("bad tick"));

    c.then = [&] {
        center.AddTickable(a);
        center.DropPrimaryEntries();
    };
    EXPECT_EQ(Frame(), "c");
    EXPECT_EQ(Frame(), "");
}

TEST_F(TickCenterTest, ADestroyedOneIsForgotten) {
    auto gone = std::make_unique<Ticker>(ticks, "g");
    center.AddTickable(*gone);
    center.AddTickable(a);
    gone.reset();
    EXPECT_EQ(Frame(), "a");
}

}  // namespace
}  // namespace fg
