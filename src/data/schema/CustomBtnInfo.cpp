#include "data/schema/CustomBtnInfo.h"

#include "data/schema/MessageIO.h"
#include "proto_main_game_gameplay.pb.h"

namespace fg {

void Struct_CustomBtn_EachInfo::Update(const Struct_CustomBtn_EachInfo& given) {
    for (auto text : {&Struct_CustomBtn_EachInfo::costType, &Struct_CustomBtn_EachInfo::icon,
                      &Struct_CustomBtn_EachInfo::luaCallback, &Struct_CustomBtn_EachInfo::title}) {
        if (!(given.*text).empty()) this->*text = given.*text;
    }
    if (given.costNum > 0) costNum = given.costNum;
    if (given.cd > 0) cd = given.cd;
    if (given.remainFreeTime > 0) remainFreeTime = given.remainFreeTime;
    lastClickGameTime = std::max(lastClickGameTime, given.lastClickGameTime);
}

ResourceAmounts Struct_CustomBtn_EachInfo::Price() const {
    ResourceAmounts price;
    const auto resource = ResourceAmounts::Named(costType);
    if (resource && costNum > 0 && remainFreeTime < 1) price.*resource = static_cast<float>(costNum);
    return price;
}

Proto_GamePlay_CustomBtn_EachInfo Struct_CustomBtn_EachInfo::ToProto() const {
    Proto_GamePlay_CustomBtn_EachInfo message;
    message.set_uid(uid);
    message.set_title(title);
    message.set_cd(cd);
    message.set_costtype(costType);
    message.set_costnum(costNum);
    message.set_icon(icon);
    message.set_luacallback(luaCallback);
    message.set_vo_remainfreetime(remainFreeTime);
    message.set_vo_lastclickgametime(lastClickGameTime);
    return message;
}

Struct_CustomBtn_EachInfo Struct_CustomBtn_EachInfo::FromProto(const Proto_GamePlay_CustomBtn_EachInfo& message) {
    return {.uid = message.uid(),
            .costType = message.costtype(),
            .costNum = message.costnum(),
            .icon = message.icon(),
            .cd = message.cd(),
            .luaCallback = message.luacallback(),
            .title = message.title(),
            .remainFreeTime = message.vo_remainfreetime(),
            .lastClickGameTime = message.vo_lastclickgametime()};
}

std::string CustomBtnListToBytes(const CustomBtnList& buttons) {
    Proto_GamePlay_CustomBtn_GroupInfo message;
    for (const auto& button : buttons) *message.add_infolist() = button.ToProto();
    return WriteMessage(message);
}

CustomBtnList CustomBtnListFromBytes(std::string_view bytes) {
    Proto_GamePlay_CustomBtn_GroupInfo message;
    if (!ReadMessage(bytes, message, "Error_78145")) return {};
    CustomBtnList buttons;
    for (const auto& button : message.infolist()) {
        if (buttons.size() < kMostCustomButtons) buttons.push_back(Struct_CustomBtn_EachInfo::FromProto(button));
    }
    return buttons;
}

}  // namespace fg
