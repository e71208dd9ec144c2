/*
 * Checks that a button's label keeps up, one title behind, when its title changes before the check
 * of the previous one is over. The transport never answers, so each title shows only after a wait,
 * and time moves in steps of 0.4 between refreshes.
 */
#include "hud/operate/CustomBtnAction.h"

#include "data/meta/objects/Properties.h"
#include "engine/objects/Templates.h"
#include "engine/ui/text/Text.h"
#include "engine/web/WebClient.h"
#include "ui/widget/Widgets.h"
#include "world/objects/PlayedScene.h"

namespace fg {
namespace {

/// A service that never answers: titles are taken as they are, but only after a while.
struct SilentTransport : WebTransport {
    void Start(int, WebRequest, Finish) override {}
    void Abort(int) override {}
};

struct TitlesOfButtons : PlayedScene {};

TEST_F(TitlesOfButtons, AreSeenThoughTheyChangeFasterThanTheyCanBeChecked) {
    WebClient web(std::make_unique<SilentTransport>());
    TextCheckClient::settings.address = "http://check.test";
    OSOHost& house = *Spawn("House_Lv1", {9, 9});
    Node& button = *Instantiate("play/OperateCustomBtn");
    CustomBtnAction action(button, "bell");
    std::string seen;
    // Each title gets three refreshes, 1.2 in all. The last is given twice, so that the label can
    // catch up.
    for (const char* title : {"three", "two", "one", "Operate/Whistle", "Operate/Whistle"}) {
        house.OwnProperties().GetOrCreate(Properties::kCustomButtons).SetValue({{.uid = "bell", .title = title}});
        for (int i = 0; i < 3; ++i) {
            action.Refresh(button, house);
            map.Pass(0.4f, 0.4f);
        }
        seen += Widget<Text>(button, "Bg/Label").GetText() + " ";
    }
    TextCheckClient::settings = {};
    // The leading space is the first round, when the label was still empty.
    EXPECT_EQ(seen, " three two one Whistle ");
}

}  // namespace
}  // namespace fg
