#include "script/runtime/HostLuaContainer.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/objects/Properties.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "script/DefaultScripts.h"
#include "script/EmbedScriptSettings.h"
#include "script/manual/ScriptAdvice.h"
#include "script/runtime/LuaEnvSetup.h"
#include "script/runtime/LuaTableConverter.h"
#include "services/StoragePaths.h"
#include "services/maps/TextFileEntry.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/combat/SideLevels.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

std::string ShareFileOf(const std::string& container) {
    return "LuaSave/" + HostLuaContainer::AsFileName(container) + "_ShareTable.save";
}

}  // namespace

std::string HostLuaContainer::AsFileName(std::string id) {
    constexpr size_t kLongest = 64;
    const auto isFine = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-'; };
    std::ranges::replace_if(id, std::not_fn(isFine), '_');
    return id.substr(0, kLongest);
}

HostLuaContainer::HostLuaContainer(LuaEnvSetup& environment, OSOHost* host)
    : environment_(environment),
      host_(host),
      name_(host ? host->Container().OSO_InstanceID() : "G_"),
      share_(environment.lua.NewTable()) {
    const std::string shareFile = ShareFileOf(name_);
    Proto_Lua_SaveData saved;
    SaveCoordinator::Get().ReadState(shareFile, saved);
    environment.lua.Merge(share_, LuaTableConverter::FromMessage(saved));
    environment.lua.Set(share_, "Host_InstanceID", host ? name_ : "Global");
    SaveCoordinator::Get().Keep(shareFile, this, &HostLuaContainer::ShareToMessage);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kEndlessGameBegins, this, [this] { isOutdated_ = true; });
    LoadScripts();
}

bool HostLuaContainer::IsRunTypeActive(uint32_t runType) const {
    const bool isEndless = SideLevels::AreActive();
    return runType & (isEndless ? EmbedScriptSettings::kEndless : EmbedScriptSettings::kNormal);
}

void HostLuaContainer::LoadScripts() {
    End([this](const LuaSandbox& file) { return !IsRunTypeActive(file.RunType()); });
    expected_.clear();
    const Proto_EGM_EmbedScriptRoot settings = EmbedScriptSettings::Get(Host());
    for (const bool isEndless : {false, true}) {
        const std::string name = host_ ? DefaultScripts::NameForObject(host_->Container().MetaID(), isEndless)
                                       : DefaultScripts::NameForMap(isEndless);
        const uint32_t runType = isEndless ? settings.runtype_defaultendless() : settings.runtype_defaultnormal();
        if (const auto text = DefaultScripts::Read(name))
            Expect({.guid = name, .name = name, .text = *text, .runType = runType});
    }
    for (const Proto_EGM_EmbedScript_EachFileInfo& script : settings.embedscriptlist()) {
        const std::string& guid = script.fileuid();
        if (const auto file = TextFileEntry::Find(guid))
            Expect({.guid = guid, .name = file->DisplayName(), .text = file->Text(), .runType = script.runtype()});
    }
    BeginScripts();
}

/// All are loaded before the first one begins. One that has to wait doesn't hold up the others.
void HostLuaContainer::BeginScripts() {
    for (auto& file : std::exchange(expected_, {})) {
        const LuaSandbox::Outcome outcome = file->Load();
        if (outcome == LuaSandbox::Outcome::Failed) continue;
        (outcome == LuaSandbox::Outcome::Done ? files_ : expected_).push_back(std::move(file));
    }
    for (const auto& file : files_) file->Begin();
}

void HostLuaContainer::Expect(LuaSandbox::Source source) {
    const auto isIt = [&](const auto& file) { return file->Guid() == source.guid; };
    if (std::ranges::any_of(files_, isIt) || std::ranges::any_of(expected_, isIt)) return;
    if (!IsRunTypeActive(source.runType)) return;
    expected_.push_back(std::make_unique<LuaSandbox>(environment_, *this, std::move(source)));
}

void HostLuaContainer::Tick() {
    if (std::exchange(isOutdated_, false)) LoadScripts();
    BeginScripts();
    for (const auto& file : files_) file->Tick();
}

bool HostLuaContainer::Call(const std::string& function, const std::vector<LuaValue>& arguments) {
    bool isTrue = false;
    for (const auto& file : files_) {
        const std::optional<LuaValue> result = file->Call(function, arguments);
        const bool* answer = result ? std::get_if<bool>(&*result) : nullptr;
        isTrue |= answer && *answer;
    }
    return isTrue;
}

bool HostLuaContainer::HasFunction(const std::string& name) const {
    return std::ranges::any_of(files_, [&](const auto& file) { return file->HasFunction(name); });
}

bool HostLuaContainer::CanCall(const std::string& function) {
    if (!HasFunction(function) && missing_.insert(function).second)
        LuaEnvSetup::TellMistake(ScriptMistake("NoFunction", function));
    return std::ranges::any_of(
        files_, [&](const auto& file) { return file->HasFunction(function) && file->MayCall(function); });
}

const LuaSandbox* HostLuaContainer::Find(const std::string& guid) const {
    const auto found = std::ranges::find(files_, guid, [](const auto& file) { return file->Guid(); });
    return found == files_.end() ? nullptr : found->get();
}

void HostLuaContainer::Restart(const std::string& guid) {
    End([&](const LuaSandbox& file) { return file.Guid() == guid; });
    missing_.clear();
    LoadScripts();
}

void HostLuaContainer::End(const std::function<bool(const LuaSandbox&)>& isMeant) {
    std::erase_if(files_, [&](const auto& file) {
        if (!isMeant(*file)) return false;
        RemoveButtonsOf(*file);
        file->Forget();
        return true;
    });
}

/// Without their script the buttons would take their price and do nothing.
void HostLuaContainer::RemoveButtonsOf(const LuaSandbox& file) const {
    CustomBtnList buttons =
        host_ ? host_->Property(Properties::kCustomButtons).value_or(CustomBtnList()) : CustomBtnList();
    if (std::erase_if(buttons, [&](const auto& button) { return file.HasFunction(button.luaCallback); }) > 0)
        host_->OwnProperties().GetOrCreate(Properties::kCustomButtons).SetValue(std::move(buttons));
}

void HostLuaContainer::Forget() {
    for (const auto& file : files_) file->Forget();
    for (const auto& file : expected_) file->Forget();
}

void HostLuaContainer::WriteNow(const std::string& file, google::protobuf::Message&& state) {
    Storage::Get().Write(StoragePaths::kInitFolder + ("/" + file), WriteMessage(state));
}

void HostLuaContainer::HandOver(const std::string& successor) const {
    WriteNow(ShareFileOf(successor), ShareToMessage());
    for (const auto& file : files_) file->HandOver(successor);
}

Proto_Lua_SaveData HostLuaContainer::ShareToMessage() const {
    return LuaTableConverter::ToMessage(environment_.ReadForSave(share_, name_));
}

}  // namespace fg
