#include "engine/model/Animator.h"

#include <gtest/gtest.h>

#include "engine/model/ModelView.h"
#include "engine/model/Models.h"
#include "support/World.h"

namespace engine {
namespace {

struct AnimatorTest : testing::Test {
    World world;
    Models models{[](const std::string& name) -> std::optional<std::string> {
        if (name == "palette") return "wood #804020";
        if (name == "Rock") return "Box size=1";
        return R"(Part Arm at=(0, 1, 0)
    Box size=1
    Part Hand at=(0, 0, 2)
Clip Idle length=1 loop=true
    Event Breath at=0
    Event Breath at=1
Clip Attack length=1 triggers=[Trigger_Attack]
    Arm pitch linear 0=0 1=90
    Event Hit at=0.4
    Event Done at=1
)";
    }};
    Node& root = Node::Make("Goblin");
    Animator& animator = root.Add<Animator>();
    std::vector<std::string> seen;
    Trackable listener;

    AnimatorTest() {
        Node& model = Node::Make("Model", &root);
        model.Add<ModelView>().SetModel("Goblin");
        model.SetActive(false);  // as for everything out of sight
        animator.clipEvents.Add(&listener, [this](const ClipEvent& event) { seen.push_back(event.name); });
    }
};

TEST_F(AnimatorTest, EveryEventComesOnceWhateverTheFrameRate) {
    for (float frame : {0.004f, 0.03f, 0.1f, 0.25f}) {
        for (float speed : {1.0f, 2.5f}) {
            seen.clear();
            animator.SetSpeed(speed);
            ASSERT_TRUE(animator.Play("Trigger_Attack"));
            for (float time = 0; time < 3; time += frame) world.Frame(frame);
            EXPECT_EQ(seen, (std::vector<std::string>{"Hit", "Done"})) << frame << " at speed " << speed;
            EXPECT_TRUE(animator.IsFinished());
        }
    }
}

TEST_F(AnimatorTest, ALongFrameOfALoopBringsTheEventsOfAllRounds) {
    animator.Play("Idle");
    animator.SetSpeed(10);
    seen.clear();
    world.Frame(0.25f);
    EXPECT_EQ(seen.size(), 5u);  // the starts at 0, 1 and 2, the ends at 1 and 2
    world.clock.SetTimeScale(0);
    world.Frame(0.25f);
    EXPECT_EQ(seen.size(), 5u) << "a paused game stands still";
}

TEST_F(AnimatorTest, WhoStartsAnotherClipInAnEventLosesNoTime) {
    animator.clipEvents.Add(&listener, [this](const ClipEvent& event) {
        if (event.name == "Hit" && seen.size() < 6) animator.Play("Attack");
    });
    animator.Play("Attack");
    animator.SetSpeed(10);
    world.Frame(0.1f);  // a second of the clip: hits at 0.4 and 0.8
    EXPECT_EQ(seen, (std::vector<std::string>{"Hit", "Hit"}));
    EXPECT_NEAR(animator.Time(), 0.2f, 0.001f);
}

TEST_F(AnimatorTest, WhoSkipsAPartHearsOnlyTheRest) {
    animator.Play("Attack");
    animator.SkipTo(0.5f);
    for (int i = 0; i < 6; ++i) world.Frame(0.1f);
    EXPECT_EQ(seen, std::vector<std::string>{"Done"});
}

TEST_F(AnimatorTest, AListenerMayTakeTheModelAway) {
    animator.clipEvents.Add(&listener, [this](const ClipEvent&) {
        root.Find("Model")->Get<ModelView>()->SetModel("Rock");
        EXPECT_FALSE(animator.Play("Attack"));
    });
    animator.Play("Attack");
    for (int i = 0; i < 10; ++i) world.Frame(0.25f);
    EXPECT_EQ(seen, std::vector<std::string>{"Hit"});
}

TEST_F(AnimatorTest, PartsAreWhereTheClipHasThem) {
    root.SetPosition({10, 0, 0});
    animator.Play("Attack");
    for (int i = 0; i < 20; ++i) world.Frame(0.1f);
    Vec3 hand = Vec3(animator.PlaceOfPart("Hand")[3]);
    EXPECT_NEAR(glm::distance(hand, Vec3(10, -1, 0)), 0, 0.001f);
    EXPECT_EQ(animator.ClipLength("Attack"), 1);
    EXPECT_FALSE(animator.Play("Fly"));
    EXPECT_EQ(animator.Playing()->name, "Attack");
}

}  // namespace
}  // namespace engine
