#pragma once
#include "dialogs/files/ProjectBrowserDialog.h"
#include "engine/frame/Routine.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// All maps that the player's account has published, from whichever device. Their author brings out new versions, takes
/// them back, deletes them, and plays them as others do.
class ModUploadDialog final : public ProjectBrowserDialog {
  public:
    /// Asks the backend first. What goes wrong is shown to the player. `onClosed` is also called when it can't open.
    static Routine<> Open(Callback<> onClosed = {});

    void OnClose() override { onClosed_(); }

  private:
    using Map = std::shared_ptr<const MapProjectRecord>;

    friend class FileBrowserWindow;
    explicit ModUploadDialog(Callback<> onClosed);
    std::vector<ProjectPtr> ListMaps() override;
    SpritePtr FindPicture(const MapProjectRecord& mod) override;
    void RefreshInfo() override;
    void FillRow(const FileEntry& file, Node& row) override;
    void Operate() override;

    /// Null when none is chosen.
    const Proto_EGM_ModDesc* Mod() const;
    void AskForMap();
    void Copy() const;
    void Challenge();

    Routine<> ShowPictures();
    Routine<> Create();
    Routine<> Publish(Map map, std::string modId);
    Routine<> TakeOff(std::string modId);
    Routine<> Delete(std::string modId);

    Callback<> onClosed_;
};

}  // namespace fg
