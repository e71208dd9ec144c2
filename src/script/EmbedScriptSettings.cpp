#include "script/EmbedScriptSettings.h"

#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/schema/MessageIO.h"
#include "script/OwnWaves.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

template <class Value>
const typename Value::Type* FindSetting(const ShareBB_Table* table, std::string_view key) {
    const ShareBB_Value* value = table ? table->Get(key) : nullptr;
    const bool isRight = value && value->RecordDataType() == Value::kRecordDataType;
    return isRight ? &static_cast<const Value*>(value)->Value() : nullptr;
}

}  // namespace

Proto_EGM_EmbedScriptRoot EmbedScriptSettings::Get(const OSOHost* host) {
    const auto* properties = GameFacade::Find<OSOPropertyReader>();
    Proto_EGM_EmbedScriptRoot root;
    if (!properties) return root;
    const ShareBB_Table* table =
        host ? properties->instanceTables.TryGet(host->Container().OSO_InstanceID()) : &properties->globalTable;
    if (const std::string* bytes = FindSetting<BBValue_Bytes>(table, Properties::kEmbeddedScripts.text)) {
        ReadMessage(*bytes, root, "embedded scripts");
        return root;
    }
    // The older form
    const RunType runType = host ? kAlways : kNormal;
    const bool* isDefaultOff =
        FindSetting<ShareBB_Bool>(table, host ? "IsDisableDefaultScript_OSO" : "IsDisableDefaultScript_Global");
    root.set_runtype_defaultnormal(isDefaultOff && *isDefaultOff ? kNever : runType);
    root.set_runtype_defaultendless(kEndless);
    const auto* files = FindSetting<BBValue_StringList>(table, host ? "EmbedScriptList_OSO" : "EmbedScriptList_Global");
    if (!files) return root;
    for (const std::string& file : *files) {
        auto& script = *root.add_embedscriptlist();
        script.set_fileuid(file);
        script.set_runtype(runType);
    }
    return root;
}

void EmbedScriptSettings::Set(const OSOHost* host, Proto_EGM_EmbedScriptRoot settings) {
    auto& properties = *GameFacade::Find<OSOPropertyReader>();
    const bool wereReplaced = !host && OwnWaves::AreReplaced();
    ShareBB_Table& table =
        host ? properties.instanceTables.GetOrCreate(host->Container().OSO_InstanceID()) : properties.globalTable;
    table.GetOrCreate(Properties::kEmbeddedScripts).SetValue(WriteMessage(settings));
    if (!host) OwnWaves::Settle(wereReplaced);
}

std::vector<OSOHost*> EmbedScriptSettings::HostsOf(const std::string& script) {
    std::vector<OSOHost*> hosts = GameFacade::Find<OSOServices>()->hosts.All();
    hosts.push_back(nullptr);
    std::erase_if(hosts, [&](const OSOHost* each) {
        const Proto_EGM_EmbedScriptRoot settings = Get(each);
        return std::ranges::none_of(settings.embedscriptlist(),
                                    [&](const auto& entry) { return entry.fileuid() == script; });
    });
    return hosts;
}

void EmbedScriptSettings::Remove(OSOHost* host, const std::string& script) {
    Proto_EGM_EmbedScriptRoot settings = Get(host);
    auto& scripts = *settings.mutable_embedscriptlist();
    const auto own = std::ranges::find(scripts, script, &Proto_EGM_EmbedScript_EachFileInfo::fileuid);
    if (own == scripts.end()) return;
    scripts.erase(own);
    Set(host, settings);
}

void EmbedScriptSettings::RemoveEverywhere(const std::string& script) {
    for (OSOHost* host : HostsOf(script)) Remove(host, script);
}

}  // namespace fg
