#include "data/meta/objects/Properties.h"
#include "play/deeds/NetMsg_OperateBar_CustomBtn_ClickBtn.h"
#include "world/objects/PlayedScene.h"

namespace fg {
namespace {

struct Bell final : OSOComponent, ICustomBtnOwner {
    bool IsReady(const std::string&) const override { return true; }
    void OnClick(const std::string& function) override { rung += function; }
    std::string rung;
};

struct CustomButtons : PlayedScene {
    /// Without scripts, whose place the bell takes.
    CustomButtons() {
        map.world.templates.AddSource([](const std::string& name) {
            return name == "objects/Thing" ? std::optional<std::string>("Thing\n    + BoxCollider\n") : std::nullopt;
        });
    }
};

TEST_F(CustomButtons, CanBePressedWhenAMapHasGivenThemToAllBuildingsOfAKind) {
    properties.metaTables.GetOrCreate("House_Lv1")
        .GetOrCreate(Properties::kCustomButtons)
        .SetValue({{.uid = "bell", .costNum = 5, .luaCallback = "Ring", .remainFreeTime = 1}});
    OSOHost& house = *Spawn("House_Lv1", {9, 9});
    const OSOHost& other = *Spawn("House_Lv1", {15, 9});
    const Bell& bell = house.AddComponent<Bell>();
    const PlayerVo player{.influenceID = InfluenceData::kGoodGuy};
    const NetMsg_OperateBar_CustomBtn_ClickBtn press{.uniqueID = house.Container().UniqueID(), .btnUID = "bell"};
    ASSERT_STREQ(press.Refusal(player), nullptr);
    press.Do(player);
    EXPECT_EQ(bell.rung, "Ring");
    EXPECT_EQ(press.FindButton(house)->remainFreeTime, 0);
    EXPECT_EQ(press.FindButton(other)->remainFreeTime, 1) << "each house has its own";
}

}  // namespace
}  // namespace fg
