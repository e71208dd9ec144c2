/*
 * Plays through the popups that ask, take text or show notes, and collects what their callbacks
 * report in one string. The order of answers, and an answer given twice, therefore show up in a
 * single comparison. Text checks go to a transport that stays silent until the test calls Answer,
 * so a late or missing reply can be played at will. Tests with a time scale of 0 show that popups
 * work while the game is paused. The last test leaves the screen aside and checks the masking of
 * texts by itself.
 */
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/ui/widget/InputField.h"
#include "engine/web/WebClient.h"
#include "support/FullDisk.h"
#include "ui/DialogWorld.h"
#include "ui/help/TutorialPreviewDialog.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/MessageDialog.h"
#include "ui/popups/TextEditDialog.h"
#include "ui/popups/TextInputDialog.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/TextCheckClient.h"

namespace fg {
namespace {

/// A service that answers when the test says so.
struct TestTransport : WebTransport {
    // The request stays open, because its finish is only kept. A later request replaces it, so
    // Answer reaches the latest one.
    void Start(int, WebRequest, Finish finish) override { finishLast = std::move(finish); }
    void Abort(int) override {}
    // Static because the web client owns the transport, and the test has no other way to reach it.
    static inline Finish finishLast;
};

class PopupTest : public testing::Test {
  protected:
    // The settings are shared by all tests, so an address left in them would switch the text check
    // on for the next one.
    ~PopupTest() override { TextCheckClient::settings = {}; }

    // Finishes the latest request during the call itself. A request must have been started before,
    // or there is no finish to call.
    static void Answer(const std::string& body) {
        WebResponse response;
        response.status = 200;
        response.body = body;
        TestTransport::finishLast(response);
    }
    // The brackets keep texts apart and make an empty one visible as "<>".
    Callback<const std::string&> Note() {
        return {&owner, [this](const std::string& text) { result += "<" + text + ">"; }};
    }
    Callback<> Note(const char* what) {
        return {&owner, [this, what] { result += what; }};
    }
    bool CanPress(const std::string& path) { return ui.scenes.Find(path)->Get<FGButton>()->Interactable(); }

    TempFolder folder;
    Storage storage{folder.path};
    DialogWorld ui;
    WebClient web{std::make_unique<TestTransport>()};
    Trackable owner;
    std::string result;
};

TEST_F(PopupTest, AQuestionIsAnsweredOnce) {
    ui.world.clock.SetTimeScale(0);
    for (const char* button : {"OkBtn", "CancelBtn", "CloseBtn"}) {
        ConfirmDialog::ShowLocalized("Manual/ConfirmLoadGame", Note("yes "), Note("no "));
        ui.Run(0.12f);
        Rect rect = ui.scenes.Find(std::string("Confirm/Core/") + button)->Get<UiRect>()->ScreenRect();
        // Two of the three taps hit a dialog that has already been answered and must add nothing.
        for (int i = 0; i < 3; ++i) ui.Tap({rect.x + rect.width / 2, rect.y + rect.height / 2});
        ui.Run(0.2f);
        EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    }
    // Closing the question counts as a no, hence the second "no " from CloseBtn.
    EXPECT_EQ(result, "yes no no ");
}

TEST_F(PopupTest, ANameIsTakenWhenItIsNewAndNotEmpty) {
    TextInputDialog::Show("Account/EnterName", Note(), "Old");
    ui.Run(0.12f);
    EXPECT_FALSE(CanPress("TextInput/Core/Btn_OK"));
    // Typing replaces the old name, which leaves " Old" and a wide space. Without the spaces
    // around it that is "Old" again, so the name isn't new.
    ui.Type(" Old\u3000");
    EXPECT_FALSE(CanPress("TextInput/Core/Btn_OK")) << "only spaces differ";
    ui.Type("新名 New");
    EXPECT_TRUE(CanPress("TextInput/Core/Btn_OK"));
    ui.Key("Backspace");
    ui.TapNode("TextInput/Core/Btn_OK");
    // The leading space has been cut off, while the wide space within the name stays.
    EXPECT_EQ(result, "<Old\u3000新名 Ne>");

    TextInputDialogV2::Show("Account/EnterName", Note(), "Old");
    ui.Run(0.12f);
    // The second version of the dialog takes an unchanged name as well, and hands it over.
    EXPECT_TRUE(CanPress("TextInputV2/Core/Btn_OK"));
    ui.TapNode("TextInputV2/Core/Btn_OK");
    EXPECT_EQ(result, "<Old\u3000新名 Ne><Old>");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

TEST_F(PopupTest, OkWaitsForTheCheckOfTheText) {
    // Having an address is what makes the dialog ask the service before it gives the text away.
    TextCheckClient::settings.address = "http://check.test";
    TextInputDialog::Show("Account/EnterName", Note());
    ui.Run(0.12f);
    ui.Type("bad name");
    ui.TapNode("TextInput/Core/Btn_OK");
    EXPECT_EQ(result, "");
    // The end counts as part of the range: 0 to 2 covers the three letters of "bad", which become
    // three stars.
    Answer(R"([{"startPos": 0, "endPos": 2}])");
    ui.Run(0.2f);
    EXPECT_EQ(result, "<*** name>");
    ui.TapNode("ClickMessage/Cover");  // which tells why it looks different
    ui.Run(0.2f);
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());

    TextInputDialog::Show("Account/EnterName", Note());
    ui.Run(0.12f);
    ui.Type("slow");
    ui.TapNode("TextInput/Core/Btn_OK");
    // Nobody answers the second request. Once the wait is over the text goes through as it was
    // typed, so a silent service can't hold up the player.
    ui.Run(1.6f);
    EXPECT_EQ(result, "<*** name><slow>") << "no answer in time";
}

TEST_F(PopupTest, AnEditedTextIsSavedWhenThePlayerSaysSo) {
    TextEditDialog::Show("Hello", true, false, Note());
    ui.Run(0.12f);
    ui.TapNode("TextEdit/Core/Bottom/Btn_Edit");
    ui.Type("你好");
    ui.TapNode("TextEdit/Core/CloseBtn");
    // Closing the question is neither yes nor no, so the editor stays open with its text, and the
    // test can ask to close it again.
    ui.TapNode("Confirm/Core/CloseBtn");
    ASSERT_TRUE(ui.IsShown("TextEdit")) << "no answer gives the text up";
    ui.TapNode("TextEdit/Core/CloseBtn");
    EXPECT_EQ(result, "");
    ui.TapNode("Confirm/Core/OkBtn");
    ui.Run(0.2f);
    EXPECT_EQ(result, "<Hello你好>") << "no key wipes out a long text";
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());

    // An empty text can be written at once, whereas "Hello" above needed Btn_Edit first.
    TextEditDialog::Show("", true, false, Note());
    ui.Run(0.12f);
    ui.Type("New");
    ui.TapNode("TextEdit/Core/CloseBtn");
    ui.TapNode("Confirm/Core/OkBtn");
    EXPECT_EQ(result, "<Hello你好><New>");

    // With the third argument set the text can't be edited. The edit button is gone, copying still
    // works, and closing asks nothing.
    TextEditDialog::Show("Fixed", true, true, Note());
    ui.Run(0.12f);
    EXPECT_FALSE(ui.IsShown("TextEdit/Core/Bottom/Btn_Edit"));
    ui.TapNode("TextEdit/Core/Bottom/Btn_Copy");
    EXPECT_EQ(ui.window.Clipboard(), "Fixed");
    ui.TapNode("TextEdit/Core/CloseBtn");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog()) << "nothing to ask";

    TextEditDialog::Show("A long script", false, false, Note());
    ui.Run(0.12f);
    // Pasting would replace the text, so it asks first. After the no the text is as it was, and
    // the editor closes without a second question.
    ui.TapNode("TextEdit/Core/Bottom/Btn_Paste");
    ui.TapNode("Confirm/Core/CancelBtn");
    ui.TapNode("TextEdit/Core/CloseBtn");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog()) << "nothing is replaced without a question";
}

TEST_F(PopupTest, WhoeverLooksForHelpWhileWritingLosesNothing) {
    TextEditDialog::Show("", false, false, Note(), Note("help "));
    ui.Run(0.12f);
    ui.Type("A long script");
    // Seven steps back from the end of 13 characters put the caret at 6, right behind "A long",
    // where "er" makes it "A longer".
    for (int i = 0; i < 7; ++i) ui.Key("Left");
    ui.TapNode("TextEdit/Core/Btn_Official");
    // Looking for help interrupts the writing. Btn_Edit takes it up again, with the caret where it
    // was.
    ui.TapNode("TextEdit/Core/Bottom/Btn_Edit");
    ui.Type("er");
    ui.TapNode("TextEdit/Core/CloseBtn");
    ui.TapNode("Confirm/Core/OkBtn");
    EXPECT_EQ(result, "help <A longer script>");
}

TEST_F(PopupTest, WhatIsBeingWrittenOutlivesTheProgram) {
    TextEditDialog::Show("", false, false, Note());
    ui.Run(0.12f);
    ui.Type("A long script");
    // The text reaches the callback without a tap or a question.
    ui.dialogs.KeepWritten();
    EXPECT_EQ(result, "<A long script>");
}

TEST_F(PopupTest, ATextThatTheDiskRefusesIsNotLost) {
    TextEditDialog::Show("", false, false, {&owner, [this](const std::string& text) { storage.Write("/a", text); }});
    ui.Run(0.12f);
    ui.Type("A long script");
    ui.TapNode("TextEdit/Core/CloseBtn");
    {
        // The disk is full only within this block, so the first save fails and the one after it
        // can succeed.
        FullDisk disk;
        ui.TapNode("Confirm/Core/OkBtn");
    }
    ui.Run(0.2f);
    ASSERT_TRUE(ui.IsShown("TextEdit"));
    ui.TapNode("TextEdit/Core/CloseBtn");
    ui.TapNode("Confirm/Core/OkBtn");
    EXPECT_EQ(storage.Read("/a"), "A long script");
    EXPECT_FALSE(ui.IsShown("TextEdit"));
}

TEST_F(PopupTest, KeysAreForTheMessageThatHasCome) {
    TextInputDialog::Show("Account/EnterName", Note());
    ui.Run(0.12f);
    ui.Type("Ann");
    MessageDialog::ShowLocalized("Files/DiskFull");
    ui.Run(0.12f);
    // These letters must not reach the input field under the message, or the name at the end
    // wouldn't be "Ann".
    ui.Type("blind");
    ui.Key("Escape");
    EXPECT_TRUE(ui.IsShown("TextInput"));
    // Going back takes away the message on top and leaves the input below it open.
    ui.dialogs.GoBack();
    ui.Run(0.2f);
    ui.TapNode("TextInput/Core/Btn_OK");
    EXPECT_EQ(result, "<Ann>");
}

TEST_F(PopupTest, AToastGoesByItselfInAPauseToo) {
    ui.world.clock.SetTimeScale(0);
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
    ui.Run(0.9f);
    EXPECT_TRUE(ui.IsShown("Toast"));
    ui.Run(0.2f);
    EXPECT_FALSE(ui.IsShown("Toast"));
}

TEST_F(PopupTest, AMessageThatComesAgainAndAgainIsSeenOnce) {
    for (int i = 0; i < 10; ++i) FloatingToast::ShowProblem("Files/DiskFull");
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
    ui.Run(0.1f);
    // The ten equal problems share one toast, and the other message has the second.
    EXPECT_EQ(std::ranges::count(Scenes::Get().Roots(), "Toast", &Node::Name), 2);
}

TEST_F(PopupTest, LongMessagesThatTakeTurnsStayInThePicture) {
    const std::string sentence(120, 'x');
    for (int i = 0; i < 20; ++i) {
        // The number at the end gives three texts in turn, so no message equals the one before it
        // and each has to find its own room.
        FloatingToast::Show(sentence + std::to_string(i % 3), {1, 1, 1, 1});
        ui.Run(0.5f);
    }
    for (Node* root : Scenes::Get().Roots()) {
        if (root->Name() != "Toast") continue;
        const Rect panel = root->Find("Panel")->Get<UiRect>()->ScreenRect();
        EXPECT_TRUE(panel.x > 0 && panel.y > 0) << panel.x << ", " << panel.y;
    }
}

TEST_F(PopupTest, PicturesThatComeTogetherAreSeenOneAfterTheOther) {
    for (const char* name : {"tower ", "house "}) TutorialPreviewDialog::Show("icon/castle", Note(name));
    ui.Run(0.12f);
    ui.TapNode("TutorialPreview/Core/OkBtn");
    EXPECT_EQ(result, "tower ");
    ui.Run(0.06f);
    ui.TapNode("TutorialPreview/Core/OkBtn");
    // TapNode itself runs about 0.16 seconds of frames, so this tap comes some 0.22 seconds after
    // the first and is still ignored. The next one, about 0.36 seconds later, is taken.
    EXPECT_EQ(result, "tower ") << "the second half of a double tap isn't meant for the next one";
    ui.Run(0.2f);
    ui.TapNode("TutorialPreview/Core/OkBtn");
    EXPECT_EQ(result, "tower house ");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

TEST(MaskTextTest, CountsInUnitsOfUtf16) {
    struct Case {
        const char *text, *ranges, *masked;
    };
    // Ranges include their end, so 1 to 0 is empty, and overlapping ranges mask a character once.
    // The face takes two units of UTF-16: "bad" behind it starts at 2, and masking the face itself
    // gives two stars.
    const Case cases[] = {
        {"abc", "[]", "abc"},
        {"abc", R"([{"startPos": 1, "endPos": 0}])", "abc"},
        {"坏 ok", R"([{"startPos": 0, "endPos": 0}, {"startPos": 0, "endPos": 1}])", "**ok"},
        {"😀bad", R"([{"startPos": 2, "endPos": 4}])", "😀***"},
        {"😀bad", R"([{"startPos": 0, "endPos": 1}])", "**bad"},
    };
    for (const Case& one : cases) {
        bool isFound = false;
        EXPECT_EQ(MaskText(one.text, one.ranges, isFound), one.masked);
        EXPECT_EQ(isFound, std::string(one.text) != one.masked);
    }
    bool isFound = false;
    // Bad JSON, a missing end, a negative start and an end beyond the text are all refused with an
    // exception instead of being masked in part.
    for (const char* broken : {"", "{", R"([{"startPos": 0}])", R"([{"startPos": -1, "endPos": 1}])",
                               R"([{"startPos": 0, "endPos": 99}])"}) {
        EXPECT_ANY_THROW(MaskText("abc", broken, isFound)) << broken;
    }
}

}  // namespace
}  // namespace fg
