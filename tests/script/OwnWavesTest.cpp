#include "script/OwnWaves.h"

#include <gtest/gtest.h>

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "script/EmbedScriptSettings.h"
#include "services/maps/BlockProject.h"
#include "services/maps/VirtualFolderDiskStore.h"

namespace fg {
namespace {

using enum EmbedScriptSettings::RunType;

std::string AddBlocks(const std::string& name, const std::string& lua) {
    const BlockProject blocks{.name = name};
    blocks.Create();
    const auto script = VirtualFolderDiskStore::CreateTextFile(name, lua, StorageArea::Runtime, nullptr);
    blocks.SetScript(*script);
    return script->desc.guid();
}

void Play(const std::string& script, uint32_t runType) {
    Proto_EGM_EmbedScriptRoot settings = EmbedScriptSettings::Get(nullptr);
    auto& scripts = *settings.mutable_embedscriptlist();
    const auto known = std::ranges::find(scripts, script, &Proto_EGM_EmbedScript_EachFileInfo::fileuid);
    auto& entry = known == scripts.end() ? *scripts.Add() : *known;
    entry.set_fileuid(script);
    entry.set_runtype(runType);
    EmbedScriptSettings::Set(nullptr, settings);
}

uint32_t OwnWavesRun() {
    return EmbedScriptSettings::Get(nullptr).runtype_defaultnormal();
}

TEST(OwnWaves, AreAsThePlayerHadThemOnceNoBlocksSendAny) {
    const TempFolder folder;
    Storage storage(folder.path);
    GameFacade::Create<OSOPropertyReader>();
    const std::string waves = AddBlocks("Waves", "CMD(\"SendUnit\", \"Goblin_Big\", 4)");
    const std::string story = AddBlocks("Story", "CMD(\"Talk\", \"Hello\")");
    for (const uint32_t chosen : {kNever, kNormal, kAlways}) {
        Proto_EGM_EmbedScriptRoot settings;
        settings.set_runtype_defaultnormal(chosen);
        EmbedScriptSettings::Set(nullptr, settings);
        Play(story, kAlways);
        EXPECT_EQ(OwnWavesRun(), chosen);
        Play(waves, kAlways);
        EXPECT_EQ(OwnWavesRun(), kNever);
        Play(waves, kNever);
        EXPECT_EQ(OwnWavesRun(), chosen) << "switched off";
        Play(waves, kNormal);
        EXPECT_EQ(OwnWavesRun(), kNever);
        EmbedScriptSettings::Remove(nullptr, waves);
        EXPECT_EQ(OwnWavesRun(), chosen) << "removed";
    }
    Play(waves, kAlways);
    Proto_EGM_EmbedScriptRoot older = EmbedScriptSettings::Get(nullptr);
    older.clear_runtype_resting();
    EmbedScriptSettings::Set(nullptr, older);
    EmbedScriptSettings::Remove(nullptr, waves);
    EXPECT_EQ(OwnWavesRun(), kNormal) << "on maps that were made before";
    GameFacade::DisposeManagers();
}

}  // namespace
}  // namespace fg
