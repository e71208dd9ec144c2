#include <cmath>

#include "core/scene/GameFacade.h"
#include "engine/base/Words.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "proto_lua_core.pb.h"
#include "script/ScriptCommand.h"
#include "world/influence/InfluenceManager.h"

namespace fg {

class ScriptCmd_AttackArmour final : public ScriptCommandOf<Proto_CMD_SaveData_AnA_LevelUp> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "强化",
                .arguments = "\"势力\", FACTION, GROUP, \"Attack\", \"Defence\" or \"ExtraBlood\", LEVELS",
                .about =
                    "Raises the levels of a group of a faction's things; they count in the endless game. Groups: "
                    "ElementAttack, GunAttack, PunchAttack, ChaosAttack, HeroAttack, UndeadArmor, MachineArmor, "
                    "CreatureArmor, BossArmor, HeroArmor, BuildingArmor, All.",
                .example = R"(CMD("Enhance", "势力", "Default_BadGuy", "All", "Attack", 1))"};
    }

    bool Parse(const ScriptArgs& args) override {
        int group = 0, level = 0;
        const bool isKnown =
            ReadWord(args.Text(2), group,
                     {{"ElementAttack", 1},   {"元素攻击", 1},   {"GunAttack", 2},       {"火器攻击", 2},
                      {"PunchAttack", 3},     {"穿刺攻击", 3},   {"ChaosAttack", 4},     {"混沌攻击", 4},
                      {"HeroAttack", 5},      {"英雄攻击", 5},   {"UndeadArmor", 101},   {"亡灵护甲", 101},
                      {"MachineArmor", 102},  {"机械护甲", 102}, {"CreatureArmor", 103}, {"生物护甲", 103},
                      {"BossArmor", 104},     {"精英护甲", 104}, {"HeroArmor", 105},     {"英雄护甲", 105},
                      {"BuildingArmor", 106}, {"建筑护甲", 106}, {"All", AnAInfo::kAll}, {"所有", AnAInfo::kAll}}) &&
            ReadWord(args.Text(3), level,
                     {{"Attack", kAttack},
                      {"攻击", kAttack},
                      {"Defence", kDefence},
                      {"防御", kDefence},
                      {"ExtraBlood", kExtraBlood},
                      {"额外血量", kExtraBlood}});
        state_.set_shili(args.Text(1));
        state_.set_subtype(group);
        state_.set_leveluptype(level);
        state_.set_levelupvalue(static_cast<float>(args.Number(4)));
        return args.Text(0) == "势力" && !state_.shili().empty() && isKnown && args.Count() > 4;
    }

    void Execute() override {
        auto& all = Mono_GamePlay_GlobalData::Current()->syncDic_AnAInfo;
        for (const InfluenceData* influence : FactionsCalled(state_.shili())) {
            const AnAInfo* known = all.Find(influence->HashID());
            AnAInfo levels = known ? *known : AnAInfo();
            Struct_AnA_Info entry = levels.GetLevelEntry(state_.subtype());
            if (state_.leveluptype() == kAttack) entry.attackLevel += state_.levelupvalue();
            if (state_.leveluptype() == kDefence) entry.defenceLevel += state_.levelupvalue();
            if (state_.leveluptype() == kExtraBlood)
                entry.extraBlood += static_cast<int>(std::ceil(state_.levelupvalue()));
            levels.SetLevelEntry(entry);
            all.Set(influence->HashID(), std::move(levels));
        }
        Finish();
    }

  private:
    enum LevelUpKind { kAttack = 1, kDefence, kExtraBlood };
};
REGISTER_KIND(ScriptCommand, ScriptCmd_AttackArmour, "Enhance");

}  // namespace fg
