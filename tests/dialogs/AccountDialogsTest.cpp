/*
 * Drives the account and login dialogs by tapping nodes by path and running time forward, then
 * looks at the AccountStore or at a fake store channel for the effect. Dialogs are opened through
 * static calls, so the services and the DialogWorld have to exist before Show.
 */
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/account/AccountDialog.h"
#include "dialogs/account/LoginPromptDialog.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "ui/DialogWorld.h"

namespace fg {
namespace {

// Members are built from the top down: storage needs the path of folder, so folder has to stay
// first.
struct Account {
    TempFolder folder;
    Storage storage{folder.path};
    ActorConfigTable tables;
    AccountStore account;
};

TEST(AccountDialogs, ThePlayerTakesANameAndIsForgottenOnlyAfterTwoSlowQuestions) {
    Account player;
    ChannelManager channel;
    DialogWorld ui;
    AccountDialog::Show();
    ui.Run(0.2f);
    ui.TapNode("Account/Core/Info_Group/UserName/Btn_Rename");
    ui.Run(0.2f);
    ui.Type("Kim");
    ui.TapNode("TextInput/Core/Btn_OK");
    ui.Run(0.2f);
    EXPECT_EQ(player.account.NickName(), "Kim");
    EXPECT_EQ(ui.scenes.Find("Account/Core/Info_Group/UserName/TF_Name")->Get<Text>()->GetText(), "Kim");

    const std::string oldId = player.account.AccountId();
    ui.TapNode("Account/Core/Btn_Group/Btn_DeleteAccount");
    // The first question ignores a tap after 8.5 seconds and takes one after 9.1. The second has
    // been open up to 0.2 seconds longer at each tap. The id may change only once both are
    // answered.
    for (const char* question : {"CountdownMessage/Core/OkBtn", "TimedConfirm/Core/OkBtn"}) {
        ui.Run(8.5f);
        ui.TapNode(question);
        EXPECT_TRUE(ui.IsShown(question)) << "it can't be tapped before it can have been read";
        EXPECT_EQ(player.account.AccountId(), oldId);
        ui.Run(0.6f);
        ui.TapNode(question);
        ui.Run(0.2f);
    }
    EXPECT_NE(player.account.AccountId(), oldId);
    EXPECT_EQ(player.account.NickName(), "");
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
}

/// A store that hasn't heard of the player yet.
class Store final : public IChannelAdapter {
  public:
    // Keeps a reference to the caller's counter, which therefore has to outlive the channel.
    explicit Store(int& logins) : logins_(logins) {}
    // Counts the call and never runs the callback, so the login stays unanswered.
    void Initialise(Callback<>) override { ++logins_; }
    bool IsLoggedIn() const override { return false; }
    void SwitchAccount() override {}
    bool IsAuxReady() const override { return true; }
    void OpenPageDetail(int) override {}
    void ShowGamePage() override {}
    void JoinPlayerGroup() override {}

  private:
    int& logins_;
};

TEST(AccountDialogs, TheStoreLogsThePlayerInOnceTheyAreReady) {
    Account player;
    int logins = 0;
    ChannelManager channel(std::make_unique<Store>(logins));
    DialogWorld ui;
    LoginPromptDialog::Show();
    ui.Run(0.2f);
    // Going back neither logs in nor takes the window away, since its button still works below.
    ui.dialogs.GoBack();
    EXPECT_EQ(logins, 0);
    ui.TapNode("LoginPrompt/Core/Btn_Login");
    ui.Run(0.2f);
    EXPECT_EQ(logins, 1);
}

}  // namespace
}  // namespace fg
