#include "core/scene/GameFacade.h"
#include "play/session/ScriptedCamera.h"
#include "proto_lua_core.pb.h"
#include "script/ScriptCommand.h"
#include "world/map/TerrainService.h"

namespace fg {

class ScriptCmd_SetCamera final : public ScriptCommandOf<Proto_CMD_SaveData_Camera> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "设置相机",
                .arguments = "X, Z, YAW, SIZE [, MOVES]",
                .about =
                    "Shows all players a place, and waits until they see it. SIZE is from 7, near, to 18. With false "
                    "at the end they see it at once.",
                .example = R"(CMD("SetCamera", 30, 20, 45, 12))"};
    }

    bool Parse(const ScriptArgs& args) override {
        constexpr float kNearest = 7, kFarthest = 18, kBeyond = 0.5f;
        const auto number = [&](size_t index) { return static_cast<float>(args.Number(index)); };
        state_.set_forcepointx(number(0));
        state_.set_forcepointy(number(1));
        state_.set_rotation(number(2));
        state_.set_size(number(3));
        state_.set_isuseanimation(args.Count() < 5 || args.Bool(4));
        const Vec2 end = Vec2(GameFacade::Find<TerrainService>()->Grid().Size()) + kBeyond;
        const bool isOnMap = number(0) >= 0 && number(0) <= end.x && number(1) >= 0 && number(1) <= end.y;
        return args.Count() >= 4 && isOnMap && state_.size() >= kNearest && state_.size() <= kFarthest;
    }

    void Execute() override { GameFacade::Find<ScriptedCamera>()->Move(state_); }
    void Resume() override { Finish(); }

    void OnTick() override {
        if (!GameFacade::Find<ScriptedCamera>()->IsMoving()) Finish();
    }
};
REGISTER_KIND(ScriptCommand, ScriptCmd_SetCamera, "SetCamera");

}  // namespace fg
