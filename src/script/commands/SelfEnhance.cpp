#include <cmath>

#include "engine/base/Words.h"
#include "proto_lua_core.pb.h"
#include "script/LuaSandbox.h"
#include "script/ScriptCommand.h"
#include "script/ScriptCommandQueue.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/OSOHost.h"

namespace fg {

class ScriptCmd_SelfEnhance final : public ScriptCommandOf<Proto_CMD_SaveData_AnA_Host_LevelUp> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "强化自身",
                .arguments = "\"Attack\", \"Defence\" or \"ExtraBlood\", LEVELS",
                .about = "Raises the levels of the script's own object.",
                .example = R"(CMD("SelfEnhance", "Attack", 1))"};
    }

    bool Parse(const ScriptArgs& args) override {
        int type = 0;
        const bool isKnown = ReadWord(args.Text(0), type,
                                      {{"Attack", kAttack},
                                       {"攻击", kAttack},
                                       {"Defence", kDefence},
                                       {"防御", kDefence},
                                       {"ExtraBlood", kExtraBlood},
                                       {"额外血量", kExtraBlood}});
        state_.set_leveluptype(type);
        state_.set_levelupvalue(static_cast<float>(args.Number(1)));
        return Queue().Sandbox().Host() && isKnown && args.Count() > 1;
    }

    void Execute() override {
        const OSOHost* host = Queue().Sandbox().Host();
        if (auto* levels = host ? host->TryGetComponent<OSO_CP_AnAInfo>() : nullptr) {
            Struct_AnA_Info info = levels->RawAnAInfo();
            const float more = state_.levelupvalue();
            if (state_.leveluptype() == kAttack) info.attackLevel += more;
            if (state_.leveluptype() == kDefence) info.defenceLevel += more;
            if (state_.leveluptype() == kExtraBlood) info.extraBlood += static_cast<int>(std::ceil(more));
            levels->SetRawAnAInfo(info);
        }
        Finish();
    }

  private:
    enum EnhanceType { kAttack = 1, kDefence, kExtraBlood };
};
REGISTER_KIND(ScriptCommand, ScriptCmd_SelfEnhance, "SelfEnhance");

}  // namespace fg
