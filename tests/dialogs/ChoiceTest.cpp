/*
 * Opens the tower and hero choosers over a real account and a temporary folder, taps through their
 * lists and checks what is handed back or stored. The tower chooser reports through a callback,
 * while the hero chooser writes to the AccountStore and merely tells that it has closed. In both,
 * leaving by the close button must keep the earlier choice.
 */
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/choice/HeroChoiceDialog.h"
#include "dialogs/choice/StringListChooserDialog.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/frame/Routine.h"
#include "engine/model/ModelPictures.h"
#include "engine/model/Models.h"
#include "engine/ui/text/Text.h"
#include "services/AccountStore.h"
#include "ui/DialogWorld.h"

namespace fg {
namespace {

// The services are members, so they are built before the constructor body adds the templates, and
// storage comes after the folder whose path it needs.
class ChoiceTest : public testing::Test {
  protected:
    ChoiceTest() { AddObjectTemplates(); }

    TempFolder folder;
    Storage storage{folder.path};
    ActorConfigTable tables;
    AccountStore account;
    DialogWorld ui;
    Routines routines;
    // Models come from this function instead of from files: a unit box for each name, and empty
    // text for "palette".
    Models models{[](const std::string& name) { return name == "palette" ? "" : "Box size=1\n"; }};
    ModelPictures pictures;
    Trackable owner;
};

TEST_F(ChoiceTest, TheBagHoldsNoMoreTowersThanItMay) {
    using Towers = std::vector<std::string>;
    std::vector<Towers> results;
    auto open = [&] {
        // Two towers may be taken. Of the two names passed in, one is in no list any more, and it
        // must not use up a place: the count starts at 1/2.
        StringListChooserDialog::Show(MapMode::Defence, 2, {"Tower_Archer_Lv1", "Tower_Of_An_Older_Version"},
                                      {&owner, [&](const Towers& chosen) { results.push_back(chosen); }});
        ui.Run(1.5f);
    };
    auto count = [&] { return ui.scenes.Find("TowerDialog/Core/NumTF")->Get<Text>()->GetText(); };

    open();
    EXPECT_EQ(count(), "1/2");
    // The preview button lies inside the cell, but its tap must open the help without choosing the
    // tower.
    ui.TapNode("TowerDialog/Core/List/Viewport/Content/Tower_Ice_Lv1/Wrap/Btn_Preview");
    ui.Run(0.5f);
    EXPECT_TRUE(ui.IsShown("MetaHelp/Core/FactsTF")) << "though no game runs yet";
    ui.TapNode("MetaHelp/Core/OkBtn");
    ui.Run(0.5f);
    // Archer is in, and Cannon makes it 2/2. If the second tap took Cannon out again, Ice would
    // find room and the count would still be 2/2, so the check of the diamond on Ice is what tells
    // the cases apart.
    ui.TapNode("TowerDialog/Core/List/Viewport/Content/Tower_Cannon_Lv1");
    ui.TapNode("TowerDialog/Core/List/Viewport/Content/Tower_Cannon_Lv1");  // a double tap is one
    ui.TapNode("TowerDialog/Core/List/Viewport/Content/Tower_Ice_Lv1");
    EXPECT_EQ(count(), "2/2");
    EXPECT_FALSE(ui.IsShown("TowerDialog/Core/List/Viewport/Content/Tower_Ice_Lv1/Wrap/Select_Diamond"));
    // Tapping a chosen tower gives it back, which makes room for Ice.
    ui.TapNode("TowerDialog/Core/List/Viewport/Content/Tower_Archer_Lv1");
    ui.TapNode("TowerDialog/Core/List/Viewport/Content/Tower_Ice_Lv1");
    EXPECT_TRUE(ui.IsShown("TowerDialog/Core/List/Viewport/Content/Tower_Ice_Lv1/Wrap/Select_Diamond"));
    ui.TapNode("TowerDialog/Core/Btn_Ok");
    ASSERT_EQ(results.size(), 1u);
    EXPECT_EQ(results[0], (Towers{"Tower_Cannon_Lv1", "Tower_Ice_Lv1"}));

    ui.Run(0.5f);
    open();
    ui.TapNode("TowerDialog/Core/List/Viewport/Content/Tower_Cannon_Lv1");
    ui.TapNode("TowerDialog/Core/CloseBtn");
    ui.Run(0.5f);
    EXPECT_FALSE(ui.dialogs.HasOpenDialog());
    EXPECT_EQ(results.size(), 1u) << "leaving changes nothing";
}

TEST_F(ChoiceTest, AHeroIsTakenOnlyByTheButtonThatSaysSo) {
    int closed = 0;
    // Both rounds choose the archer in the list. Leaving by CloseBtn keeps the knight, and
    // Btn_Choice in the second round stores the archer.
    for (const auto& [button, hero] : {std::pair{"CloseBtn", "Hero_Knight"}, {"Btn_Choice", "Hero_Archer"}}) {
        HeroChoiceDialog::Open({&owner, [&] { ++closed; }});
        ui.Run(1);
        ui.TapNode("HeroDialog/Core/Wrap/List/Viewport/Content/Hero_Dummy");
        // This tap must leave the window open, as the steps below go on in it.
        ui.TapNode("HeroDialog/Core/Wrap/Btn_Choice");  // nobody knows him yet
        ui.TapNode("HeroDialog/Core/Wrap/List/Viewport/Content/Hero_Archer");
        EXPECT_EQ(ui.scenes.Find("HeroDialog/Core/Wrap/Info/TF_Name")->Get<Text>()->GetText(), "Archer");
        ui.TapNode("HeroDialog/Core/Wrap/SkillBar/Skill_1");
        EXPECT_EQ(ui.scenes.Find("HeroDialog/Core/Wrap/SkillInfo/TF_Name")->Get<Text>()->GetText(), "Rain of arrows");
        ui.TapNode(std::string("HeroDialog/Core/Wrap/") + button);
        ui.Run(1);
        EXPECT_EQ(account.HeroMetaId(), hero);
    }
    EXPECT_EQ(closed, 2);
}

}  // namespace
}  // namespace fg
