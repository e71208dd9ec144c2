#include "editor/menu/StringListDialog.h"

#include "engine/web/WebClient.h"
#include "ui/DialogWorld.h"
#include "ui/widget/TextCheckClient.h"

namespace fg {
namespace {

/// A service that never answers: texts are taken as they are, but only after a while.
struct SilentTransport : WebTransport {
    void Start(int, WebRequest, Finish) override {}
    void Abort(int) override {}
};

TEST(StringListDialog, ATextIsKeptWhileItIsChecked) {
    DialogWorld ui;
    WebClient web{std::make_unique<SilentTransport>()};
    Trackable owner;
    std::vector<std::string> result;
    TextCheckClient::settings.address = "http://check.test";
    StringListDialog::Show({}, {&owner, [&](const std::vector<std::string>& texts) { result = texts; }});
    ui.Run(0.2f);
    for (const char* text : {"elves", "trolls"}) {
        ui.TapNode("TextList/Core/List/Viewport/Content/AddTextRow/Bg");
        ui.Run(1.6f);
        ui.Type(text);
    }
    ui.TapNode("TextList/Core/CloseBtn");
    ui.Run(1.6f);
    TextCheckClient::settings = {};
    EXPECT_EQ(result, (std::vector<std::string>{"elves", "trolls"}));
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

TEST(StringListDialog, WhatIsBeingWrittenOutlivesTheProgram) {
    DialogWorld ui;
    Trackable owner;
    std::vector<std::string> result;
    StringListDialog::Show({"elves"}, {&owner, [&](const std::vector<std::string>& texts) { result = texts; }});
    ui.Run(0.2f);
    ui.TapNode("TextList/Core/List/Viewport/Content/AddTextRow/Bg");
    ui.Type("trolls");
    ui.dialogs.KeepWritten();
    EXPECT_EQ(result, (std::vector<std::string>{"elves", "trolls"}));
}

TEST(StringListDialog, ADoubleTapAddsOrDeletesOneText) {
    DialogWorld ui;
    Trackable owner;
    std::vector<std::string> result;
    StringListDialog::Show({"elves", "trolls"},
                           {&owner, [&](const std::vector<std::string>& texts) { result = texts; }});
    ui.Run(0.2f);
    for (const char* button : {"elves/Btn_Delete", "AddTextRow/Bg"}) {
        const Node* node = ui.scenes.Find(std::string("TextList/Core/List/Viewport/Content/") + button);
        ASSERT_TRUE(node) << button;
        const Rect place = node->Get<UiRect>()->ScreenRect();
        for (float pause : {0.1f, 0.6f}) {
            ui.Tap({place.x + place.width / 2, place.y + place.height / 2});
            ui.Run(pause);
        }
    }
    ui.Type("dwarfs");
    ui.dialogs.KeepWritten();
    EXPECT_EQ(result, (std::vector<std::string>{"trolls", "dwarfs"}));
}

}  // namespace
}  // namespace fg
