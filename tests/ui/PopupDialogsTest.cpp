/*
 * Opens the ready-made popups on a screen and uses them as a finger would, then looks at which
 * dialogs are open and which callbacks have run. Dialogs react over time, so a tap is followed by
 * frames of a DialogWorld before the result is checked. The fixture holds the stores and settings
 * around the dialogs, and an owner for the callbacks. Two tests look at texts more than at taps:
 * the help page and the error codes.
 */
#include "core/BackendSettings.h"
#include "core/LocalizedErrors.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/help/OkDialog.h"
#include "dialogs/help/VideoLinkDialog.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/files/UserFiles.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/FirstTimeFlags.h"
#include "ui/DialogWorld.h"
#include "ui/popups/ClickMessageDialog.h"
#include "ui/popups/CoreMessageDialog.h"
#include "ui/popups/ImageOkDialog.h"
#include "ui/popups/MessageDialog.h"
#include "ui/popups/OkCancelDialog.h"
#include "ui/popups/OkMessageDialog.h"

namespace fg {
namespace {

class PopupDialogsTest : public testing::Test {
  protected:
    // The folder has to stand before the storage, which takes its path while the fixture is being
    // built.
    TempFolder folder;
    Storage storage{folder.path};
    ActorConfigTable tables;
    AccountStore account;
    ChannelManager channel;
    BackendSettings backend;
    DialogWorld ui;
    Trackable owner;
};

TEST_F(PopupDialogsTest, EveryButtonClosesAndCallsBackOnceAtItsTime) {
    // Tells when the callback is due: not at all, while the dialog is still shrinking away, or
    // after it has gone.
    enum Called { Never, BeforeItCloses, OnceClosed };
    struct Case {
        const char* button;
        std::function<void(Callback<>)> show;
        Called called;
    };
    auto message = [](Callback<> callback) { MessageDialog::Show("Hi", std::move(callback)); };
    auto ok = [](Callback<>) { OkMessageDialog::ShowLocalized("Consent/TickFirst"); };
    auto news = [](Callback<>) { OkDialog::Show(); };
    auto video = [](Callback<> callback) { VideoLinkDialog::Show(std::move(callback)); };
    const Case cases[] = {
        {"Message/Core/OkBtn", message, OnceClosed},
        {"Message/Core/CloseBtn", message, OnceClosed},
        {"OkMessage/Core/OkBtn", ok, Never},
        {"OkMessage/Core/CloseBtn", ok, Never},
        {"ClickMessage/Cover", [](Callback<>) { ClickMessageDialog::Show("Hi"); }, Never},
        {"Announcement/Core/Btn_Ok", news, Never},
        {"Announcement/Core/CloseBtn", news, Never},
        {"FirstQuestion/Core/OkBtn", OkCancelDialog::Show, BeforeItCloses},
        {"VideoLink/Core/CloseBtn", video, Never},
        {"VideoLink/Core/Btn_Hide", video, BeforeItCloses},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.button);
        int calls = 0;
        // The callback is offered in each case, and the openers that have no use for it drop it,
        // which is why those cases expect Never.
        one.show({&owner, [&calls] { ++calls; }});
        ui.Run(0.16f);
        Node* button = ui.scenes.Find(one.button);
        ASSERT_TRUE(button);
        Rect rect = button->Get<UiRect>()->ScreenRect();
        // Not in the middle, so that the tap on the cover is one beside the panel.
        for (int i = 0; i < 2; ++i) ui.Tap({rect.x + rect.width / 2, rect.y + rect.height / 5});
        EXPECT_TRUE(ui.dialogs.HasOpenDialog()) << "while it shrinks away";
        // With BeforeItCloses the first tap has made the count 1 and the second adds nothing. With
        // OnceClosed it is still 0 here and becomes 1 within the next 0.2 seconds.
        EXPECT_EQ(calls, one.called == BeforeItCloses ? 1 : 0);
        ui.Run(0.2f);
        EXPECT_FALSE(ui.dialogs.HasOpenDialog());
        EXPECT_EQ(calls, one.called == Never ? 0 : 1);
    }
    // The last case left the video dialog by Btn_Hide, so the guide no longer counts as new.
    EXPECT_FALSE(FirstTimeFlags::IsFirstTime(Introduction::VideoGuide));
}

TEST_F(PopupDialogsTest, TheFilmIsOfferedUntilThePlayerDeclinesAndShownInTheBrowser) {
    const auto showButton = [&]() -> Node& {
        Node& button = ui.Show("Film use=ui/IconButton\n    + HUDVideoButton\n");
        ui.Run(0.1f);
        return button;
    };
    EXPECT_FALSE(showButton().IsActive()) << "there is none";
    // The button needs this text to appear. Its value is no real address, so the attempt to open
    // it ends in the log, where the test can find it.
    Texts::Get().Read("Link/VideoGuide en=\"no address\"", "test");
    Node& button = showButton();
    const auto tapButton = [&] {
        const Rect rect = button.Get<UiRect>()->ScreenRect();
        ui.Tap({rect.x + rect.width / 2, rect.y + rect.height / 2});
        ui.Run(0.16f);
    };
    tapButton();
    LogCapture log;
    ui.TapNode("VideoLink/Core/Btn_CheckVideo");
    EXPECT_TRUE(log.Has("no address"));
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    tapButton();
    ui.TapNode("VideoLink/Core/Btn_Hide");
    EXPECT_FALSE(button.IsActive());
    // A button made afresh stays hidden too, so the refusal is remembered outside the node that
    // was tapped.
    EXPECT_FALSE(showButton().IsActive());
}

TEST_F(PopupDialogsTest, APictureOfSomethingNewLeadsToMoreAboutIt) {
    ImageOkDialog::Show("icon/help-circle", WebPage::Income);
    ui.Run(0.16f);
    EXPECT_TRUE(ui.scenes.Find("ImageOk/Core/Img")->Get<Picture>()->GetSprite());
    for (const char* words : {"NameTF", "TF"})
        EXPECT_FALSE(ui.scenes.Find("ImageOk/Core")->Find(words)->Get<Text>()->GetText().empty());
    // The page handed to Show decides where this button leads, here to the Info dialog.
    ui.TapNode("ImageOk/Core/OkBtn");
    ui.Run(0.5f);
    EXPECT_TRUE(ui.IsShown("Info/Core/Title"));
}

TEST_F(PopupDialogsTest, HelpNamesTheFolderThatHasTheSaves) {
    ShowWebPage(WebPage::Contact);
    const std::string& help = ui.scenes.Find("Info/Core/List/Viewport/Content/MsgTF")->Get<Text>()->GetText();
    EXPECT_TRUE(help.find(UserFiles::ShortName(Storage::Get().Root())) != std::string::npos) << help;
}

TEST_F(PopupDialogsTest, AnErrorAlwaysShowsItsCode) {
    // Both places marked #Code# are filled in, which turns the text into "1042, yes 1042".
    Texts::Get().Read("Test/Error en=\"#Code#, yes #Code#\"", "test");
    EXPECT_EQ(LocalizedErrors::WithCode("Test/Error", "1042"), "1042, yes 1042");
    LogCapture log;
    // A key without a text stands for itself, with the code put behind it, so the code is still
    // shown.
    EXPECT_EQ(LocalizedErrors::WithCode("Test/NoSuch", "1042"), "Test/NoSuch 1042");
}

TEST_F(PopupDialogsTest, OnlyWhoShowedItEndsAWait) {
    Ref<CoreMessageDialog> wait = CoreMessageDialog::Show("One moment");
    ui.Run(0.16f);
    ui.TapNode("CoreMessage/Core");
    ui.dialogs.GoBack();
    ui.Run(0.2f);
    // Neither the tap nor going back has ended the dialog, so the reference still holds. The test
    // must stop here if it doesn't, as the next line calls through it.
    ASSERT_TRUE(wait);
    wait->Close();
    ui.Run(0.2f);
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

}  // namespace
}  // namespace fg
