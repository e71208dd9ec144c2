#include "render/FGBlinkSequence.h"

#include "core/CoreWorld.h"

namespace fg {
namespace {

TEST(FGBlinkSequence, EndsAsItBegan) {
    CoreWorld world;
    FGBlinkSequence blink;
    world.Frame(0.2f);
    std::string seen;
    for (int i = 0; i < 12; ++i) {
        if (i < 2) blink.Blink();
        if (blink.Step()) seen += blink.IsOn() ? '+' : '-';
        world.Frame(0.06f);
    }
    EXPECT_EQ(seen, "+-+-");
    EXPECT_FALSE(blink.IsOn());
}

}  // namespace
}  // namespace fg
