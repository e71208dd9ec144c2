#include "ui/dialogs/files/ProjectBrowserDialog.h"

#include "core/FGCommonUtil.h"
#include "core/FGToolUtil.h"
#include "core/scene/GameFacade.h"
#include "editor/files/MapPhotograph.h"
#include "engine/ui/Picture.h"
#include "engine/ui/layout/ItemGrid.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/backend/MapRatings.h"
#include "services/maps/FileStores.h"
#include "services/maps/LocalModStore.h"
#include "ui/dialogs/files/FolderOperateDialog.h"
#include "ui/dialogs/files/MapPicture.h"
#include "ui/dialogs/files/Mono_FileSystem_Display_Cell_Normal.h"
#include "ui/dialogs/files/ProjectOperateDialog.h"
#include "ui/framework/dialog/DropInTransitions.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "ui/framework/popups/TextInputDialog.h"

namespace fg {
namespace {

constexpr const char *kFolders = "Core/Group_1/Wrap/", *kMaps = "Core/Group_2/Wrap/", *kInfo = "Core/Group_3/Wrap/";

constexpr float kUntilPhotographs = 0.9f, kBetweenPhotographs = 0.1f;        // seconds; the window comes first
constexpr float kFoldersBreadth = 410, kMapsPlace = -110, kInfoPlace = 590;  // as in the template

std::string DateOf(const MapProjectRecord& project) {
    const bool isKnown = project.date.time_since_epoch().count() != 0;
    return isKnown ? FGToolUtil::FormatTime(project.date, "Maps/Date") : "";
}

std::string AboutOf(const MapProjectRecord& project) {
    const std::string about = project.DisplayDesc();
    if (project.area == StorageArea::WorkSpace) return about;
    const LocalModRecord* mod = GameFacade::Find<LocalModStore>()->Find(project.desc.guid());
    if (mod && mod->IsGone()) return Texts::Get().Find("Market/Gone") + "\n\n" + about;
    return FGCommonUtil::NameOrDefault(about);
}

}  // namespace

ProjectBrowserDialog::ProjectBrowserDialog(const std::string& templateName, StorageArea area)
    : FGDialog(templateName),
      folderList_(Child<ItemGrid>(std::string(kFolders) + "List")),
      projectList_(Child<ItemGrid>(std::string(kMaps) + "List")),
      area_(area) {
    FileStores::Open();
    folderList_.SetProvider({this, &ProjectBrowserDialog::FillFolder});
    projectList_.SetProvider({this, &ProjectBrowserDialog::FillProject});
    OnClick("Core/Group_0/Wrap/Btn_Back", &ProjectBrowserDialog::Close);
    StartRoutine(this, TakePhotographs());
    OnClick(std::string(kFolders) + "Btn_New", &ProjectBrowserDialog::AskForFolder);
    OnClick(std::string(kFolders) + "Btn_Operate", [this] {
        FolderOperateDialog::Show(folder_, {this, &ProjectBrowserDialog::Refresh});
    });
    OnClick(std::string(kInfo) + "Data/GroupBtn/Btn_Setting", [this] { Operate(); });
}

void ProjectBrowserDialog::Operate() {
    ProjectOperateDialog::Show(project_, {this, &ProjectBrowserDialog::Refresh});
}

void ProjectBrowserDialog::OpenAsWindow(std::unique_ptr<FGDialog> dialog) {
    FGDialogManager::Get().OpenWindow(std::move(dialog),
                                      {.transition = std::make_unique<DropInGroupsTransition>(), .coverAlpha = 0.95f});
}

void ProjectBrowserDialog::Refresh() {
    folders_ = GameFacade::Find<VirtualDirectoryStore>()->GetFolders(area_);
    folders_.insert(folders_.begin(), nullptr);
    if (!std::ranges::count(folders_, folder_)) folder_ = nullptr;
    projects_ = ListMaps();
    const auto same = std::ranges::find_if(projects_, [this](const ProjectPtr& project) {
        return project_ && project->desc.guid() == project_->desc.guid();
    });
    project_ = same == projects_.end() ? nullptr : *same;
    pictures_.clear();
    folderList_.SetCount(static_cast<int>(folders_.size()));
    projectList_.SetCount(static_cast<int>(projects_.size()));
    ShowFolders(folders_.size() > 1);
    ChildNode(std::string(kMaps) + "EmptyTF").SetActive(projects_.empty());
    RefreshInfo();
}

void ProjectBrowserDialog::RefreshShown() {
    projectList_.RefreshShown();
    if (project_) ShowPicture(*project_);
}

void ProjectBrowserDialog::ShowFolders(bool areThere) {
    ChildNode("Core/Group_1").SetActive(areThere);
    const float aside = areThere ? 0 : kFoldersBreadth / 2;
    Child<UiRect>("Core/Group_2").SetAnchoredX(kMapsPlace - aside);
    Child<UiRect>("Core/Group_3").SetAnchoredX(kInfoPlace - aside);
}

void ProjectBrowserDialog::RefreshInfo() {
    ChildNode(std::string(kFolders) + "Btn_Operate").SetActive(folder_ != nullptr);
    ChildNode(std::string(kInfo) + "Data").SetActive(project_ != nullptr);
    ChildNode(std::string(kInfo) + "HintTF").SetActive(!project_ && !projects_.empty());
    ChildNode(std::string(kInfo) + "GuideTF").SetActive(projects_.empty());
    if (project_) ShowInfo(*project_);
}

void ProjectBrowserDialog::ShowInfo(const MapProjectRecord& project) {
    ShowPicture(project);
    Node& data = ChildNode(std::string(kInfo) + "Data");
    Widget<Text>(data, "Title/TF").SetText(project.DisplayName());
    Widget<Text>(data, "Desc/Viewport/Content/TF").SetText(AboutOf(project));
    Widget<Text>(data, "InfoBar_0/TypeTF").SetText(project.DisplayKind());
    Widget<Text>(data, "InfoBar_0/NameTF").SetText(GameFacade::Find<LocalModStore>()->AuthorOf(project));
    Widget<Text>(data, "InfoBar_1/SizeTF").SetText(project.DisplaySize());
    Widget<Text>(data, "InfoBar_1/DateTF").SetText(DateOf(project));
    Widget<Text>(data, "InfoBar_1/LikesTF").SetText(MapRatings::Text(project.desc.guid()));
}

void ProjectBrowserDialog::ShowPicture(const MapProjectRecord& project) {
    Node& preview = ChildNode(std::string(kInfo) + "Data/Preview");
    const SpritePtr& picture = PictureOf(project);
    NodeAt(preview, "Map").SetActive(picture != nullptr);
    NodeAt(preview, "Empty").SetActive(!picture);
    Widget<Picture>(preview, "Map").SetSprite(picture);
}

const SpritePtr& ProjectBrowserDialog::PictureOf(const MapProjectRecord& project) {
    SpritePtr& picture = pictures_[project.desc.guid()];
    if (!picture) picture = FindPicture(project);
    return picture;
}

SpritePtr ProjectBrowserDialog::FindPicture(const MapProjectRecord& project) {
    if (!project.HasPicture()) unseen_.push_back(project);
    return ReadMapPicture(project);
}

Routine<> ProjectBrowserDialog::TakePhotographs() {
    for (co_await RealSeconds(kUntilPhotographs); true; co_await RealSeconds(kBetweenPhotographs)) {
        if (unseen_.empty()) continue;
        const MapProjectRecord project = unseen_.front();
        unseen_.erase(unseen_.begin());
        if (!MapPhotograph::Ensure(project)) continue;
        pictures_.erase(project.desc.guid());
        RefreshShown();
    }
}

void ProjectBrowserDialog::FillFolder(int index, Node& row) {
    const FolderPtr folder = folders_[static_cast<size_t>(index)];
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(folder ? folder->name : Texts::Get().Find("Maps/All"),
                                                                 folder == folder_,
                                                                 {this, [this, folder] { SelectFolder(folder); }});
}

void ProjectBrowserDialog::FillProject(int index, Node& row) {
    const ProjectPtr project = projects_[static_cast<size_t>(index)];
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(project->DisplayName(), project == project_,
                                                                 {this, [this, project] { SelectProject(project); }});
    Widget<Text>(row, "Wrap/MoreTF")
        .SetText(fmt::format("{}   {}   {}", project->DisplaySize(), project->DisplayKind(), DateOf(*project)));
    const SpritePtr& picture = PictureOf(*project);
    NodeAt(row, "Wrap/Picture").SetActive(picture != nullptr);
    Widget<Picture>(row, "Wrap/Picture").SetSprite(picture);
}

void ProjectBrowserDialog::SetArea(StorageArea area) {
    area_ = area;
    SelectFolder(nullptr);
}

void ProjectBrowserDialog::SelectFolder(const FolderPtr& folder) {
    folder_ = folder;
    project_ = nullptr;
    projectList_.SetCount(0, true);  // to the top
    Refresh();
}

void ProjectBrowserDialog::SelectProject(const ProjectPtr& project) {
    project_ = project;
    projectList_.RefreshShown();
    RefreshInfo();
}

void ProjectBrowserDialog::AskForFolder() {
    const auto create = [this](const std::string& name) {
        GameFacade::Find<VirtualDirectoryStore>()->CreateFolder(name, area_);
        Refresh();
    };
    const std::string proposal = fmt::format("{} {}", Texts::Get().Find("Maps/Folder"), folders_.size());
    TextInputDialogV2::Show("Maps/NewFolder", {this, create}, proposal);
}

}  // namespace fg
