#pragma once
#include <memory>
#include <string>

#include "ui/dialog/FGDialog.h"

namespace fg {

struct MapProjectRecord;

/// Before a level: what it is like, with which towers and hero the player goes there, and whether into a new game or
/// one that was saved.
class LevelStartDialog final : public FGDialog {
  public:
    /// False, and logged, when the map isn't on this device.
    static bool Open(const std::string& mapID);

    void OnOpen() override;
    void OnClose() override;

  private:
    explicit LevelStartDialog(std::shared_ptr<const MapProjectRecord> map);
    void Begin();
    void ChooseSave();

    std::shared_ptr<const MapProjectRecord> map_;
};

}  // namespace fg
