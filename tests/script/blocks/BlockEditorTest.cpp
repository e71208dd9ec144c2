#define ASIO_STANDALONE
#include <gtest/gtest.h>

#include <asio.hpp>
#include <nlohmann/json.hpp>

#include "core/Common.h"
#include "engine/files/Assets.h"
#include "support/LiveProgram.h"
#include "support/Program.h"

namespace fg {
namespace {

using Json = nlohmann::json;

/// The page of blocks in a browser, as the game knows it.
class Page {
  public:
    explicit Page(const std::string& invitation) {
        const std::string address = invitation.substr(invitation.find("//") + 2);
        host_ = address.substr(0, address.find('/'));
        const std::string answer = Ask("GET", address.substr(address.find('/')), "");
        const size_t place = answer.find("Location: ") + 10;
        folder_ = answer.substr(place, answer.find('\r', place) - place);
        number_ = Get("project").value("page", 0);
        events_ = std::make_unique<Line>(Say("GET", folder_ + "events", ""));
    }
    Json Get(const std::string& path) const { return Body(Ask("GET", folder_ + path, "")); }
    Json Post(const std::string& path, Json said) const {
        said["page"] = number_;
        return Body(Ask("POST", folder_ + path, said.dump()));
    }

  private:
    using Line = asio::ip::tcp::iostream;

    static Json Body(const std::string& answer) {
        return Json::parse(answer.substr(std::min(answer.find("\r\n\r\n") + 4, answer.size())), nullptr, false);
    }
    std::string Ask(const std::string& method, const std::string& path, const std::string& body) const {
        Line line = Say(method, path, body);
        return {std::istreambuf_iterator<char>(line), {}};
    }
    Line Say(const std::string& method, const std::string& path, const std::string& body) const {
        Line line(host_.substr(0, host_.find(':')), host_.substr(host_.find(':') + 1));
        line << method << " " << path << " HTTP/1.1\r\nHost: " << host_ << "\r\nOrigin: http://" << host_
             << "\r\nContent-Length: " << body.size() << "\r\n\r\n"
             << body << std::flush;
        return line;
    }

    std::string host_, folder_;
    int number_ = 0;
    std::unique_ptr<Line> events_;  // as long as the page is open
};

/// How many of them are there.
auto Has(const std::string& unit, int count) {
    return [=](const Json& state) { return state["objects"]["Default_BadGuy"].value(unit, 0) == count; };
}

Json Sending(const std::string& unit, int count) {
    constexpr const char* kScript = R"(
        function Init()
            CMD("SetTeam", "Raiders", "all", "{}", {})
            CMD("SendUnit", "Raiders")
            CMD("Alert", 300)
        end)";
    return {{"text", unit}, {"lua", fmt::format(kScript, unit, count)}};
}

const std::string kBuildMap = kMyMaps + R"(
        tap Group_2/Wrap/Btn_New 10
        until 10 tree NewMap/Core
        wait 1
        type "Red hill"
        tap NewMap/Core/Btn_Ok
        until 20 tree Btn_Menu
        wait 1
        blocks
    )";

TEST(BlockEditor, BringsBlocksIntoTheMapAndIntoItsTrial) {
    if (!Assets::Exists("blocks/blockly/version")) GTEST_SKIP() << "tools/blockly hasn't brought the library";
    LiveProgram program;
    program.Do(kBuildMap);
    const std::string invitation = program.State().value("blocks", "");
    ASSERT_NE(invitation, "") << program.Complaints();
    const Page page(invitation);
    EXPECT_NE(page.Get("manual").dump().find("### SendUnit "), std::string::npos);
    page.Post("save", Sending("Goblin_Skinny", 3));
    const auto change = [&](const char* what, const char* name, const char* to) {
        return page.Post("files", {{"do", what}, {"area", "map"}, {"name", name}, {"to", to}});
    };
    EXPECT_EQ(change("copy", "My blocks", "Copy")["map"].size(), 2u);
    EXPECT_TRUE(change("rename", "Copy", "My blocks").contains("trouble"));
    EXPECT_TRUE(change("rename", "Copy", "../../Copy").contains("trouble"));
    EXPECT_EQ(change("rename", "Copy", "Kept")["map"].size(), 2u);
    EXPECT_EQ(change("move", "Kept", "")["library"], Json::array({"Kept"}));

    program.Do(kTryMap);
    EXPECT_TRUE(Has("Goblin_Skinny", 3)(program.Until(Has("Goblin_Skinny", 3)))) << program.Complaints();
    page.Post("run", Sending("Goblin_Big", 4));
    const Json state = program.Until(Has("Goblin_Big", 4));
    EXPECT_TRUE(Has("Goblin_Big", 4)(state)) << program.Complaints();
    EXPECT_TRUE(Has("Goblin_Skinny", 3)(state)) << "no more of the team from before";
    EXPECT_EQ(state["waves"]["told"].size(), 1u) << "only the wave of the new blocks";
    EXPECT_TRUE(change("delete", "My blocks", "").contains("trouble")) << "that map is a copy";

    program.Do(R"(
        tap Btn_Setting 10
        tap Btn_Exit 10
        tap BtnGroup/Btn_Exit 10
        until 20 tree Btn_Menu
        wait 2
        blocks
    )");
    const Page later(program.State().value("blocks", ""));
    EXPECT_EQ(later.Get("project")["text"], "Goblin_Big");
    EXPECT_TRUE(page.Post("save", Sending("Goblin_Pig", 1)).is_discarded()) << "another page has taken over";

    program.Do("blocks");
    const Page latest(program.State().value("blocks", ""));
    constexpr const char* kGuardsAndHelp = R"(
        function Init()
            CMD("SendUnit_Guard", "Goblin_Pig", 2)
            CMD("UnitInfluence", "Default_GoodGuy")
            CMD("SendUnit", "Infentry_Lv1", 1)
        end)";
    latest.Post("save", {{"text", "guards"}, {"lua", kGuardsAndHelp}});
    program.Do(kTryMap);
    const Json guarded = program.Until(Has("Goblin_Pig", 2));
    EXPECT_TRUE(Has("Goblin_Pig", 2)(guarded)) << program.Complaints();
    EXPECT_EQ(guarded["waves"]["told"].size(), 1u) << "nobody takes the place of the game's own waves";
}

TEST(BlockEditor, BlocksThatAMapNoLongerPlaysLeaveItItsOwnWaves) {
    if (!Assets::Exists("blocks/blockly/version")) GTEST_SKIP() << "tools/blockly hasn't brought the library";
    LiveProgram program;
    program.Do(kBuildMap);
    const Page page(program.State().value("blocks", ""));
    page.Post("save", Sending("Goblin_Skinny", 3));
    const std::string list = "tap Btn_Menu 10\ntap Group/Btn_Scripts 10\n", back = "key Escape\nwait 1\n";
    program.Do(list + "tap \"My blocks/Btn_Delete\" 10\nwait 1\n" + back + back + kTryMap);
    const auto isAWaveTold = [](const Json& state) { return !state["waves"]["told"].empty(); };
    EXPECT_TRUE(isAWaveTold(program.Until(isAWaveTold))) << program.Complaints();
    program.Do("tap Btn_Setting 10\ntap Btn_Exit 10\ntap BtnGroup/Btn_Exit 10\nuntil 20 tree Btn_Menu\nwait 2\n");
    page.Post("save", Sending("Goblin_Skinny", 3));
    program.Do(list + "until 5 tree \"My blocks\"\n" + back + back);
    EXPECT_TRUE(program.State().is_object()) << "the page says that they are in the map: " << program.Complaints();

    page.Post("files", {{"do", "new"}, {"area", "map"}, {"name", "Story"}});
    page.Post("save", {{"text", "story"}, {"lua", "function Init() end"}});
    program.Do(kTryMap);
    EXPECT_TRUE(isAWaveTold(program.Until(isAWaveTold))) << "others are played that send none";
}

TEST(BlockEditor, GoesBackWithTheMapToAnOlderVersion) {
    if (!Assets::Exists("blocks/blockly/version")) GTEST_SKIP() << "tools/blockly hasn't brought the library";
    LiveProgram program;
    program.Do(kBuildMap);
    const Page page(program.State().value("blocks", ""));
    page.Post("save", Sending("Goblin_Skinny", 3));
    program.Do(R"(
        tap Btn_Menu 10
        tap Group/Btn_Save 10
        tap NewSaveCell/Bg 10
        tap Btn_OK 10
        wait 1
    )");
    ASSERT_TRUE(program.State().is_object()) << program.Complaints();
    page.Post("save", Sending("Goblin_Big", 4));
    program.Sleep(std::chrono::seconds(2));  // the latest version stands first in the list
    program.Do(R"(
        tap Group_Btn/Btn_Save 10
        wait 2
        tap Btn_Menu 10
        tap Group/Btn_Load 10
        wait 1
        tap-at 925 406
        tap Confirm/Core/OkBtn 10
        wait 5
    )");
    ASSERT_TRUE(program.State().is_object()) << program.Complaints();
    EXPECT_TRUE(page.Post("save", Sending("Goblin_Big", 5)).is_discarded()) << "the page has to look first";
    EXPECT_EQ(page.Get("project")["text"], "Goblin_Skinny");
}

}  // namespace
}  // namespace fg
