#pragma once
#include <string>

#include "core/events/FGNotifyCenter.h"
#include "engine/base/Math.h"

namespace fg {

class OSOHost;
struct ResourceAmounts;
struct Struct_DeadNotifyInfo;

/// What the game's parts tell each other, with what is told along. A new one is one line here:
///
///     FarrowgateFacade::NOTIFY().AddListener(Notices::kSelected, this, &Bar::Show);  // void Show(OSOHost* host)
///     FarrowgateFacade::NOTIFY().Broadcast(Notices::kSelected, &Host());
namespace Notices {
// Not aligned, so that a new line leaves its neighbours as they are
// clang-format off

// The program
inline constexpr Notice<> kScreenTurned{"FG:GUI_OnOrientationChange"};  ///< upright or lying, has changed
inline constexpr Notice<> kSettingChanged{"1"};  ///< sound, picture or language
inline constexpr Notice<> kRenderSettingSaved{"OutGame_1"};  ///< SettingsStore's OutGame part
inline constexpr Notice<> kAccountChanged{"BB_3"};  ///< the player's name or id
inline constexpr Notice<> kSave{"Save_1"};  ///< everybody writes their file now, see SaveCoordinator

// The scene
inline constexpr Notice<> kUiModeChanged{"BB_1"};  ///< some of FGNotifyFlags; at the frame's end
inline constexpr Notice<> kBrushChanged{"EGM_1"};  ///< the editor's tool, see FGEnumKeyHolder
inline constexpr Notice<> kRoomChanged{"LanRoom_1"};  ///< who is in the room, or what they chose
inline constexpr Notice<std::string> kFactionColorChanged{"BB_2"};  ///< the faction with this id has another colour

// The ground
inline constexpr Notice<> kTilesTaken{"FloorLayer_1"};  ///< objects came to stand on tiles, or left them
inline constexpr Notice<> kBarrenGroundMoved{"FloorLayer_2"};  ///< where nobody may build has to be found anew
inline constexpr Notice<> kMarkBarrenGround{"OSO_2"};  ///< who forbids building sets TileInfo::inNoBuildZone now

// Things on the map
inline constexpr Notice<OSOHost*> kSelected{"GUI_1"};  ///< the player has tapped it
inline constexpr Notice<> kHomebasesChanged{"OSO_3"};  ///< one came or went; at the frame's end
inline constexpr Notice<Struct_DeadNotifyInfo> kDied{"OSO_4"};  ///< on every peer
inline constexpr Notice<ResourceAmounts, engine::Vec3> kKillPaid{"OSO_7"};  ///< to the player's faction; and where
inline constexpr Notice<OSOHost*> kPlaced{"OSO_8"};  ///< on the host: a player's new building is begun
inline constexpr Notice<OSOHost*> kBuilt{"OSO_6"};  ///< a building has been finished

// The game
inline constexpr Notice<uint8_t> kEffectsCalculated{"Cal_1"};  ///< of the buildings of this Side
inline constexpr Notice<> kEconomyCounted{"Cal_3"};  ///< what all buildings bring and cost was worked out anew
inline constexpr Notice<ResourceAmounts, std::string> kStoreChanged{"Cal_4"};  ///< what the faction with this id has
inline constexpr Notice<> kOwnStoreChanged{"Cal_2"};  ///< that of the player's faction
inline constexpr Notice<> kRepairCounted{"GamePlay_3"};  ///< how many buildings of the player's side need repair
inline constexpr Notice<> kRuinsCounted{"GamePlay_6"};  ///< how many walls the player's side could have again
inline constexpr Notice<> kNewDay{"GamePlay_1"};  ///< on the host
inline constexpr Notice<> kAnAChanged{"GamePlay_7"};  ///< attack and defence levels
inline constexpr Notice<> kEndlessGameBegins{"GamePlay_8"};
inline constexpr Notice<std::string, bool> kGameDecided{"WinLose_1"};  ///< on the host: this faction has won, or lost
// clang-format on

// The keys under which the ShareBB_Value* is told when any object's property of this name was set, or is gone
inline std::string PropertySet(const std::string& property) {
    return "ShareBB_1_" + property;
}
inline std::string PropertyRemoved(const std::string& property) {
    return "ShareBB_2_" + property;
}

}  // namespace Notices
}  // namespace fg
