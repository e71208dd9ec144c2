#pragma once
#include "engine/base/Service.h"
#include "ui/dialog/FGDialogWindow.h"

namespace fg {

/// Opens dialogs. Windows fill the screen and cover each other: when one closes, the one below is shown again. Popups
/// lie above all windows and close each for itself. All of them go with their scene.
class FGDialogManager : public Trackable, public Service<FGDialogManager> {
  public:
    /// A dialog whose template is missing is logged and changes nothing.
    void OpenWindow(std::unique_ptr<FGDialog> dialog, DialogStyle style = {});
    void OpenPopup(std::unique_ptr<FGDialog> dialog, DialogStyle style = {});

    // Until the last one has closed completely
    bool HasOpenDialog() const;
    bool HasOpenWindow() const { return static_cast<bool>(current_); }
    bool HasOpenPopup() const;
    /// Something lies over the whole scene. Sheets at its edge don't: their templates have no "Cover".
    bool IsSceneCovered() const;
    bool IsPlayerReading() const;

    /// Takes the current window out of the way, while the player picks something in the scene, and brings it back.
    void HideCurrentToStack();
    void PopAndShow();

    /// What the back key does: it taps the CloseBtn of the topmost dialog, or the Btn_Back of a window in groups.
    void GoBack();

    /// At the end of the program, before anything is saved.
    void KeepWritten();

    /// For the scene switch: the old scene's dialogs go with it, and those of the new one begin anew.
    void Reset();

  private:
    using Windows = std::vector<Ref<FGDialogWindow>>;

    static int MaxSortOrder(const Windows& windows, int baseOrder);
    void OnWindowClosed(FGDialogWindow& window);
    void OnPopupClosed(FGDialogWindow& window);
    void ShowNextOpen();

    Ref<FGDialogWindow> current_;
    Windows windowStack_;  ///< covered ones, the latest last
    Windows popups_;
};

}  // namespace fg
