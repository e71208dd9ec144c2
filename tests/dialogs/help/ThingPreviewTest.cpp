#include <set>

#include "core/GameSoundManager.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/Log.h"
#include "engine/frame/Routine.h"
#include "engine/model/ModelPictures.h"
#include "engine/model/ModelView.h"
#include "engine/model/Models.h"
#include "engine/sound/Sounds.h"
#include "render/FxSpawner.h"
#include "ui/DialogWorld.h"
#include "ui/help/MetaHelpDialog.h"

namespace fg {
namespace {

struct Help : testing::Test {
    ActorConfigTable tables;
    DialogWorld ui;
    Routines routines;
    Sounds sounds{{.folder = Assets::Folder() / "sounds", .silent = true}};
    GameSoundManager soundManager;
    Models models{[](const std::string& name) { return Assets::Read("models/" + name + ".txt"); }};
    ModelPictures pictures;

    Help() { AddObjectTemplates(); }

    void Run(float seconds) {
        constexpr float kFrame = 0.1f;
        for (float past = 0; past < seconds; past += kFrame) {
            ui.Frame(kFrame);
            routines.Update();
        }
    }
    /// Where all that is on the stage stands, and how.
    std::vector<float> Sight() {
        std::vector<ModelView*> shown;
        ui.scenes.Find("MetaHelp/Stage/Actors")->Collect(shown);
        std::vector<float> sight;
        for (const ModelView* model : shown) {
            const Mat4& place = model->GetNode().WorldMatrix();
            sight.insert(sight.end(), &place[0][0], &place[0][0] + 16);
        }
        return sight;
    }
};

TEST_F(Help, ShowsEveryThingOfTheTablesAtWorkWhileTheGameWaitsAndLeavesNothingBehind) {
    ui.world.clock.SetTimeScale(0);
    for (const MetaRecord* record : tables.Records()) {
        const std::string& metaID = record->MetaID();
        if (!tables.TryGet<IOSOTypeMeta>(metaID)) continue;
        SCOPED_TRACE(metaID);
        LogCapture log;
        MetaHelpDialog::Show(metaID);
        std::set<std::vector<float>> sights;
        for (int i = 0; i < 6; ++i) {
            Run(0.5f);
            sights.insert(Sight());
        }
        EXPECT_GT(sights.size(), 1u);
        ui.TapNode("MetaHelp/Core/OkBtn");
        Run(0.5f);
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
        EXPECT_FALSE(ui.dialogs.HasOpenDialog());
        EXPECT_FALSE(FxSpawner::stage);
        for (const Node* root : ui.scenes.Roots()) EXPECT_EQ(root->Name(), "FGObjectPool");
    }
}

}  // namespace
}  // namespace fg
