#include "play/session/Mono_GamePlay_Attendance.h"

#include "engine/objects/ComponentType.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Texts.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "services/AccountStore.h"
#include "ui/popups/FloatingToast.h"

namespace fg {

void Mono_GamePlay_Attendance::Show(const std::string& playerUid, bool isHere) {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    const PlayerVo* player = game ? game->syncDic_PlayerInfo().Find(playerUid) : nullptr;
    if (!player || playerUid == AccountStore::Get().PlayerId()) return;
    const std::string& text = Texts::Get().Find(isHere ? "Hud/FriendIsBack" : "Hud/FriendHasLeft");
    FloatingToast::Show(Texts::Fill(text, "#Name#", player->nickName), *Theme::Get().FindColor("text"));
}
REGISTER_COMPONENT(Mono_GamePlay_Attendance);

}  // namespace fg
