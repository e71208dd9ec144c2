#pragma once
#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/tween/Tween.h"
#include "engine/ui/layout/UiRect.h"

namespace fg {

// How whole screens come and go. Each is made over the root of its screen, which it knows by the paths of its parts,
// plays the entrance at once, and lives as long as the screen.

/// The two columns "Left/Wrap" and "Right/Wrap" of the screen before a game.
class PairedSlideTween : public Trackable {
  public:
    explicit PairedSlideTween(Node& root);
    void PlayShow();
    void PlayHide(Callback<> onDone);

  private:
    UiRect& left_;
    UiRect& right_;
};

/// The main menu's buttons "Group_Right/Wrap" and its bar "Group_Bottom/Safe/Wrap"; what stands still there and the
/// logo vanish with them.
class MainMenuPanelTween : public Trackable {
  public:
    explicit MainMenuPanelTween(Node& root);
    void PlayShow();
    /// Does nothing when they have left already, or are about to: two quick taps are one.
    void PlayHide(Callback<> onDone);

  private:
    void PlaceForShow();

    UiRect& rightGroup_;
    UiRect& bottomBar_;
    Node& bottomStatic_;
    Node& logo_;
    Vec2 bottomShownPosition_;
    bool isLeaving_ = false;
};

/// The buttons "Group_Btn" and the bar "Safe/Group_Top" of the lobby.
class PanelShowHideTween : public Trackable {
  public:
    explicit PanelShowHideTween(Node& root);
    void PlayShow();
    /// Does nothing when they have left already, or are about to: two quick taps are one.
    void PlayHide(Callback<> onDone);

  private:
    void PlaceForShow();

    UiRect& buttonGroup_;
    UiRect& topGroup_;
};

}  // namespace fg
