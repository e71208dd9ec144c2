#include "script/OwnWaves.h"

#include <sstream>

#include "core/scene/GameFacade.h"
#include "script/EmbedScriptSettings.h"
#include "script/LevelScript.h"
#include "services/maps/BlockProject.h"
#include "services/maps/TextFileEntry.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

/// Guards, companions and whoever comes to the players' help are no waves.
bool SendsWaves(const std::string& lua) {
    constexpr std::string_view kOwner = "CMD(\"UnitInfluence\", \"";
    std::istringstream lines(lua);
    bool isHelp = false;
    for (std::string line; std::getline(lines, line);) {
        const size_t owner = line.find(kOwner);
        if (owner != std::string::npos) {
            const std::string id = line.substr(owner + kOwner.size());
            const InfluenceData* side = GameFacade::Find<InfluenceManager>()->Find(id.substr(0, id.find('"')));
            isHelp = side && side->isPlayerCanJoin;
        }
        if (line.starts_with("function")) isHelp = false;
        if (!isHelp && line.find("CMD(\"SendUnit\"") != std::string::npos) return true;
    }
    return false;
}

}  // namespace

bool OwnWaves::AreReplaced() {
    const Proto_EGM_EmbedScriptRoot settings = EmbedScriptSettings::Get(nullptr);
    return std::ranges::any_of(settings.embedscriptlist(), [](const auto& played) {
        const bool isOfBlocks = played.runtype() & EmbedScriptSettings::kNormal && BlockProject::Of(played.fileuid());
        const auto script = isOfBlocks ? TextFileEntry::Find(played.fileuid()) : nullptr;
        return script && SendsWaves(script->Text());
    });
}

void OwnWaves::Settle(bool wereReplaced) {
    const bool areReplaced = AreReplaced();
    if (areReplaced == wereReplaced) return;
    Proto_EGM_EmbedScriptRoot settings = EmbedScriptSettings::Get(nullptr);
    auto& scripts = *settings.mutable_embedscriptlist();
    const auto level = std::ranges::find_if(scripts, [](const auto& each) {
        const auto script = TextFileEntry::Find(each.fileuid());
        return script && LevelScript::IsAsGiven(script->Text());
    });
    const bool isLevel = level != scripts.end();
    const uint32_t runType = isLevel ? level->runtype() : settings.runtype_defaultnormal();
    uint32_t next = EmbedScriptSettings::kNever;
    if (!areReplaced) {
        next = runType | (settings.has_runtype_resting() ? settings.runtype_resting()
                                                         : EmbedScriptSettings::kNormal);  // on older maps
        settings.clear_runtype_resting();
    } else if (!settings.has_runtype_resting()) {  // else blocks that are in the library now have silenced them
        settings.set_runtype_resting(runType);
    }
    isLevel ? level->set_runtype(next) : settings.set_runtype_defaultnormal(next);
    EmbedScriptSettings::Set(nullptr, settings);
}

}  // namespace fg
