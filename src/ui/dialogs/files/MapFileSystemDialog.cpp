#include "ui/dialogs/files/MapFileSystemDialog.h"

#include "services/LocalFileManager.h"
#include "ui/framework/widget/FGToggleButton.h"

namespace fg {
namespace {
constexpr const char *kOwnTab = "Core/Group_0/Wrap/Btn_Workspace", *kInstalledTab = "Core/Group_0/Wrap/Btn_Market";
constexpr const char* kButtons = "Core/Group_3/Wrap/Data/GroupBtn/";
}  // namespace

MapFileSystemDialog::MapFileSystemDialog(Result onChosen)
    : ProjectBrowserDialog("files/MapFileSystem", StorageArea::Market), onChosen_(std::move(onChosen)) {
    Child<FGToggleButton>(kOwnTab).AddOnClickListener({this, [this] { SetArea(StorageArea::WorkSpace); }});
    Child<FGToggleButton>(kInstalledTab).AddOnClickListener({this, [this] { SetArea(StorageArea::Market); }});
    OnClick(std::string(kButtons) + "Btn_Start", [this] { Choose(""); });
}

void MapFileSystemDialog::RefreshInfo() {
    ProjectBrowserDialog::RefreshInfo();
    Child<FGToggleButton>(kOwnTab).SetIsSelected(Area() == StorageArea::WorkSpace);
    Child<FGToggleButton>(kInstalledTab).SetIsSelected(Area() == StorageArea::Market);
}

void MapFileSystemDialog::Choose(const std::string& savePath) {
    chosen_ = Project();
    savePath_ = savePath;
    Close();
}

}  // namespace fg
