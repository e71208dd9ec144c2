#include "net/lan/LanGame.h"

namespace fg {
namespace {

/// A map that its maker has open.
struct Sides : LanGame {
    void Create(const std::string& map) {
        host.Do("enter workspace\ntap Group_2/Wrap/Btn_New 30\nwait 0.5\ntype \"" + map + R"("
            tap Btn_Bare
            tap NewMap/Core/Btn_Ok
            tap Btn_Menu 60
            tap Btn_Influence 30
        )");
    }
    static auto HasResult(const char* result) {
        return [result](const Json& state) { return state.is_object() && state.value("result", "") == result; };
    }
};

TEST_F(Sides, FriendsPlayAgainstEachOtherOnAMapThatIsBeingBuilt) {
    Create("Duel");
    host.Do(R"(
        tap AddCell/Bg 30
        wait 0.5
        type "Green"
        key Return
        tap Input_Name 30
        type "Forest folk"
        key Return
        tap Group_Relationship/Btn_Edit
        tap Default_GoodGuy/Btn_Relation 30
        wait 0.2
        tap Default_GoodGuy/Btn_Relation
        tap Relations/Core/CloseBtn
        tap Group_BornTile/Btn_Choice 30
        wait 1
        tap-tile 27 33
        tap Group_ChoiceBtn/Btn_Choice 30
        tap CheckBox 30
        key Escape
        tap Green/Btn_SortUp 30
        key Escape
        tap Menu/Core/CloseBtn 30
        create Homebase_Defence_Lv1 45 30 Green
        tap Btn_Test 30
        tap Confirm/Core/OkBtn 30
    )");
    port = Reach(host, AreInRoom(1))["network"]["port"];
    host.Do("tap Default_GoodGuy/Right/Btn_Join 30");
    Join(guest);
    guest.Do("tap Green/Right/Btn_Join 30");
    Reach(host, [](const Json& now) { return AreInRoom(2)(now) && now["room"][1]["faction"] == "Green"; });
    Begin({&host, &guest});
    EXPECT_EQ(guest.State()["hero"]["at"], Json({27.5, 33.5}));

    host.Do("hit 45 30 100000 Default_GoodGuy");
    Reach(guest, HasResult("lost"));
    Reach(host, HasResult("won"));
    host.Do("tap BtnGroup/Btn_Exit 30");
    const Json editor = Reach(host, [](const Json& now) { return IsIn(now, "WorldEditor"); });
    EXPECT_EQ(editor["objects"].value("Green", Json()), Json({{"Homebase_Defence_Lv1", 1}}))
        << "as it was before the game";
    host.Do("tap Btn_Menu 30\ntap Btn_Influence 30\nuntil 30 tree \"Forest folk\"");
    EXPECT_TRUE(host.State().is_object()) << host.Complaints();
}

}  // namespace
}  // namespace fg
