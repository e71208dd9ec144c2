#include "render/FxSpawner.h"

#include <gtest/gtest.h>

#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "engine/frame/Delays.h"
#include "engine/sound/Sounds.h"
#include "input/InputWorld.h"
#include "render/SceneLayerRoots.h"

namespace fg {
namespace {

struct FxSpawnerTest : testing::Test, InputWorld {
    Delays delays;
    Sounds sounds{{.folder = Assets::Folder() / "sounds", .silent = true}};
    GameSoundManager player;

    FxSpawnerTest() {
        world.texts["Splash"] = "Splash yaw=30\n    + Mono_FG_AutoRecycleByTime recycleTime=1\n";
        GameFacade::Create<SceneLayerRoots>();
        GameFacade::Create<GameCameraManager>(IVec2(60), GameCameraManager::kMaxOrthographicSize, input);
    }
    ~FxSpawnerTest() override { GameFacade::DisposeManagers(); }
};

const Vec3 kSeen{30, -0.5f, 30}, kFarAway{2, 0, 2};

TEST_F(FxSpawnerTest, ShowsAndSoundsOnlyWhereThePlayerLooks) {
    Node* effect = FxSpawner::SpawnAtPosition("Splash", kSeen);
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->Path(), "FX/Splash");
    EXPECT_EQ(effect->Position(), kSeen);
    EXPECT_EQ(effect->Yaw(), 30);
    EXPECT_FALSE(FxSpawner::SpawnAtPosition("Splash", kFarAway));
    EXPECT_TRUE(FxSpawner::SpawnAtPosition("Splash", kFarAway, 60)) << "it reaches into view";

    FxSpawner::PlaySoundAt("Audio_Hit", kFarAway);
    EXPECT_EQ(player.CountPlaying("Audio_Hit"), 0);
    FxSpawner::PlaySoundAt("Audio_Hit", kSeen);
    EXPECT_EQ(player.CountPlaying("Audio_Hit"), 1);
}

TEST_F(FxSpawnerTest, TurnsSmokeAsTheBarrelPoints) {
    const Mat4 barrel = glm::translate(Mat4(1), kSeen) * glm::mat4_cast(glm::angleAxis(1.0f, Vec3(0, 1, 0))) *
                        glm::scale(Mat4(1), Vec3(3));
    const Node* smoke = FxSpawner::SpawnAtTransform("Splash", barrel);
    ASSERT_TRUE(smoke);
    EXPECT_EQ(smoke->Position(), kSeen);
    EXPECT_LT(glm::distance(smoke->Forward(), Vec3(std::sin(1.0f), 0, std::cos(1.0f))), 0.001f);
}

TEST_F(FxSpawnerTest, GoesBackToThePool) {
    Ref<Node> effect = FxSpawner::SpawnAtPosition("Splash", kSeen);
    ASSERT_TRUE(effect);
    Wait(1.1f);
    delays.Update();
    EXPECT_FALSE(effect);
}

TEST_F(FxSpawnerTest, IsSilentWhereNoGameRuns) {
    GameFacade::DisposeManagers();
    EXPECT_FALSE(FxSpawner::SpawnAtPosition("Splash", kSeen));
    FxSpawner::PlaySoundAt("Audio_Hit", kSeen);
    EXPECT_EQ(player.CountPlaying("Audio_Hit"), 0);
}

}  // namespace
}  // namespace fg
