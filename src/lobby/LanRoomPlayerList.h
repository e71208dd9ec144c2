#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

class Mono_LanGameRoom_GlobalData;
class Mono_LanGameRoom_Player;

/// Who is in the LAN room, alike on all devices; a manager of its scene. Whatever changes among them is told as
/// Notices::kRoomChanged, once a frame.
class LanRoomPlayerList : public Trackable {
  public:
    /// In the order in which they came; good until the end of the frame.
    std::vector<Mono_LanGameRoom_Player*> Players() const;
    /// Who plays on this device; null until they are in the room.
    Mono_LanGameRoom_Player* LocalPlayer() const;
    bool AllReady() const;
    /// Null until the local player is there.
    Mono_LanGameRoom_GlobalData* Room() const { return room_.Get(); }

    // For the room and its players
    void SetRoom(Mono_LanGameRoom_GlobalData& room);
    void Add(Mono_LanGameRoom_Player& player);
    void Remove(Mono_LanGameRoom_Player& player);
    static void NotifyChanged();

  private:
    std::vector<Ref<Mono_LanGameRoom_Player>> players_;
    Ref<Mono_LanGameRoom_GlobalData> room_;
};

}  // namespace fg
