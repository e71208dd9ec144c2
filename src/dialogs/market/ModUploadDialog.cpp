/*
 * Lists the map entries of the player's account and lets him create, publish, take off, delete and
 * try them. The entries live in UserModCache; RecordOf turns each into a project record that the
 * inherited browser can list, and Mod finds the way back from the chosen record by its guid. The
 * buttons mostly ask first and then start a routine, which waits for the backend and draws again
 * what has changed. Open refreshes the cache before the dialog is built, because the lists are
 * made from it.
 */
#include "dialogs/market/ModUploadDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/files/FileChooserDialog.h"
#include "dialogs/files/FolderChoiceDialog.h"
#include "engine/graphics/Window.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "lobby/SceneLauncher.h"
#include "services/backend/RemoteImageCache.h"
#include "services/backend/RemoteTableCache.h"
#include "services/backend/UserModCache.h"
#include "services/maps/published/LocalModRecord.h"
#include "services/maps/published/ModPackage.h"
#include "services/maps/published/ModUploadAgent.h"
#include "services/maps/published/PublishedCopy.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/MessageDialog.h"

namespace fg {
namespace {

// Has to stay above kMessage, which is built from it when the program starts.
const std::string kData = "Core/Group_3/Wrap/Data/";
const std::string kMessage = kData + "Desc/Viewport/Content/MsgTF";  // of whoever reviews it

struct StateLabel {
    const char *textKey, *color;
};

// A text key and the name of a theme colour. Any state without a case of its own gets the last
// pair.
StateLabel LabelOf(const Proto_EGM_ModDesc& mod) {
    switch (mod.state()) {
        case kUnderReview:
            return {"Market/State_Review", "accent"};
        case kPublished:
            return {"Market/State_Published", "good"};
        case kTakenOff:
            return {"Market/State_TakenOff", "bad"};
        default:
            return {"Market/State_Own", "muted"};
    }
}

/// So that it can stand in lists of maps.
std::shared_ptr<MapProjectRecord> RecordOf(const Proto_EGM_ModDesc& mod) {
    auto record = std::make_shared<MapProjectRecord>();
    record->area = StorageArea::Mod;
    // The record is named by its id, which stays the same; the title that players see goes into
    // `desc` below.
    record->name = mod.mod_id();
    record->date = UpdateTime(mod);
    record->desc.set_type(FileEntry::kMapProject);
    // Version 0 has not been published yet, so it gets a general name in place of its title.
    record->desc.set_name(mod.version() == 0 ? Texts::Get().Find("新工程") : mod.mod_tile());
    record->desc.set_desc(mod.mod_desc());
    record->desc.set_project_type(mod.mod_maptype());
    record->desc.set_project_mapsize_x(mod.mod_mapsize_x());
    record->desc.set_project_mapsize_y(mod.mod_mapsize_y());
    // FindPicture, FillRow and Mod look up the cache entry by this guid, so it must be the mod's
    // id.
    record->desc.set_guid(mod.mod_id());
    return record;
}

std::string HowManyThereAre() {
    const std::string text = Texts::Fill(Texts::Get().Find("Manual/Mod/CreateSucceed"), "#num#",
                                         std::to_string(UserModCache::Get().All().size()));
    return Texts::Fill(text, "#max#", std::to_string(UserModCache::kMostMods));
}

}  // namespace

Routine<> ModUploadDialog::Open(Callback<> onClosed) {
    // The coroutine goes on only when the answer is there; when it failed, the caller still hears
    // of the end through `onClosed`.
    const bool isKnown = co_await UserModCache::Get().RefreshIfStale();
    if (isKnown) {
        ProjectBrowserDialog::Open<ModUploadDialog>(std::move(onClosed));
    } else {
        onClosed();
    }
}

ModUploadDialog::ModUploadDialog(Callback<> onClosed)
    : ProjectBrowserDialog("market/ModUpload", StorageArea::Mod), onClosed_(std::move(onClosed)) {
    OnClick("Core/Group_2/Wrap/Btn_New", [this] { StartRoutine(this, Create()); });
    ChildNode(kMessage).SetSiblingIndex(0);  // above the description
    OnClick(kData + "Btn_Copy", [this] { Copy(); });
    OnClick(kButtons + "Btn_Upload", &ModUploadDialog::AskForMap);
    OnClick(kButtons + "Btn_Challenge", [this] {
        ConfirmDialog::ShowLocalized("Manual/Mod/Challenge_Confirm", {this, &ModUploadDialog::Challenge});
    });
    OnClick(kButtons + "Btn_TakeOff", [this] {
        // The id is read when the question is put, so the answer applies to the map that was
        // chosen then.
        ConfirmDialog::ShowLocalized("Manual/Mod/TakeOff_Confirm",
                                     {this, [this, id = Mod()->mod_id()] { StartRoutine(this, TakeOff(id)); }});
    });
    OnClick(kButtons + "Btn_Delete", [this] {
        ConfirmDialog::ShowLocalized("Manual/ConfirmDelete_Mod",
                                     {this, [this, id = Mod()->mod_id()] { StartRoutine(this, Delete(id)); }});
    });
    StartRoutine(this, ShowPictures());
}

std::vector<ModUploadDialog::ProjectPtr> ModUploadDialog::ListMaps() {
    std::vector<ProjectPtr> maps;
    auto& folders = *GameFacade::Find<VirtualDirectoryStore>();
    for (const Proto_EGM_ModDesc& mod : UserModCache::Get().All()) {
        if (mod.type() != FileEntry::kMapProject) continue;
        ProjectPtr map = RecordOf(mod);
        // With no folder open all maps are listed, also those that lie in one; otherwise just
        // those of the open folder.
        if (!Folder() || folders.FolderOf(*map) == Folder()) maps.push_back(std::move(map));
    }
    // The newest first: dates 3, 9 and 5 give 9, 5, 3. Maps of the same date keep the order of the
    // cache.
    std::ranges::stable_sort(maps, std::greater(), [](const ProjectPtr& map) { return map->date; });
    return maps;
}

SpritePtr ModUploadDialog::FindPicture(const MapProjectRecord& map) {
    const Proto_EGM_ModDesc* mod = UserModCache::Get().TryGetByModId(map.desc.guid());
    // An entry at version 0 has no published picture to ask for, so it gets none.
    return mod && mod->version() > 0 ? RemoteImageCache::Get().Get(ModPackage::PictureKey(*mod)) : nullptr;
}

void ModUploadDialog::FillRow(const FileEntry& file, Node& row) {
    ProjectBrowserDialog::FillRow(file, row);
    const Proto_EGM_ModDesc* mod = UserModCache::Get().TryGetByModId(file.desc.guid());
    NodeAt(row, "Wrap/Icon_GM_Msg").SetActive(mod && !mod->gm_msg().empty());
}

/// They come one after the other, and anew with each version.
Routine<> ModUploadDialog::ShowPictures() {
    while (true) {
        // This wait is also what lets the rest of the program run: the loop has no end of its own
        // and would never give way without it.
        co_await RealSeconds(0.5f);
        RefreshShown();
    }
}

const Proto_EGM_ModDesc* ModUploadDialog::Mod() const {
    // Looked up anew at each call. The routines below take the id and not this pointer, since the
    // cache may change while they wait.
    return Project() ? UserModCache::Get().TryGetByModId(Project()->desc.guid()) : nullptr;
}

void ModUploadDialog::RefreshInfo() {
    ProjectBrowserDialog::RefreshInfo();
    const Proto_EGM_ModDesc* mod = Mod();
    // With nothing chosen, only the inherited part of the info is brought up to date.
    if (!mod) return;
    const StateLabel state = LabelOf(*mod);
    Child<Text>(kData + "State/TF").SetKey(state.textKey);
    Child<Text>(kData + "State/TF").SetColor(*Theme::Get().FindColor(state.color));
    Child<Text>(kData + "ModID_TF").SetText(mod->mod_id());
    ChildNode(kMessage).SetActive(!mod->gm_msg().empty());
    Child<Text>(kMessage).SetText(mod->gm_msg());
    Child<Text>(kButtons + "Btn_Upload/Label").SetKey(mod->version() > 0 ? "Market/PublishAgain" : "Market/Publish");
    // Decides between two buttons, so that a map has to be taken off before it can be deleted.
    // Version 2 under review can be taken off; version 2 already taken off, or version 0, can be
    // deleted.
    const bool isOut = mod->version() > 0 && mod->state() != kTakenOff;
    ChildNode(kButtons + "Btn_TakeOff").SetActive(isOut);
    ChildNode(kButtons + "Btn_Delete").SetActive(!isOut);
    // Playing it as a challenge needs the published copy, so the button shows only when one is
    // found.
    ChildNode(kButtons + "Btn_Challenge").SetActive(PublishedCopy::Find(*mod) != nullptr);
}

void ModUploadDialog::AskForMap() {
    // Warning, choice of a file and upload follow one another; the id is fixed at the start, and
    // the chosen map becomes the next version of that entry.
    const auto publish = [this, id = Mod()->mod_id()](const Map& map) { StartRoutine(this, Publish(map, id)); };
    ConfirmDialog::ShowLocalized("Manual/Mod/MapUploadWarning",
                                 {this, [this, publish] { FileChooserDialog::Show({this, publish}); }});
}

/// It can only be put into a folder.
void ModUploadDialog::Operate() {
    // The area is ignored, as only one is offered. The map is held from the start, whatever is
    // chosen by the time the folder is picked.
    const auto move = [this, map = Project()](StorageArea, const FolderPtr& folder) {
        GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*map, folder);
        Refresh();
    };
    FolderChoiceDialog::Show({StorageArea::Mod}, {this, move});
}

void ModUploadDialog::Copy() const {
    Window::Get().SetClipboard(Mod()->mod_id());
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
}

Routine<> ModUploadDialog::Create() {
    // CreateNew gives the id of the new entry. If the cache has none under it, nothing is selected
    // and no message of success appears.
    const Proto_EGM_ModDesc* mod = UserModCache::Get().TryGetByModId(co_await UserModCache::Get().CreateNew());
    if (!mod) co_return;
    const auto record = RecordOf(*mod);
    // Goes before Refresh: ListMaps shows only what lies in the open folder, so the new entry
    // would otherwise be missing from the list.
    if (Folder()) GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*record, Folder());
    SelectFile(record);
    Refresh();
    MessageDialog::Show(HowManyThereAre());
}

// Map and id are taken by value, because the routine still needs them after its caller has
// returned.
Routine<> ModUploadDialog::Publish(Map map, std::string modId) {
    const bool isDone = co_await ModUploadAgent::Upload(std::move(map), std::move(modId));
    if (isDone) MessageDialog::ShowLocalized("Manual/Mod/UploadSucceed");
    Refresh();
}

Routine<> ModUploadDialog::TakeOff(std::string modId) {
    co_await UserModCache::Get().TakeOff(modId);
    // The list stays as it is; only the state and the buttons of the chosen map can differ.
    RefreshInfo();
}

Routine<> ModUploadDialog::Delete(std::string modId) {
    // Held before the wait, since another row may be chosen by the time the answer comes.
    const ProjectPtr map = Project();
    const bool isDone = co_await UserModCache::Get().Delete(modId);
    if (!isDone) co_return;
    // Folder and local copy are cleared only after the backend has deleted the entry, so a failure
    // leaves both as they were. A null folder means that it lies in none.
    GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*map, nullptr);
    PublishedCopy::Delete(modId);
    Refresh();
}

void ModUploadDialog::Challenge() {
    // Looks for the copy again when tapped, and does nothing if there is none.
    if (const Map map = PublishedCopy::Find(*Mod()))
        SceneLauncher::StartLanHost(map, "", {}, EnterMode::SELF_MOD_CHALLENGE);
}

}  // namespace fg
