#include "data/meta/objects/Properties.h"
#include "play/deeds/NetMsg_OperateBar_CustomBtn_ClickBtn.h"
#include "world/objects/PlayedScene.h"

namespace fg {
namespace {

struct Bell final : OSOComponent, ICustomBtnOwner {
    bool IsReady() const override { return true; }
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
        .SetValue({{.uid = "bell", .cd = 60, .luaCallback = "Ring"}});
    OSOHost& house = *Spawn("House_Lv1", {9, 9});
    const OSOHost& other = *Spawn("House_Lv1", {15, 9});
    const Bell& bell = house.AddComponent<Bell>();
    const PlayerVo player{.influenceID = InfluenceData::kGoodGuy};
    const NetMsg_OperateBar_CustomBtn_ClickBtn press{.uniqueID = house.Container().UniqueID(), .btnUID = "bell"};
    ASSERT_STREQ(press.Refusal(player), nullptr);
    press.Do(player);
    EXPECT_EQ(bell.rung, "Ring");
    EXPECT_GT(press.FindButton(house)->SecondsLeft(0), 0) << "it rests";
    EXPECT_EQ(press.FindButton(other)->lastClickGameTime, 0) << "but no other";
}

}  // namespace
}  // namespace fg
