/*
 * Plays short command scripts against a headless engine and checks the exit code, the clicks
 * counted and the text left in the field. Each case gets its own folder, engine and screen, so
 * nothing carries over. The script is written to a file, the drive is pointed at it, and Run ends
 * with 1 when a command fails or with 0 at quit.
 */
#include "engine/TempFolder.h"
#include "engine/app/Engine.h"
#include "engine/drive/Drive.h"
#include "engine/objects/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiTweens.h"
#include "engine/ui/widget/Button.h"
#include "engine/ui/widget/InputField.h"

namespace engine {
namespace {

TEST(UiCommands, PressWhatAFingerWouldHit) {
    struct Case {
        const char* commands;
        int exitCode;
        int clicks;
        const char* text;
    };
    // In the first case OkBtn is hit twice, by its own name and through its Label. In the second,
    // 960 540 is the centre of 1920 × 1080, and the drag that starts there adds no click.
    // Backspace takes a whole character of three UTF-8 bytes, which leaves one.
    for (const Case& c : std::initializer_list<Case>{
             {"tap OkBtn\ntap Label\nquit", 0, 2, ""},
             {"tap-at 960 540\ndrag 960 540 100 100 0.1\nquit", 0, 1, ""},
             {"tap Field\ntype \"你好\"\nkey Backspace\nuntil 1 tree \"你\"\nquit", 0, 0, "你"},
             {"tap Covered\nquit", 1, 0, ""},
             {"tap Off\nquit", 1, 0, ""},
             {"tap Away\nquit", 1, 0, ""},
             {"tap Away 5\nquit", 0, 1, ""},
             {"tap Nobody\nquit", 1, 0, ""},
         }) {
        SCOPED_TRACE(c.commands);
        TempFolder folder;
        EngineSettings settings;
        settings.isHeadless = true;
        settings.isFast = true;
        settings.windowSize = {1920, 1080};
        settings.dataFolder = folder.path / "data";
        Engine engine(settings);
        Node& canvas = Node::Make("Screen");
        canvas.Add<Canvas>();
        const auto add = [&](const char* name, const char* block, Vec2 at) -> Node& {
            Node& node = *Instantiate(block, &canvas);
            node.SetName(name);
            node.Get<UiRect>()->SetAnchoredPosition(at);
            return node;
        };
        int clicks = 0;
        const auto count = Callback<>::Unowned([&] { ++clicks; });
        add("Covered", "ui/Button", {0, 0});
        // Lies where Covered lies and is added later, so it takes the touch and tapping Covered
        // fails.
        add("OkBtn", "ui/Button", {0, 0}).Get<Button>()->onClick.Add(count);
        add("Off", "ui/IconButton", {0, 300}).Get<Button>()->SetInteractable(false);
        Node& away = add("Away", "ui/IconButton", {3000, 300});
        away.Get<Button>()->onClick.Add(count);
        // Away begins off the screen: a plain tap fails, while the one given 5 outlasts the slide.
        SlideX(*away.Get<UiRect>(), 500, 1);
        InputField& field = *add("Field", "ui/InputField", {0, -300}).Get<InputField>();
        // Takes the name Label from these two, so that "tap Label" means the one in OkBtn.
        canvas.Find("Covered/Label")->SetName("Other");
        canvas.Find("Field/Area/Label")->SetName("Written");

        folder.Write("drive", c.commands);
        Drive::Get().ReadFrom(folder.path / "drive");
        EXPECT_EQ(engine.Run(), c.exitCode);
        EXPECT_EQ(clicks, c.clicks);
        EXPECT_EQ(field.GetText(), c.text);
    }
}

}  // namespace
}  // namespace engine
