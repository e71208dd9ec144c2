/*
 * Fills the file browser with maps: rows with a small picture and key facts, and a panel with the
 * details of the chosen one. Rows and panel take their pictures from one cache, pictures_, which
 * is emptied whenever the maps are listed anew. Derived windows can change which maps are listed
 * and where a picture comes from by overriding ListMaps and FindPicture.
 */
#include "dialogs/files/ProjectBrowserDialog.h"

#include "core/FGToolUtil.h"
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "dialogs/files/MapPicture.h"
#include "dialogs/files/ProjectOperateDialog.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/backend/MapRatings.h"
#include "services/maps/published/LocalModStore.h"

namespace fg {
namespace {

std::string DateOf(const MapProjectRecord& project) {
    // A date of exactly zero since the epoch counts as unknown and is shown as nothing.
    const bool isKnown = project.date.time_since_epoch().count() != 0;
    return isKnown ? FGToolUtil::FormatTime(project.date, "Maps/Date") : "";
}

std::string AboutOf(const MapProjectRecord& project) {
    const std::string about = project.DisplayDesc();
    if (project.area == StorageArea::WorkSpace) return about;
    const LocalModRecord* mod = GameFacade::Find<LocalModStore>()->Find(project.desc.guid());
    // The note goes above the description. A map without a record in the store isn't treated as
    // gone and falls through to the line below.
    if (mod && mod->IsGone()) return Texts::Get().Find("Market/Gone") + "\n\n" + about;
    return FGCommonUtil::NameOrDefault(about);
}

}  // namespace

void ProjectBrowserDialog::Operate() {
    ProjectOperateDialog::Show(Project(), {this, &ProjectBrowserDialog::Refresh});
}

std::vector<ProjectBrowserDialog::FilePtr> ProjectBrowserDialog::ListFiles() {
    // Makes pictures that were changed or deleted since the last listing be looked up again.
    pictures_.clear();
    const std::vector<ProjectPtr> maps = ListMaps();
    return {maps.begin(), maps.end()};
}

void ProjectBrowserDialog::RefreshShown() {
    // Redraws the rows and the large picture only; the texts of the panel and the list of files
    // stay as they are.
    RefreshRows();
    if (const ProjectPtr project = Project()) ShowPicture(*project);
}

void ProjectBrowserDialog::RefreshInfo() {
    FileBrowserWindow::RefreshInfo();
    if (const ProjectPtr project = Project()) ShowInfo(*project);
}

void ProjectBrowserDialog::ShowInfo(const MapProjectRecord& project) {
    ShowPicture(project);
    Node& data = ChildNode("Core/Group_3/Wrap/Data");
    Widget<Text>(data, "Title/TF").SetText(project.DisplayName());
    Widget<Text>(data, "Desc/Viewport/Content/TF").SetText(AboutOf(project));
    Widget<Text>(data, "InfoBar_0/TypeTF").SetText(project.DisplayKind());
    Widget<Text>(data, "InfoBar_0/NameTF").SetText(GameFacade::Find<LocalModStore>()->AuthorOf(project));
    Widget<Text>(data, "InfoBar_1/SizeTF").SetText(project.DisplaySize());
    Widget<Text>(data, "InfoBar_1/DateTF").SetText(DateOf(project));
    Widget<Text>(data, "InfoBar_1/LikesTF").SetText(MapRatings::Text(project.desc.guid()));
}

void ProjectBrowserDialog::ShowPicture(const MapProjectRecord& project) {
    Node& preview = ChildNode("Core/Group_3/Wrap/Data/Preview");
    // The reference points into pictures_. Entries of a std::map stay in place when others are
    // added, so it holds until the map is cleared.
    const SpritePtr& picture = PictureOf(project);
    NodeAt(preview, "Map").SetActive(picture != nullptr);
    NodeAt(preview, "Empty").SetActive(!picture);
    Widget<Picture>(preview, "Map").SetSprite(picture);
}

const SpritePtr& ProjectBrowserDialog::PictureOf(const MapProjectRecord& project) {
    // Creates a null entry on first sight. Null is asked for again at each call, so a picture that
    // arrives later is found, while one already found is reused. Maps with the same id share an
    // entry.
    SpritePtr& picture = pictures_[project.desc.guid()];
    if (!picture) picture = FindPicture(project);
    return picture;
}

SpritePtr ProjectBrowserDialog::FindPicture(const MapProjectRecord& project) {
    return ReadMapPicture(project);
}

void ProjectBrowserDialog::FillRow(const FileEntry& file, Node& row) {
    // The cast relies on ListFiles, which returns nothing but map records.
    const auto& project = static_cast<const MapProjectRecord&>(file);
    Widget<Text>(row, "Wrap/MoreTF")
        .SetText(fmt::format("{}   {}   {}", project.DisplaySize(), project.DisplayKind(), DateOf(project)));
    const SpritePtr& picture = PictureOf(project);
    NodeAt(row, "Wrap/Picture").SetActive(picture != nullptr);
    Widget<Picture>(row, "Wrap/Picture").SetSprite(picture);
}

}  // namespace fg
