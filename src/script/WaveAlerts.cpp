#include "script/WaveAlerts.h"

#include "core/scene/GameFacade.h"
#include "core/util/FGRandomHexId.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/StringHash.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "script/ScriptArgs.h"
#include "script/ScriptCommandQueue.h"

namespace fg {

std::string WaveAlerts::IconFor(const ScriptArgs& args, size_t index) {
    const std::string word = args.Text(index);
    for (const char* kind : {"Ground", "Fly", "Random", "Boss"}) {
        if (word == kind) return "WaveAlert_" + word;
    }
    const std::string* metaID = ActorConfigTable::Get().ResolveMetaID(word);
    return metaID ? *metaID : "WaveAlert_Ground";
}

std::vector<std::string> WaveAlerts::Post(ScriptCommandQueue& queue, const std::string& icon, bool isFlying,
                                          float comesAt, bool canBeCalled) {
    std::vector<std::string> uids;
    auto& game = *Mono_GamePlay_GlobalData::Current();
    for (const auto& march : queue.SendPlan().Marches()) {
        if (!game.IsAnyPlayerInShiLi(StringHash(march.attackedInfluenceID))) continue;
        uids.push_back(FGRandomHexId::NewId());
        game.syncDic_WaveAlertInfo.Set(uids.back(), {.uid = uids.back(),
                                                     .shiLi = march.attackedInfluenceID,
                                                     .fromPos = march.from,
                                                     .toPos = march.to,
                                                     .endGameTime = comesAt,
                                                     .isFlyNav = isFlying,
                                                     .iconKey = icon,
                                                     .canEarlyFinish = canBeCalled});
    }
    return uids;
}

}  // namespace fg
