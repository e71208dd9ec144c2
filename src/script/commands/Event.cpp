#include "core/scene/GameFacade.h"
#include "proto_lua_core.pb.h"
#include "script/LuaSandbox.h"
#include "script/OsoLuaComponent.h"
#include "script/ScriptCommand.h"
#include "script/ScriptCommandQueue.h"
#include "script/TaggedObjects.h"
#include "world/objects/IOSO_EventReceiver.h"

namespace fg {

class ScriptCmd_CustomTag final : public ScriptCommandOf<Proto_CMD_SaveData_Event> {
  public:
    ScriptManual Manual() const override {
        return {.chineseName = "事件",
                .arguments = "\"Self\", CODE\n\"Tag\", TAG, CODE",
                .about =
                    "Calls HostOnEvent(CODE) in the scripts of this script's own object, or of all objects with the "
                    "tag.",
                .example = R"(CMD("Event", "Tag", "Gate", "Open"))"};
    }

    bool Parse(const ScriptArgs& args) override {
        const std::string word = args.Text(0);
        const bool isSelf = word == "Self" || word == "自己";
        state_.set_isinteractiveself(isSelf);
        state_.set_code(args.Text(isSelf ? 1 : 2));
        if (!isSelf) state_.set_customtag(args.Text(1));
        const bool isByTag = (word == "Tag" || word == "标签") && args.Count() == 3 && !state_.code().empty();
        return isSelf ? args.Count() == 2 || args.Count() == 3 : isByTag;
    }

    void Execute() override {
        Finish();
        if (state_.isinteractiveself()) return Tell(Queue().Sandbox().Host());
        for (const Ref<OSOHost>& host : TaggedObjects::Find(state_.customtag())) Tell(host.Get());
    }

  private:
    void Tell(const OSOHost* host) const {
        if (!host || host->IsDead()) return;
        auto* receiver = host->TryGetComponent<IOSO_EventReceiver>();
        if (receiver && receiver->OnReceiveEvent(state_.code())) return;
        const auto* scripts = host->TryGetComponent<OsoLuaComponent>();
        if (scripts && scripts->Scripts()) scripts->Scripts()->Call("HostOnEvent", {state_.code()});
    }
};
REGISTER_KIND(ScriptCommand, ScriptCmd_CustomTag, "Event");

}  // namespace fg
