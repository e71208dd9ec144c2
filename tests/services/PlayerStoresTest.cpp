#include <gtest/gtest.h>

#include "core/CoreWorld.h"
#include "core/GameSoundManager.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/sound/Sounds.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/FirstTimeFlags.h"
#include "services/SettingsStore.h"
#include "services/SingleGameProgress.h"
#include "services/StoragePaths.h"

namespace fg {
namespace {

/// One run of the program on the same disk as the one before.
struct ProgramRun {
    explicit ProgramRun(const TempFolder& folder) : storage(folder.path) {}
    CoreWorld world;
    Storage storage;
    Sounds sounds{{.silent = true}};
    GameSoundManager sound;
    ActorConfigTable tables;
    AccountStore account;
    SettingsStore settings;
    ChannelManager channel;
    SingleGameProgress progress;
};

TEST(PlayerStores, KeepWhatThePlayerChose) {
    TempFolder folder;
    std::string id;
    {
        ProgramRun first(folder);
        id = first.account.AccountId();
        EXPECT_FALSE(id.empty());
        EXPECT_EQ(first.account.AsPlayer().uid.find(id), std::string::npos) << "others in a game learn no account";
        EXPECT_EQ(first.account.HeroMetaId(), "Hero_Knight");
        EXPECT_EQ(first.account.TowerChoice().size(), 5u);
        EXPECT_EQ(first.settings.MaxSceneObjects(), 60);
        EXPECT_TRUE(FirstTimeFlags::IsFirstTime(Introduction::LanGame));

        first.account.SetNickName("阿土");
        first.account.SetNickName("");
        first.account.SetHeroMetaId("Hero_Dwarf");
        first.account.SetTowerChoice({"Tower_Ice_Lv1"});
        first.progress.MarkLevelFinished("SingleMap_TD_Lv1_v1");
        first.progress.MarkLevelFinished("");
        first.settings.SetMusic(false);
        EXPECT_TRUE(first.settings.AreEffectsOn());
        first.settings.SetEffects(false);
        first.settings.NextTier();
        first.settings.SaveRenderSetting();
        FirstTimeFlags::MarkDone(Introduction::LanGame);
    }
    ProgramRun second(folder);
    EXPECT_EQ(second.channel.FullUserId(), "ZL_" + id);
    EXPECT_EQ(second.account.NickName(), "阿土");
    EXPECT_EQ(second.account.HeroMetaId(), "Hero_Dwarf");
    EXPECT_EQ(second.account.TowerChoice(), std::vector<std::string>{"Tower_Ice_Lv1"});
    EXPECT_TRUE(second.progress.IsLevelFinished("SingleMap_TD_Lv1_v1"));
    EXPECT_FALSE(second.progress.IsLevelFinished(""));
    EXPECT_FALSE(second.settings.IsMusicOn());
    second.sound.SetMusicState(SoundSceneState::OUT_GAME);
    EXPECT_EQ(second.sound.Music(), "");
    EXPECT_FALSE(second.settings.AreEffectsOn());
    EXPECT_EQ(second.settings.MaxSceneObjects(), 100);
    EXPECT_FALSE(FirstTimeFlags::IsFirstTime(Introduction::LanGame));
    EXPECT_TRUE(FirstTimeFlags::IsFirstTime(Introduction::Workspace));
}

TEST(PlayerStores, ADamagedByteLocksNoLevel) {
    TempFolder folder;
    const Storage storage(folder.path);
    const std::vector<std::string> levels = {"SingleMap_Defence_Lv1_v1", "SingleMap_Defence_Lv2_v1"};
    for (const std::string& level : levels) SingleGameProgress().MarkLevelFinished(level);
    const std::string whole = storage.Read("/OutGame/SingleGame.save").value_or("");
    ASSERT_FALSE(whole.empty());
    LogCapture log;
    for (size_t i = 0; i < whole.size(); ++i) {
        std::string damaged = whole;
        damaged[i] ^= 1;
        folder.Write("OutGame/SingleGame.save", damaged);
        const SingleGameProgress progress;
        for (const std::string& level : levels) EXPECT_TRUE(progress.IsLevelFinished(level)) << i;
    }
}

TEST(PlayerStores, AVictoryOnAFullDiskIsKeptWhenThereIsRoomAgain) {
    TempFolder folder;
    Storage storage(folder.path);
    const std::string level = "SingleMap_Defence_Lv1_v1";
    LogCapture log;
    folder.Write("OutGame", "in the way");
    {
        SingleGameProgress progress;
        progress.MarkLevelFinished(level);
        ASSERT_TRUE(storage.Delete("/OutGame"));
    }
    EXPECT_TRUE(SingleGameProgress().IsLevelFinished(level));
}

TEST(PlayerStores, BeginAnewWhenTheSettingsAreDamaged) {
    TempFolder folder;
    folder.Write("OutGame/GameSetting.save", "\xff\xff\xff");
    folder.Write("OutGame/SingleGame.save", "\xff\xff\xff");
    LogCapture log;
    ProgramRun run(folder);
    EXPECT_TRUE(run.settings.renderSetting.isshowshadow());
    EXPECT_TRUE(log.Has("GameSetting.save"));
    run.settings.SaveRenderSetting();
    EXPECT_EQ(run.storage.Read("/OutGame/GameSetting.save.bad"), "\xff\xff\xff");

    run.settings.renderSetting.set_onscenemaxosotier(-7);
    run.settings.NextTier();
    EXPECT_EQ(run.settings.MaxSceneObjects(), 100) << "the one after the usual one";
    EXPECT_TRUE(run.storage.FileExists("/OutGame/SingleGame.save.bad"));
}

}  // namespace
}  // namespace fg
