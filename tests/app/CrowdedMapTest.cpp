/*
 * Fills a level with thousands of objects and measures how long the program keeps its player
 * waiting while it loads, plays and leaves that level. A first run puts the level's files into the
 * data folder, Crowd then rewrites the saved map there, and a LiveProgram on the same folder gets
 * its orders step by step. After the orders, LongestPause watches the states come in and returns
 * the widest gap between two of them.
 */
#include "core/Common.h"
#include "data/schema/MessageIO.h"
#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "engine/files/Zip.h"
#include "proto_game_core.pb.h"
#include "support/LiveProgram.h"
#include "support/Program.h"

namespace fg {
namespace {

using Json = nlohmann::json;

constexpr const char* kCrowdedLevel = "SingleMap_Defence_Lv1_v1";

/// Puts so many of them on the level, within `spread` tiles of its middle.
void Crowd(const std::filesystem::path& data, const std::string& metaID, int count, float spread) {
    const std::filesystem::path save =
        data / "SingleMap/Map" / kCrowdedLevel / "Mod/Save/EGM/Special_GUID_QuickSave_EGM.save";
    const TempFolder map;
    const std::filesystem::path folder = map.path / "map", file = folder / "Init/OSO.init";
    ASSERT_TRUE(UnpackZipFile(save, folder));
    Proto_OSO_SaveData objects;
    ASSERT_TRUE(ReadMessage(ReadWholeFile(file).value_or(""), objects, "objects"));
    for (int i = 0; i < count; ++i) {
        Proto_OSO_SaveData_EachObject& object = *objects.add_osolist();
        object.set_metaid(metaID);
        object.set_teamid("Default_BadGuy");
        // Sine and cosine run at different rates, so the objects scatter over a square and not
        // along a circle, in the same way each time. With a spread of 28 they lie between 2 and 58
        // on both axes; with 0.1 they all crowd onto one spot.
        object.set_posx(30 + spread * std::sin(static_cast<float>(i)));
        object.set_posz(30 + spread * std::cos(static_cast<float>(i) * 1.7f));
    }
    ASSERT_TRUE(WriteWholeFile(file, WriteMessage(objects), Safety::Scratch));
    // The old archive goes first, so none of its entries can end up in the new one.
    std::filesystem::remove(save);
    ASSERT_TRUE(PackZip(folder, save));
}

/// How long its window has given no answer, at most, from its last order on until it is so; in seconds of work.
double LongestPause(LiveProgram& program, const std::function<bool(const Json&)>& isWanted) {
    program.State();
    double longest = 0, before = program.SecondsOfWork();
    const Json last = program.Until([&](const Json& state) {
        const double now = program.SecondsOfWork();
        // exchange() stores the new reading and returns the one before: readings of 2, 2.5 and 4
        // give gaps of 0.5 and 1.5, and 1.5 is kept.
        longest = std::max(longest, now - std::exchange(before, now));
        return isWanted(state);
    });
    // The check for an object comes first, since isWanted looks up keys, which a value of another
    // kind does not have.
    EXPECT_TRUE(last.is_object() && isWanted(last)) << last << program.Complaints();
    return longest;
}

TEST(CrowdedMap, ItsPlayerCanLeaveAtAnyTime) {
    constexpr double kLongestPause = 3;  // a tenth of what it once was; sanitizers take their time
    const TempFolder data;
    PlayProgram("enter levels\nquit\n", {"--data", data.path.string()});
    Crowd(data.path, "Train_Boom", 5000, 0.1f);
    Crowd(data.path, "Train_Hit", 2000, 28);
    const auto isIn = [](const char* scene, bool isReady) {
        return [=](const Json& state) { return state["scene"] == scene && state["ready"] == isReady; };
    };
    const std::string play = std::string("wait 1\ntap ") + kCrowdedLevel + "\nwait 1\ntap Btn_Start";

    LiveProgram program(data.path);
    program.Do("enter levels\n" + play);
    // Not ready means that the level is still loading, so the Escape below comes in the middle of
    // that.
    EXPECT_LT(LongestPause(program, isIn("GamePlay", false)), kLongestPause);
    program.Do("key Escape");
    EXPECT_LT(LongestPause(program, isIn("SingleGameMap", true)), kLongestPause) << "it was still being loaded";

    program.Do(play);
    EXPECT_LT(LongestPause(program, isIn("GamePlay", true)), kLongestPause);
    const double start = program.State()["realTime"];
    EXPECT_LT(LongestPause(program, [=](const Json& state) { return state["realTime"] > start + 3; }), kLongestPause);
    program.Do("key Escape\ntap GameMenu/Core/Group/Btn_Exit 5\ntap Result/Core/BtnGroup/Btn_Exit 5");
    EXPECT_LT(LongestPause(program, isIn("SingleGameMap", true)), kLongestPause);
}

}  // namespace
}  // namespace fg
