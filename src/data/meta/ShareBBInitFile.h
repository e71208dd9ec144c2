#pragma once
#include <string>

#include "data/meta/OSOPropertyReader.h"

namespace fg {

/// Keeps the host's properties in a file of the map. They are written whenever the game is saved ("Save_1").
class ShareBBInitFile : public Trackable {
  public:
    /// `path` is for Storage: ".../Init/ShareBB.init".
    ShareBBInitFile(OSOPropertyReader& properties, std::string path)
        : properties_(properties), path_(std::move(path)) {}

    /// Loads, and saves from now on with the game.
    void Init();
    /// What the file holds, then the defaults over it. A file that can't be read whole is kept aside.
    void Load();
    void Save();
    /// Whether the last Save reached the disk.
    bool IsSaved() const { return isSaved_; }

  private:
    OSOPropertyReader& properties_;
    std::string path_;
    bool isSaved_ = false;
};

}  // namespace fg
