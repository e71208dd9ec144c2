#include "core/scene/GameFacade.h"
#include "data/schema/CustomBtnInfo.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "script/ScriptFunction.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// Changes the button with this uid of an object, which may be a new one.
template <class Change>
void ChangeButton(const ScriptArgs& args, const std::string& uid, bool isMade, Change change) {
    OSOHost* host =
        args.Text(0).empty() ? nullptr : GameFacade::Find<OSOServices>()->hosts.FindHostByInstanceID(args.Text(0));
    if (!host || uid.empty()) return;
    auto& record = host->OwnProperties().GetOrCreate<ShareBB_CustomBtnList>("Property_CustomBtn");
    auto buttons = record.Value();
    auto found = std::find_if(buttons.begin(), buttons.end(), [&](const auto& button) { return button.uid == uid; });
    if (found == buttons.end()) {
        if (!isMade) return;
        found = buttons.insert(buttons.end(), {.uid = uid});
    }
    change(*found);
    record.SetValue(std::move(buttons));
}

LuaValue UpdateCustomBtnInfo(const ScriptArgs& args) {
    std::map<std::string, ScriptArgs> fields;
    for (const LuaEntry& entry : args.Table(1)) {
        if (const auto* name = std::get_if<std::string>(&entry.key)) fields.emplace(*name, ScriptArgs({entry.value}));
    }
    const auto text = [&](const char* name, std::string& out) {
        const auto field = fields.find(name);
        if (field != fields.end() && !field->second.Text(0).empty()) out = field->second.Text(0);
    };
    const auto number = [&](const char* name, auto& out) {
        const auto field = fields.find(name);
        if (field != fields.end() && field->second.Number(0) != 0)
            out = static_cast<std::decay_t<decltype(out)>>(field->second.Number(0));
    };
    std::string uid;
    text("UID", uid);
    ChangeButton(args, uid, true, [&](Struct_CustomBtn_EachInfo& button) {
        text("CostType", button.costType);
        number("CostNum", button.costNum);
        text("Icon", button.icon);
        number("CD", button.cd);
        text("LuaCallback", button.luaCallback);
        text("Title", button.title);
        number("Vo_RemainFreeTime", button.remainFreeTime);
        number("Vo_LastClickGameTime", button.lastClickGameTime);
    });
    return {};
}

LuaValue MarkCustomBtnAsJustClick(const ScriptArgs& args) {
    ChangeButton(args, args.Text(1), false, [](Struct_CustomBtn_EachInfo& button) {
        button.lastClickGameTime = Mono_GamePlay_GlobalData::Current()->GameTimeSinceLevelLoad();
    });
    return {};
}

const ScriptFunction kButtonFunctions[] = {
    {"UpdateCustomBtnInfo", "OBJECT, BUTTON",
     "Gives a thing a button, or changes it. BUTTON is a table with UID, Title, Icon, LuaCallback (a function of the "
     "thing's scripts), CostType, CostNum, CD (seconds) and Vo_RemainFreeTime; what is left out stays.",
     UpdateCustomBtnInfo},
    {"MarkCustomBtnAsJustClick", "OBJECT, UID", "The button has to wait as if it had just been used.",
     MarkCustomBtnAsJustClick},
};

}  // namespace
}  // namespace fg
