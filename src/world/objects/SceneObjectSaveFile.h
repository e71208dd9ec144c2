#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"

class Proto_OSO_SaveData;

namespace fg {

class OSOServices;

/// The scene objects of a map or game in its saves, all but the heroes, who come with their players.
class SceneObjectSaveFile : public Trackable {
  public:
    static constexpr const char* kFile = "OSO.init";
    static constexpr int kMostInAFrame = 100;

    explicit SceneObjectSaveFile(OSOServices& services) : services_(services) {}

    /// Creates what was saved, and keeps what there is in every save from now on. On the server.
    Routine<> Load();

  private:
    Proto_OSO_SaveData ToMessage() const;

    OSOServices& services_;
};

}  // namespace fg
