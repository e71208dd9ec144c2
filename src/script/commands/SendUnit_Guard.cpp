#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/Random.h"
#include "proto_lua_core.pb.h"
#include "script/LuaSandbox.h"
#include "script/ScriptCommand.h"
#include "script/ScriptCommandQueue.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {

class ScriptCmd_SendUnitGuard final : public ScriptCommandOf<Proto_CMD_SaveData_Unit_Guard> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "出兵_守卫",
                .arguments = "UNIT, COUNT [, TAG]",
                .about = "Makes units that stay where they come out and guard the place.",
                .example = R"(CMD("UnitStartPos", "Pos", 20, 31)
CMD("SendUnit_Guard", "Goblin_Big", 3))"};
    }

    bool Parse(const ScriptArgs& args) override {
        const std::string* metaID = ActorConfigTable::Get().ResolveMetaID(args.Text(0));
        if (args.Count() < 2 || !metaID) return false;
        state_.set_sendtarget_metaid(*metaID);
        state_.set_num(args.Int(1));
        state_.set_customtag(args.Text(2));
        return state_.num() > 0;
    }

    void Execute() override {
        constexpr int kMostUnits = 1000;
        constexpr float kScatter = 0.5f;
        const SendSettings& settings = Queue().Settings();
        OSOHost* host = Queue().Sandbox().Host();
        const InfluenceData* owner = WavePositionPlanner::SenderOf(settings, host);
        const auto start = owner ? UnitSendPlanner(settings, host).FindStart(owner->id) : std::nullopt;
        auto& objects = *GameFacade::Find<OSOServices>();
        const int count = std::min({state_.num(), kMostUnits, objects.batches.RoomForUnits()});
        for (int i = 0; start && i < count; ++i) {
            const Vec3 aside{Random::Get().Range(-kScatter, kScatter), 0, Random::Get().Range(-kScatter, kScatter)};
            objects.facade.SpawnOnServer(
                {.position = start->position + aside,
                 .metaID = state_.sendtarget_metaid(),
                 .shili = owner->id,
                 .ext = {.isHaveData = true, .luaCustomTag = state_.customtag(), .rawAnAInfo = start->strength}});
        }
        Finish();
    }

    bool ResetsSendPlan() const override { return true; }
};
REGISTER_KIND(ScriptCommand, ScriptCmd_SendUnitGuard, "SendUnit_Guard");

}  // namespace fg
