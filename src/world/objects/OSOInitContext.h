#pragma once
#include <string>
#include <string_view>

#include "core/Common.h"
#include "data/schema/OSOInitDTO.h"

class Proto_OSO_SaveData_EachObject;

namespace fg {

/// How a scene object came to life.
enum class OSOInitMode {
    EGM_First_Create,        ///< placed in the editor
    EGM_LoadFromSave,        ///< with the map that is edited
    GamePlay_First_LoadEGM,  ///< with the map on which a new game begins
    GamePlay_First_Create,   ///< built, sent or summoned in a game
    GamePlay_LoadFromSave,   ///< with the game that goes on
    Client_SyncFromServer,   ///< a guest's copy
    GamePlay_OSO_LevelUp     ///< in place of its lower level
};

/// What the components of a scene object are told when they begin.
struct OSOInitContext {
    OSOInitMode mode = OSOInitMode::GamePlay_First_Create;
    bool isMasterClient = false;                              ///< this peer decides what the object does
    OSOInitDTO dto;                                           ///< for new objects on the server
    const Proto_OSO_SaveData_EachObject* saveData = nullptr;  ///< for stored ones

    /// What the component that saves under this key has stored; null when that is nothing.
    const std::string* SavedData(std::string_view key) const;
};

}  // namespace fg
