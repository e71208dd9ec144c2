#include "core/events/FarrowgateFacade.h"

#include <gtest/gtest.h>

#include "core/CoreWorld.h"
#include "engine/frame/Delays.h"

namespace fg {
namespace {

TEST(FarrowgateFacade, StaysThroughScenes) {
    CoreWorld world;
    FarrowgateFacade* facade = FarrowgateFacade::Instance();
    world.texts["scenes/Next"] = "Next";
    world.scenes.Load("Next");
    world.Frame();
    EXPECT_EQ(FarrowgateFacade::Instance(), facade);
    EXPECT_TRUE(world.scenes.Find("FarrowgateHolder"));
}

/// Signs off while it is destroyed, as components do.
class Polite : public Component, public IFGTickable {
  public:
    void OnCreate() override {
        FarrowgateFacade::TICK().AddTickable(*this);
        FarrowgateFacade::NOTIFY().AddListener("key", this, &Polite::OnNumber);
    }
    void OnDestroy() override {
        FarrowgateFacade::TICK().SetTickableRemoved(*this);
        FarrowgateFacade::TICK().AddTickable(*this);
        FarrowgateFacade::NOTIFY().RemoveListener("key", this, &Polite::OnNumber);
        FarrowgateFacade::NOTIFY().Broadcast("key");
        FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd("key");
        FarrowgateFacade::CleanAllNotify();
        wasQuitting = FarrowgateFacade::IsDuringQuit() && !FarrowgateFacade::Instance();
    }
    void OnNumber(int) {}
    bool Tick() override { return false; }
    static inline bool wasQuitting = false;
};

TEST(FarrowgateFacade, IsQuietWhileTheProgramQuits) {
    CoreWorld world;
    Node::Make("Polite").Add<Polite>();
    LogCapture log;
    world.loop.Quit();
    EXPECT_TRUE(Polite::wasQuitting);
    EXPECT_TRUE(log.Lines().empty());
}

TEST(Delays, ASceneSwitchCancelsEvenWhatIsDueInTheSameFrame) {
    CoreWorld world;
    Trackable owner;
    std::string called;
    Delays::Get().Call(0.1f, &owner, [&] { called += 'a'; }, TimeKind::Game, Delays::kEndless);
    DelayHandle stopped = Delays::Get().Call(0.1f, &owner, [&] { called += 'b'; }, TimeKind::Game, 3);
    Delays::Get().Call(0.35f, &owner, [&] {
        called += 'c';
        FarrowgateFacade::CleanAllCallLater();
    });
    Delays::Get().Call(0.35f, &owner, [&] { called += 'd'; });
    world.Frame(0.11f);
    stopped.Cancel();
    for (int i = 0; i < 5; ++i) world.Frame(0.11f);
    EXPECT_EQ(called, "abaac");
}

}  // namespace
}  // namespace fg
