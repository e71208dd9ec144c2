#pragma once
#include <memory>
#include <string>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

class PanelShowHideTween;
struct MapProjectRecord;

/// From the lobby's buttons to a game of the player's own, on a map of their choice. Without one, or when the game
/// can't be opened, the buttons come back. The first time they are told how friends find it.
class LanLobbyHostPanel : public Trackable {
  public:
    /// `panels` are those of the lobby, which leave meanwhile.
    explicit LanLobbyHostPanel(PanelShowHideTween& panels) : panels_(panels) {}

    void OnCreateClicked();

  private:
    void ChooseMap();
    void OnMapChosen(std::shared_ptr<const MapProjectRecord> map, const std::string& savePath);

    PanelShowHideTween& panels_;
};

}  // namespace fg
