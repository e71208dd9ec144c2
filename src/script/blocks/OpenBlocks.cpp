#include "script/blocks/OpenBlocks.h"

#include <charconv>
#include <nlohmann/json.hpp>
#include <sstream>

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"
#include "script/EmbedScriptSettings.h"
#include "script/OwnWaves.h"
#include "script/runtime/LuaEnvSetup.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/VirtualFolderDiskStore.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

using Json = nlohmann::json;

using enum EmbedScriptSettings::RunType;

/// The page ends a script with a line that says for each of its lines which block it is: "-- 2 id 3 id".
std::string BlockOfLine(const std::string& script, int line) {
    constexpr std::string_view kBegin = "\n-- ";
    const size_t begin = script.rfind(kBegin);
    if (begin == std::string::npos) return "";
    std::istringstream blocks(script.substr(begin + kBegin.size()));
    std::string block;
    for (int each = 0; blocks >> each >> block;) {
        if (each == line) return block;
    }
    return "";
}

/// Of "NAME:LINE: and more"
int LineOf(const std::string& place, const std::string& name) {
    int line = 0;
    if (place.starts_with(name + ":"))
        std::from_chars(place.data() + name.size() + 1, place.data() + place.size(), line);
    return line;
}

std::optional<BlockProject> FindPlayed(const Proto_EGM_EmbedScriptRoot& settings) {
    std::optional<BlockProject> found;
    for (const auto& script : settings.embedscriptlist()) {
        if (found && script.runtype() == kNever) continue;
        if (const auto project = BlockProject::Of(script.fileuid())) found = project;
    }
    return found;
}

std::string WaitingFile(const MapProjectRecord& map) {
    return map.folder + "/Blocks.json";
}

/// Null when nothing waits.
Json ReadWaiting(const MapProjectRecord& map) {
    const Storage& storage = Storage::Get();
    const std::string file = WaitingFile(map);
    return storage.FileExists(file) ? Json::parse(storage.Read(file).value_or(""), nullptr, false) : Json();
}

/// Null for the map itself, and when it has gone.
OSOHost* FindThing(const std::string& instanceID) {
    const auto* objects = GameFacade::Find<OSOServices>();
    return objects && !instanceID.empty() ? objects->hosts.FindHostByInstanceID(instanceID) : nullptr;
}

}  // namespace

OpenBlocks::OpenBlocks(OSOHost* thing, std::optional<BlockProject> project)
    : map_(SceneFlowState::Get().enterArgs.mapProject) {
    Belong(thing);
    if (!project) project = FindPlayed(EmbedScriptSettings::Get(thing));
    project ? Take(*project) : TakeNew();
}

void OpenBlocks::Belong(OSOHost* thing) {
    thing_ = thing ? thing->Container().OSO_InstanceID() : "";
    thingName_ = thing ? MetaI18N::GetMetaDisplayName(thing->Container().MetaID(), true) : "";
}

void OpenBlocks::TakeNew() {
    const std::string name = thing_.empty() ? Texts::Get().Find("Blocks/Page/FirstName") : thingName_;
    Take(BlockProject::Unused(StorageArea::Runtime, name));
}

void OpenBlocks::Take(BlockProject project) {
    project_ = std::move(project);
    const auto script = project_.Script();
    script_ = script ? script->desc.guid() : "";
    const std::vector<OSOHost*> players = EmbedScriptSettings::HostsOf(script_);
    if (!players.empty()) Belong(players.front());
}

void OpenBlocks::Choose(BlockProject project) {
    Take(std::move(project));
    if (!script_.empty()) Play();
}

void OpenBlocks::Play() const {
    OSOHost* thing = FindThing(thing_);
    if (!thing && !thing_.empty()) return;
    Proto_EGM_EmbedScriptRoot settings = EmbedScriptSettings::Get(thing);
    Proto_EGM_EmbedScript_EachFileInfo* own = nullptr;
    for (auto& script : *settings.mutable_embedscriptlist()) {
        if (script.fileuid() == script_) {
            own = &script;
        } else if (BlockProject::Of(script.fileuid())) {
            script.set_runtype(kNever);
        }
    }
    if (!own) {
        own = settings.add_embedscriptlist();
        own->set_fileuid(script_);
    }
    if (own->runtype() == kNever) own->set_runtype(kAlways);
    EmbedScriptSettings::Set(thing, settings);
}

void OpenBlocks::Delete(const BlockProject& project) {
    if (const auto script = project.Script()) EmbedScriptSettings::RemoveEverywhere(script->desc.guid());
    project.Delete();
}

OpenBlocks::MapIs OpenBlocks::Map() const {
    const SceneFlowState& flow = SceneFlowState::Get();
    const auto& open = flow.enterArgs.mapProject;
    if (!open || !map_ || open->folder != map_->folder || !flow.isSceneReady || flow.isSwitching) return MapIs::Closed;
    const bool isTried = flow.scene == SceneId::RUNTIME && flow.enterArgs.mode == EnterMode::EGM_MAP_TEST;
    return flow.scene == SceneId::EGM_EDIT ? MapIs::Built : isTried ? MapIs::Tried : MapIs::Closed;
}

std::string OpenBlocks::Text() const {
    const Json waiting = ReadWaiting(*map_);
    const bool isOurs = IsInMap() && waiting.is_object() && waiting.value("name", "") == project_.name;
    return isOurs ? waiting.value("text", "") : project_.Text();
}

void OpenBlocks::Save(const std::string& text, const std::string& lua) {
    if (!IsInMap()) {
        project_.SetText(text);
    } else if (Map() == MapIs::Built) {
        Store(text, lua);
    } else if (Storage::Get().FolderExists(map_->folder)) {
        const Json waiting = {{"name", project_.name}, {"thing", thing_}, {"text", text}, {"lua", lua}};
        Storage::Get().Write(WaitingFile(*map_), waiting.dump());
    }
}

void OpenBlocks::StoreWaiting() {
    const MapProjectRecord& map = *SceneFlowState::Get().enterArgs.mapProject;
    const Json waiting = ReadWaiting(map);
    if (waiting.is_null()) return;
    Guarded("blocks that have waited", [&] {
        OpenBlocks blocks(FindThing(waiting.at("thing")), BlockProject{.name = waiting.at("name")});
        blocks.Store(waiting.at("text"), waiting.at("lua"));
    });
    Storage::Get().Delete(WaitingFile(map));
}

void OpenBlocks::Store(const std::string& text, const std::string& lua) {
    project_.SetText(text);
    auto script = TextFileEntry::Find(script_);
    const bool isPlayed = script && !EmbedScriptSettings::HostsOf(script_).empty();
    if (isPlayed && script->Text() == lua) return;
    const bool wereReplaced = OwnWaves::AreReplaced();
    if (script) {
        script->SetText(lua);
    } else {
        script = VirtualFolderDiskStore::CreateTextFile(project_.name, lua, StorageArea::Runtime, nullptr);
        if (!script) return;
        script_ = script->desc.guid();
        project_.SetScript(*script);
    }
    isPlayed ? OwnWaves::Settle(wereReplaced) : Play();
}

void OpenBlocks::Restart(const std::string& lua) const {
    const auto script = Map() == MapIs::Tried ? TextFileEntry::Find(script_) : nullptr;
    if (!script) return;
    script->SetText(lua);  // for the saves of this trial too
    GameFacade::Find<LuaEnvSetup>()->BeginAnew(*script);
}

Json OpenBlocks::Progress() const {
    Json progress = {{"running", Json::array()}, {"faults", Json::object()}};
    if (Map() != MapIs::Tried) return progress;
    const auto& scripts = *GameFacade::Find<LuaEnvSetup>();
    for (const HostLuaContainer* container : scripts.All()) {
        const LuaSandbox* script = container->Find(script_);
        if (!script) continue;
        const auto blockAt = [script](const std::string& place) {
            return BlockOfLine(script->Text(), LineOf(place, script->Name()));
        };
        for (const std::string& place : script->PlacesAtWork()) progress["running"].push_back(blockAt(place));
        for (const auto& [place, fault] : scripts.Faults()) {
            const std::string block = blockAt(place);
            if (!block.empty()) progress["faults"][block] = fault.substr(fault.find(": ") + 2);
        }
    }
    return progress;
}

}  // namespace fg
