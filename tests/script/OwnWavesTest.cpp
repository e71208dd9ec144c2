#include "script/OwnWaves.h"

#include <gtest/gtest.h>

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "script/EmbedScriptSettings.h"

namespace fg {
namespace {

TEST(OwnWaves, AreAsThePlayerHadThemOnceNoBlocksSendAny) {
    GameFacade::Create<OSOPropertyReader>();
    const std::string waves = "CMD(\"SendUnit\", \"Goblin_Big\", 4)";
    const auto runType = [] { return EmbedScriptSettings::Get(nullptr).runtype_defaultnormal(); };
    using enum EmbedScriptSettings::RunType;
    for (const uint32_t chosen : {kNever, kNormal, kAlways}) {
        Proto_EGM_EmbedScriptRoot settings;
        settings.set_runtype_defaultnormal(chosen);
        EmbedScriptSettings::Set(nullptr, settings);
        OwnWaves::Settle("", waves);
        OwnWaves::Settle("", waves);  // of other blocks that take the place of the first
        EXPECT_EQ(runType(), kNever);
        OwnWaves::Settle(waves, "");
        EXPECT_EQ(runType(), chosen);
    }
    EmbedScriptSettings::Set(nullptr, {});
    OwnWaves::Settle(waves, "");
    EXPECT_EQ(runType(), kNormal) << "on maps that were made before";
    GameFacade::DisposeManagers();
}

}  // namespace
}  // namespace fg
