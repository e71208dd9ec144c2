#include "script/LevelScript.h"

#include "core/util/FGGuidUtil.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/objects/ShareBBTableReader.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "proto_egm_core.pb.h"
#include "proto_game_core.pb.h"
#include "script/DefaultScripts.h"
#include "script/EmbedScriptSettings.h"
#include "services/StoragePaths.h"
#include "services/maps/BuiltInMaps.h"
#include "services/maps/TextFileEntry.h"

namespace fg {
namespace {

const std::string kState = "/Temp/MapState";

/// Runs in the usual game, in which those that all maps have rest.
bool Embed(const std::string& script) {
    using enum EmbedScriptSettings::RunType;
    Proto_EGM_EmbedScriptRoot scripts;
    scripts.set_runtype_defaultendless(kEndless);
    auto& own = *scripts.add_embedscriptlist();
    own.set_fileuid(script);
    own.set_runtype(kNormal);
    OSOPropertyReader properties;
    properties.globalTable.GetOrCreate(Properties::kEmbeddedScripts).SetValue(WriteMessage(scripts));

    const std::string path = kState + "/Init/ShareBB.init";
    Proto_ShareBB_SaveData saved;
    if (!ReadMessage(Storage::Get().Read(path).value_or(""), saved, path)) return false;
    saved.MergeFrom(ShareBBTableReader::CollectAll(properties));
    return Storage::Get().Write(path, WriteMessage(saved));
}

}  // namespace

bool LevelScript::GiveTo(const MapProjectRecord& copy, const MapProjectRecord& original) {
    const std::optional<std::string> text = DefaultScripts::Read(original.name);
    if (!text) return true;
    TextFileEntry script;
    script.name = FGGuidUtil::NewGuidText();
    script.folder = kState + "/Script/" + script.name;
    script.desc.set_type(FileEntry::kScript);
    script.desc.set_guid(script.name);
    script.desc.set_name(original.DisplayName());

    Storage& storage = Storage::Get();
    const std::string save = copy.folder + StoragePaths::kEditorQuickSave;
    const bool isSaved = storage.UnpackFile(save, kState) && script.SetText(*text) && Embed(script.name) &&
                         storage.Pack(kState, save) &&
                         storage.Delete(copy.folder + StoragePaths::kGameSaves);  // those games go on in the level
    storage.Delete(kState);
    return isSaved;
}

bool LevelScript::IsAsGiven(const std::string& text) {
    return std::ranges::any_of(BuiltInMaps::List(),
                               [&](const std::string& level) { return DefaultScripts::Read(level) == text; });
}

}  // namespace fg
