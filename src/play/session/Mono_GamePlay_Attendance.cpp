#include "play/session/Mono_GamePlay_Attendance.h"

#include "engine/objects/ComponentType.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "ui/popups/FloatingToast.h"
#include "world/influence/GamePlayers.h"

namespace fg {

void Mono_GamePlay_Attendance::Show(const std::string& playerUid, News news) {
    const auto* players = GamePlayers::Current();
    const PlayerVo* player = players ? players->all.Find(playerUid) : nullptr;
    if (!player || playerUid == AccountStore::Get().PlayerId()) return;
    const char* const key = news == News::Left   ? "Hud/FriendHasLeft"
                            : news == News::Back ? "Hud/FriendIsBack"
                                                 : "Hud/FriendIsLoading";
    const std::string& text = Texts::Get().Find(key);
    FloatingToast::Show(Texts::Fill(text, "#Name#", player->nickName), *Theme::Get().FindColor("text"));
}
REGISTER_COMPONENT(Mono_GamePlay_Attendance);

}  // namespace fg
