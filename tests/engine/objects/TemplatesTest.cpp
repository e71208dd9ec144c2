#include "engine/objects/Templates.h"

#include <gtest/gtest.h>

#include "engine/objects/ComponentType.h"
#include "support/World.h"

namespace engine {
namespace {

class Door : public Component {
  public:
    static void DescribeFields(Fields& fields) {
        fields.Add("speed", &Door::speed);
        fields.Add("title", &Door::title);
        fields.Add("handle", &Door::handle);
        fields.Add("twin", &Door::twin);
    }
    float speed = 1;
    std::string title;
    Part<Node> handle;
    Part<Door> twin;
};
REGISTER_COMPONENT(Door);

TEST(Templates, BuildTreesWithFieldsPartsAndOtherTemplates) {
    World world;
    world.texts["door"] = R"(Door
    + Door speed=2 handle=Knob title="Front door"
    Knob position=(1, 2, 3) active=false
)";
    world.texts["house"] = R"(House yaw=90
    Left use=door
        + Door twin=../Right
        Knob active=true
    Right use=door Door.speed=5 Knob/Door.title="tiny"
)";
    Node* house = Instantiate("house");
    ASSERT_TRUE(house);
    Door* left = house->Find("Left")->Get<Door>();
    Door* right = house->Find("Right")->Get<Door>();
    EXPECT_EQ(house->Yaw(), 90);
    EXPECT_EQ(left->speed, 2);
    EXPECT_EQ(left->title, "Front door");
    EXPECT_EQ(left->handle.Get(), house->Find("Left/Knob"));
    EXPECT_EQ(left->twin.Get(), right);
    EXPECT_TRUE(house->Find("Left/Knob")->IsActive());
    EXPECT_EQ(right->speed, 5);
    EXPECT_FALSE(house->Find("Right/Knob")->IsActive());
    EXPECT_EQ(house->Find("Right/Knob")->Get<Door>()->title, "tiny");
}

TEST(Templates, ABrokenOneSaysWhereAndGivesNothing) {
    struct Case {
        const char* text;
        const char* complaint;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"A\n    B\n        + Door speed=fast", "t:3: A/B: Door.speed: can't read 'fast'"},
             {"A\n    + Door colour=1", "t:2: A: Door has no field 'colour'"},
             {"A\n    + Gate", "t:2: A: no component is called 'Gate'"},
             {"A\n    + Door handle=Knob", "t:2: A: Door.handle: nothing fitting at 'Knob'"},
             {"A\n    B use=missing", "t:2: B: no template 'missing'"},
             {"A\n    B use=t", "template 't' uses itself"},
             {"A position=(1, 2)", "t:1: A: position: can't read '(1, 2)'"},
             {"A\nB", "one root"},
         }) {
        World world;
        LogCapture log;
        world.texts["t"] = c.text;
        EXPECT_FALSE(Instantiate("t"));
        EXPECT_TRUE(log.Has(c.complaint)) << c.complaint << "\ngot: " << (log.Lines().empty() ? "" : log.Lines()[0]);
    }
}

}  // namespace
}  // namespace engine
