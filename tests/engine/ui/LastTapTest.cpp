/*
 * Measures for how long after a tap another one at the same place is ignored, depending on what
 * was tapped and what lies there now. Three windows share one layout, and their buttons all lie in
 * the middle of the screen, so the place is the same in each case and the target alone decides.
 */
#include "engine/ui/LastTap.h"

#include "engine/ui/UiWorld.h"
#include "engine/ui/widget/Button.h"

namespace engine {
namespace {

TEST(LastTap, SwallowsTheRestOfADoubleTapThatWasMeantForSomethingElse) {
    UiWorld ui;
    const auto open = [&](int order) -> Node& {
        return ui.Show(R"(Window anchor=fill
            Button size=(200, 100)
                + Picture
                + Button
            Neighbour size=(200, 100)
                + Picture
                + Button
        )",
                       order);
    };
    Node &window = open(0), &above = open(1), &closed = open(2);
    // Plays the window that the tap has closed: its button still exists, but is out of sight.
    closed.SetActive(false);
    ui.Frame();
    Button *button = window.Find("Button")->Get<Button>(), *neighbour = window.Find("Neighbour")->Get<Button>();
    Button *opened = above.Find("Button")->Get<Button>(), *gone = closed.Find("Button")->Get<Button>();

    struct Case {
        const char* what;
        Button *tapped, *now;  // null is the scene
        float seconds;         // for which no other tap is heard there
    };
    const Case cases[] = {
        {"the same button", button, button, 0},
        {"another one in its place", button, neighbour, 0.3f},
        {"a window that it has opened", button, opened, 0.5f},
        {"the window below the one that it has closed", gone, button, 0.3f},
        {"the scene behind the window that it has closed", gone, nullptr, 0.5f},
        {"a window that a tap on the scene has opened", nullptr, opened, 0.5f},
        {"the scene", nullptr, nullptr, 0},
    };
    constexpr Vec2 kMiddle{960, 540};
    for (const Case& one : cases) {
        const LastTap tap(one.tapped, kMiddle);
        EXPECT_FALSE(tap.Swallows(one.now, {10, 10})) << one.what << ", far away";
        float seconds = 0;
        // Asking doesn't prolong the time, so it can be asked before each frame of 0.1 s until the
        // tap is let through: after three frames for 0.3.
        for (; tap.Swallows(one.now, kMiddle); seconds += 0.1f) ui.Frame(0.1f);
        EXPECT_NEAR(seconds, one.seconds, 0.01f) << one.what;
    }
}

}  // namespace
}  // namespace engine
