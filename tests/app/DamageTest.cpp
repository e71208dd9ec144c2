/*
 * Damages files in a player's data folder, or fills the disk, and checks that the program says so
 * in words and can still be used. The fixture owns one temporary folder per test, and each Play is
 * a complete run of the program on it, so what a test writes between two calls is met by the next
 * start. What the screen has to show stands in `until` commands within the scripts, which count
 * through the exit code that Play checks.
 */
#include <gtest/gtest.h>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "engine/files/Zip.h"
#include "support/FullDisk.h"
#include "support/Program.h"

namespace fg {
namespace {

namespace fs = std::filesystem;

constexpr const char* kLevel = "SingleMap/Map/SingleMap_Defence_Lv1_v1";

/// A player on whose disk something has gone wrong.
class Damage : public testing::Test {
  protected:
    void Play(const std::string& commands) {
        const ProgramResult result = PlayProgram(commands + "\nquit\n", {"--data", data.path.string()});
        EXPECT_EQ(result.exitCode, 0) << commands << result.complaints;
    }
    // A file that cannot be read gives an empty string, just as an empty file does.
    std::string Read(const std::string& file) const { return engine::ReadWholeFile(data.path / file).value_or(""); }
    engine::TempFolder data;
};

TEST_F(Damage, IsToldInWords) {
    const std::string map = "WorkSpace/mine/mine.desc";
    const struct {
        const char* file;
        const char* content;
        std::string way;
        const char* words;
    } cases[] = {
        {"Entries.json", "{\n\"Key_NickName\": \"Kim\",\n\"Key_Sound\": fa#se,\n}", "enter menu",
         "your name and settings"},
        {"OutGame/SingleGame.save", "", "enter menu", "your progress in the campaign"},
        {"OutGame/GameSetting.save", "\xff", "enter menu", "your graphics settings"},
        {"WorkSpace/Editor/Setting/VirtualFolder.setting", "\xff", kMyMaps, "folders of your"},
        {map.c_str(), "\xff", "enter workspace", "a map or a saved game"},
        {"Market/Map/theirs/theirs.mod", "", "enter workspace", "another player's map"},
    };
    for (const auto& damage : cases) {
        data.Write(damage.file, damage.content);
        Play(damage.way + "\nuntil 3 tree \"" + damage.words + "\"");
        // The damaged bytes have to be kept unchanged under the old name with .bad added.
        EXPECT_EQ(Read(damage.file + std::string(".bad")), damage.content);
    }
    EXPECT_NE(Read("Entries.json").find("Kim"), std::string::npos) << "one bad line costs nothing but itself";
}

TEST_F(Damage, OfASavedGameLeadsBackToTheMenu) {
    Play(R"(
        enter play SingleMap_Defence_Lv1_v1
        wait 1
        tap TopRightBar/Btn_Setting
        wait 1
        tap Group/Btn_Save
        wait 1
        tap NewSaveCell/Bg
        wait 1
        type "Before"
        key Return
        until 3 tree Saved
    )");
    const std::string folder = std::string(kLevel) + "/Mod/Save/Runtime/";
    const fs::path games = data.path / folder;
    const std::vector<std::string> saves = engine::ListFilesBelow(games, "*.save");
    ASSERT_EQ(saves.size(), 1u);
    const std::string save = saves[0], whole = Read(folder + save);
    for (const auto& [part, words] :
         {std::pair("OSO.init", "buildings and units"),
          {"LuaSave/G_/CMD_SingleMap_Defence_Lv1_v1.save", "the latest state of a map or game"}}) {
        // Each round starts from the intact save, as the round before left a .bad file in one
        // folder and a damaged part in the other.
        fs::remove_all(games);
        fs::remove_all(data.path / "game");
        data.Write(folder + save, whole);
        ASSERT_TRUE(engine::UnpackZipFile(games / save, data.path / "game"));
        // Only one part is damaged, and the whole is packed again as a proper archive, so that the
        // program gets as far as reading that part.
        data.Write(std::string("game/Init/") + part, "\xff\xff\xff");
        fs::remove(games / save);
        ASSERT_TRUE(engine::PackZip(data.path / "game", games / save));

        Play("enter play SingleMap_Defence_Lv1_v1 save=" + save.substr(0, save.find('.')) + "\nuntil 1 tree \"" +
             words + "\"\nwait 0.6\ntap Error/Core/OkBtn\nuntil 3 tree Btn_StartGame");
        // The save has to be renamed and be the one file left, so that nothing is found under its
        // old name.
        EXPECT_EQ(engine::ListFilesBelow(games, "*"), std::vector<std::string>{save + ".bad"}) << "no list offers it";
    }
}

TEST_F(Damage, OfALevelIsMendedAtTheNextStart) {
    Play("enter levels");
    const std::string land = std::string(kLevel) + "/Mod/Save/EGM/Special_GUID_QuickSave_EGM.save", whole = Read(land);
    ASSERT_FALSE(whole.empty());
    std::string damaged = whole;
    // Flips one bit in the middle and keeps the length, so neither the size nor the beginning of
    // the file gives the damage away. An empty file would have no such byte, hence the check
    // above.
    damaged[whole.size() / 2] ^= 1;
    for (const std::string& content : {damaged, std::string()}) {
        data.Write(land, content);
        Play("enter start\nuntil 3 tree ScreenTouch");
        EXPECT_EQ(Read(land), whole);
    }
}

TEST_F(Damage, AFullDiskIsNamedFromTheFirstStartOn) {
    // Stands before Play and lasts until the test ends, so that the whole run takes place under
    // it.
    FullDisk disk(4096);
    Play(R"(
        enter start
        until 5 tree "maps could not be installed"
        until 1 tree "The disk is full"
        enter menu
        wait 3
        tap Btn_StartGame
        until 3 tree SkipBtn
        wait 1
        tap SkipBtn
        wait 2
        tap SingleMap_Defence_Lv1_v1
        until 1 tree "room on the disk"
    )");
}

}  // namespace
}  // namespace fg
