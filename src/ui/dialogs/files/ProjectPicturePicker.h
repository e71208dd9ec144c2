#pragma once
#include <memory>

#include "engine/files/UserFiles.h"
#include "engine/graphics/Image.h"
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

struct MapProjectRecord;

/// Makes a picture of the player's own the map's: one of their files, of which they choose a square.
class ProjectPicturePicker final : public FGDialog {
  public:
    static void Start(std::shared_ptr<MapProjectRecord> map, Callback<> onSaved);

  private:
    ProjectPicturePicker(std::shared_ptr<MapProjectRecord> map, Callback<> onSaved);
    void Enter(const std::filesystem::path& folder);
    void Fill(int index, Node& row);
    void Choose(const std::filesystem::path& file);
    /// The middle of what is seen stays where it is.
    void Zoom(float factor);
    void Save();

    std::shared_ptr<MapProjectRecord> map_;
    Callback<> onSaved_;
    std::vector<UserFiles::Entry> entries_;  // the first leads up
    std::filesystem::path chosen_;
    Image picture_;
};

}  // namespace fg
