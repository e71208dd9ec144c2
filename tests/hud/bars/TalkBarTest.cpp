/*
 * Checks that a talk whose text is still being checked does no harm when the object that shows it
 * disappears. A transport that never answers keeps the check pending, the host spawns the talks
 * and shows one, and then they are destroyed and time runs on.
 */
#include "engine/input/Actions.h"
#include "engine/net/Net.h"
#include "engine/objects/Templates.h"
#include "engine/web/WebClient.h"
#include "play/session/TalkBarSpawner.h"
#include "ui/widget/TextCheckClient.h"
#include "world/objects/PlayedScene.h"

namespace fg {
namespace {

/// A service that never answers: texts are shown as they are, but only after a while.
struct SilentService : WebTransport {
    void Start(int, WebRequest, Finish) override {}
    void Abort(int) override {}
};

struct TalkBarTest : PlayedScene {
    Actions keys;
};

TEST_F(TalkBarTest, TheHostMayLeaveWhileATextIsBeingChecked) {
    WebClient web(std::make_unique<SilentService>());
    // Shared by the whole process, hence the reset at the end of the test.
    TextCheckClient::settings.address = "http://check.test";
    map.world.texts["Talks"] = "Talks\n    + NetObject template=Talks\n    + TalkBarSpawner\n";
    Net game;
    game.SetTemplates({"Talks"});
    game.StartHost();
    game.SetReady();
    Node& talks = *Instantiate("Talks");
    game.Spawn(talks);
    map.Pass(0.1f);
    Node& bar = *Instantiate("play/TalkBar");
    map.Pass(0.1f);
    Proto_CMD_SaveData_Talk talk;
    talk.set_msg("Welcome!");
    TalkBarSpawner::Current()->ShowTalk(talk);
    map.Pass(0.5f);
    // The bar already blocks touches while the check is pending.
    EXPECT_TRUE(bar.Find("TouchBlock")->IsActive());

    talks.Destroy();  // as all that the host had
    // Gives the pending check time to run out with its spawner gone.
    map.Pass(2);
    EXPECT_FALSE(TalkBarSpawner::Current());
    TextCheckClient::settings = {};
}

}  // namespace
}  // namespace fg
