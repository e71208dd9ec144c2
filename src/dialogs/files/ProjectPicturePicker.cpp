/*
 * Lets the player pick an image file, zoom and shift it behind a frame, and save the framed part
 * as a map's preview. Choose loads the image into picture_ and resets the view, Zoom sizes the
 * content around the middle of the frame, and Save works back from the view to pixels of picture_.
 * The picture is therefore cropped from the loaded image, not from what the screen shows.
 */
#include "dialogs/files/ProjectPicturePicker.h"

#include "engine/graphics/Texture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/widget/ScrollView.h"
#include "engine/ui/widget/Slider.h"
#include "services/FileTroubles.h"
#include "services/maps/MapProjectRecord.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"

namespace fg {
namespace {

constexpr int kSide = 350;           // pixels of the finished picture
constexpr float kClosest = 4;        // as many times as large as the picture that just fills the frame
constexpr int kLargestShown = 2048;  // pixels; more only costs memory
constexpr Color kSaved{0, 1, 0, 1};

/// As large as it is needed.
Image Fitting(Image picture) {
    const int larger = std::max(picture.size.x, picture.size.y);
    if (larger <= kLargestShown) return picture;
    // Keeps the proportions: 4096 × 3000 becomes 2048 × 1500. Very thin pictures keep at least one
    // pixel a side.
    return picture.Scale(glm::max(picture.size * kLargestShown / larger, IVec2(1)));
}

}  // namespace

ProjectPicturePicker::ProjectPicturePicker(std::shared_ptr<MapProjectRecord> map, Callback<> onSaved)
    : UserFileDialog("files/PicturePicker", {".png", ".jpg", ".jpeg"}, "icon/image"),
      map_(std::move(map)),
      onSaved_(std::move(onSaved)) {
    OnClick("Core/Crop/Btn_Ok", &ProjectPicturePicker::Save);
    auto& zoom = Child<Slider>("Core/Crop/Zoom");
    zoom.SetRange(1, kClosest);
    zoom.onChanged.Add(this, &ProjectPicturePicker::Zoom);
    Enter(UserFiles::PictureFolder());
}

void ProjectPicturePicker::Start(std::shared_ptr<MapProjectRecord> map, Callback<> onSaved) {
    FGDialogManager::Get().OpenWindow(
        std::unique_ptr<FGDialog>(new ProjectPicturePicker(std::move(map), std::move(onSaved))));
}

void ProjectPicturePicker::Choose(const std::filesystem::path& file) {
    // An empty path means that no file is chosen. It leads to an empty picture and the hint
    // instead of an error.
    const std::string bytes = file.empty() ? "" : UserFiles::Read(file).value_or("");
    std::optional<Image> picture =
        bytes.empty() ? std::nullopt : Image::Decode(bytes, file.string(), Image::kLargestPhoto);
    // Returns before anything is changed, so an unreadable file leaves the earlier choice and its
    // picture in place.
    if (!file.empty() && !picture) return FloatingToast::ShowProblem("Maps/PictureUnreadable");
    Mark(file);
    picture_ = picture ? Fitting(std::move(*picture)) : Image();
    ChildNode("Core/Crop").SetActive(picture.has_value());
    ChildNode("Core/HintTF").SetActive(!picture);
    if (!picture) return;
    // The texture gets a copy, because Save still crops from picture_.
    Child<Picture>("Core/Crop/Frame/Viewport/Content").SetTexture(std::make_shared<Texture>(picture_));
    Child<Slider>("Core/Crop/Zoom").SetValue(1);
    // Called outright, so the new picture is sized even if the slider stood at 1 already. The view
    // is centred afterwards, as its position depends on that size.
    Zoom(1);
    Child<ScrollView>("Core/Crop/Frame").SetPosition(Vec2(0.5f));
}

void ProjectPicturePicker::Zoom(float factor) {
    auto& view = Child<ScrollView>("Core/Crop/Frame");
    UiRect& content = *view.Content();
    const Vec2 frame = view.GetRect().Size();
    // The point of the content under the middle of the frame, as a fraction of its size. It must
    // be measured before the size changes, so that zooming keeps this point in place.
    const Vec2 middle = (frame / 2.0f - content.Corner()) / content.Size();
    const float smaller = static_cast<float>(std::min(picture_.size.x, picture_.size.y));
    // At factor 1 the shorter side just fills the frame: 800 × 400 in a frame of 350 becomes 700 ×
    // 350, and at factor 2 it becomes 1400 × 700.
    content.SetSize(Vec2(picture_.size) * (frame.x / smaller * factor));
    // How far the content can be shifted. The shorter side has no room at factor 1, and the tiny
    // minimum avoids a division by zero.
    const Vec2 spare = glm::max(content.Size() - frame, Vec2(0.001f));
    view.SetPosition(glm::clamp((middle * content.Size() - frame / 2.0f) / spare, 0.0f, 1.0f));
}

void ProjectPicturePicker::Save() {
    auto& view = Child<ScrollView>("Core/Crop/Frame");
    const Vec2 size = view.Content()->Size(), frame = view.GetRect().Size();
    // Picture pixels for each unit on screen. With 800 pixels shown 700 wide, a frame of 350
    // covers 400 pixels; at the middle position the crop starts at x = 200.
    const float pixels = static_cast<float>(picture_.size.x) / size.x;
    const IVec2 corner(glm::round(view.Position() * (size - frame) * pixels));
    const Image square = picture_.Crop(corner, IVec2(glm::round(frame * pixels))).Scale(IVec2(kSide));
    // On failure the dialog stays open with the crop as it was, and onSaved_ isn't called.
    if (!map_->SetPreview(square)) return FileTroubles::TellNotSaved();
    FloatingToast::ShowLocalizedColored("Manual/Toast_SaveSucceed", kSaved);
    onSaved_();
    Close();
}

}  // namespace fg
