#pragma once
#include <memory>

#include "dialogs/files/UserFileDialog.h"
#include "engine/graphics/Image.h"

namespace fg {

struct MapProjectRecord;

/// Makes a picture of the player's own the map's: one of their files, of which they choose a square.
class ProjectPicturePicker final : public UserFileDialog {
  public:
    static void Start(std::shared_ptr<MapProjectRecord> map, Callback<> onSaved);

  private:
    ProjectPicturePicker(std::shared_ptr<MapProjectRecord> map, Callback<> onSaved);
    void Choose(const std::filesystem::path& file) override;
    /// The middle of what is seen stays where it is.
    void Zoom(float factor);
    void Save();

    std::shared_ptr<MapProjectRecord> map_;
    Callback<> onSaved_;
    Image picture_;
};

}  // namespace fg
