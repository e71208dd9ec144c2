#pragma once
#include "data/meta/objects/OSOPropertyReader.h"

class Proto_ShareBB_SaveData;

namespace fg {

/// Keeps the host's properties with the map or game that is open.
class ShareBBInitFile : public Trackable {
  public:
    explicit ShareBBInitFile(OSOPropertyReader& properties) : properties_(properties) {}

    /// What was saved, then the defaults over it. From now on they are saved with the game.
    void Init();

  private:
    Proto_ShareBB_SaveData ToMessage() const;

    OSOPropertyReader& properties_;
};

}  // namespace fg
