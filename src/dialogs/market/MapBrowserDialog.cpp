/*
 * Asks the backend for its flags and its table of maps, and shows the maps that can be had in a
 * grid, narrowed by one of two types or by a search text. Open and Prefetch make the same two
 * requests, and Open builds the dialog only once both have succeeded, as the constructor reads the
 * table straight away. Both type tabs and the search lead to Choose, which rebuilds items_. The
 * grid then draws its cells from that list by index, and a cell whose map may have changed has the
 * shown ones drawn again.
 */
#include "dialogs/market/MapBrowserDialog.h"

#include "core/BackendSettings.h"
#include "dialogs/market/ModUploadDialog.h"
#include "dialogs/market/Mono_CellRender_MapMod_Market.h"
#include "engine/ui/layout/ItemGrid.h"
#include "engine/ui/text/Text.h"
#include "services/backend/RemoteFlagGate.h"
#include "services/backend/RemoteImageCache.h"
#include "services/backend/RemoteTableCache.h"
#include "services/maps/FileStores.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/published/LocalModRecord.h"
#include "ui/dialog/DropInTransitions.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/BusyCover.h"
#include "ui/popups/TextInputDialog.h"
#include "ui/widget/FGToggleButton.h"

namespace fg {
namespace {

constexpr float kOpenDelay = 0.25f;  // the menu has just left

/// The most popular first, then the latest.
void SortForMarket(std::vector<Proto_EGM_ModDesc>& items) {
    // With hot values 5, 9 and 5 the 9 comes first, then the more recently updated of the two
    // fives. Equal in both, they keep the order of the table.
    std::stable_sort(items.begin(), items.end(), [](const auto& a, const auto& b) {
        if (a.hotvalue() != b.hotvalue()) return a.hotvalue() > b.hotvalue();
        return UpdateTime(a) > UpdateTime(b);
    });
}

/// False when the backend can't be asked.
Routine<bool> AskWhatThereIs(bool isInBackground) {
    // The table is asked for only after the flags have come; if they fail, the second request is
    // left out.
    bool isKnown = co_await RemoteFlagGate::Get().Refresh(isInBackground);
    if (isKnown) isKnown = co_await RemoteTableCache::Get().Load(isInBackground);
    co_return isKnown;
}

}  // namespace

Routine<> MapBrowserDialog::Open(Callback<> onClosed) {
    FileStores::Open();
    bool isKnown = false;
    {
        // Lives only in this block, so that it has gone before the dialog opens or `onClosed` is
        // called.
        const BusyCover cover;
        isKnown = co_await AskWhatThereIs(false);
    }
    if (!isKnown) {
        onClosed();
        co_return;
    }
    DialogStyle style{.transition = std::make_unique<DropInCoreTransition>(kOpenDelay), .hideWhenCovered = false};
    // The constructor is private, so std::make_unique could not call it. From here on the dialog
    // owns `onClosed`, and calls it in OnClose.
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new MapBrowserDialog(std::move(onClosed))),
                                      std::move(style));
}

Routine<> MapBrowserDialog::Prefetch() {
    co_await AskWhatThereIs(true);
}

MapBrowserDialog::MapBrowserDialog(Callback<> onClosed)
    : FGDialog("market/MapBrowser"), onClosed_(std::move(onClosed)) {
    OnClick("Core/CloseBtn", &MapBrowserDialog::Close);
    Child<ItemGrid>("Core/List").SetProvider({this, &MapBrowserDialog::ShowItem});
    const auto bind = [this](const char* tab, int mapType) {
        Child<FGToggleButton>(tab).AddOnClickListener({this, [this, mapType] { Choose(mapType, ""); }});
    };
    bind("Core/Tabs/Btn_MapType_Defence", MapProjectRecord::kDefence);
    bind("Core/Tabs/Btn_MapType_TD", MapProjectRecord::kTowerDefence);
    Child<FGToggleButton>("Core/Tabs/Btn_Search").AddOnClickListener({this, &MapBrowserDialog::AskSearch});
    OnClick("Core/Btn_Share", [this] { StartRoutine(this, ModUploadDialog::Open()); });
    ChildNode("Core/Btn_Share").SetActive(BackendSettings::Get().CanPublish());
    // Gives the grid its first count, so the provider has to be set before this.
    Choose(MapProjectRecord::kDefence, "");
}

/// The pictures of all these maps need much memory. At the end of the program they have gone already.
MapBrowserDialog::~MapBrowserDialog() {
    if (RemoteImageCache::Exists()) RemoteImageCache::Get().ClearAll();
}

void MapBrowserDialog::Choose(int mapType, const std::string& searchText) {
    mapType_ = mapType;
    searchText_ = searchText;
    Child<FGToggleButton>("Core/Tabs/Btn_MapType_Defence").SetIsSelected(mapType == MapProjectRecord::kDefence);
    Child<FGToggleButton>("Core/Tabs/Btn_MapType_TD").SetIsSelected(mapType == MapProjectRecord::kTowerDefence);
    Child<FGToggleButton>("Core/Tabs/Btn_Search").SetIsSelected(mapType == kAnyType);

    // The list holds copies of the table's entries, and ShowItem looks them up by index without a
    // check, so list and count have to change together.
    items_.clear();
    for (const Proto_EGM_ModDesc& desc : RemoteTableCache::Get().All()) {
        if (RemoteTableCache::CanBeHad(desc) && IsWanted(desc)) items_.push_back(desc);
    }
    SortForMarket(items_);
    // Comes before RefreshShown: when a search shortens the list from 40 maps to 3, the grid must
    // know the new count before it draws again, or it could ask for index 10.
    Child<ItemGrid>("Core/List").SetCount(static_cast<int>(items_.size()), true);
    RefreshShown();
    ChildNode("Core/None").SetActive(items_.empty());
    Child<Text>("Core/None").SetKey(searchText_.empty() ? "Market/None" : "Market/NotFound");
}

void MapBrowserDialog::AskSearch() {
    TextInputDialog::Show("Market/SearchFor", {this, [this](const std::string& text) { Choose(kAnyType, text); }}, "",
                          false);
}

bool MapBrowserDialog::IsWanted(const Proto_EGM_ModDesc& desc) const {
    if (mapType_ != kAnyType) return desc.mod_maptype() == mapType_;
    // An id has to be typed in full, but any part of a title will do, in the same upper and lower
    // case. An empty text is found in every title, so it would let all maps through.
    return desc.mod_id() == searchText_ || desc.mod_tile().find(searchText_) != std::string::npos;
}

void MapBrowserDialog::ShowItem(int index, Node& cell) {
    cell.Get<Mono_CellRender_MapMod_Market>()->Refresh(items_[static_cast<size_t>(index)],
                                                       {this, &MapBrowserDialog::RefreshShown});
}

void MapBrowserDialog::RefreshShown() {
    Child<ItemGrid>("Core/List").RefreshShown();
}

}  // namespace fg
