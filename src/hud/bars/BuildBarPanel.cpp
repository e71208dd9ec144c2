#include "hud/bars/BuildBarPanel.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "core/util/FGScreenUtil.h"
#include "engine/ui/Ui.h"
#include "engine/ui/layout/UiRect.h"
#include "hud/bars/BuildBarCard.h"
#include "input/PointerRayData.h"
#include "play/construction/BuildModeController.h"
#include "play/construction/BuildOffer.h"
#include "play/rules/WinLoseSystem.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGToggleButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

const PlayerVo& BuildBarOwner() {
    return GamePlayers::Self();
}

}  // namespace

void BuildBarPanel::OnStart() {
    slide_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "Rail/BarRoot");
    slide_->Initialize();
    ButtonAt(GetNode(), "TouchBlock").AddListener(this, &BuildBarPanel::HideThenClose);
    ButtonAt(GetNode(), "Rail/BarRoot/Btn_Close").AddListener(this, &BuildBarPanel::HideThenClose);
    for (const auto& [path, tab] : {std::pair("Rail/BarRoot/Left/Kinds/Btn_Build", BuildBarTab::Build),
                                    std::pair("Rail/BarRoot/Left/Kinds/Btn_Tower", BuildBarTab::Tower),
                                    std::pair("Rail/BarRoot/Left/Btn_Storage", BuildBarTab::Storage)}) {
        Widget<FGToggleButton>(GetNode(), path).AddOnClickListener(Callback<>(this, [this, tab = tab] {
            SelectTab(tab);
        }));
    }
    FarrowgateFacade::NOTIFY().AddListener(Notices::kOwnStoreChanged, this, &BuildBarPanel::Refresh);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kEconomyCounted, this, &BuildBarPanel::Refresh);
    if (auto* players = GamePlayers::Current()) players->all.onChanged.Add(this, &BuildBarPanel::Refresh);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, &BuildBarPanel::CloseForTalk);
    GameFacade::Find<WinLoseSystem>()->onOwnResult.Add(this, [this](bool) {
        if (slide_->IsShow()) HideThenClose();
    });
    Ui::Get().onScreenChanged.Add(this, &BuildBarPanel::Place);
    NodeAt(GetNode(), "TouchBlock").SetActive(false);
}

void BuildBarPanel::Open(std::optional<Vec3> place) {
    place_ = place;
    Place();
    NodeAt(GetNode(), "TouchBlock").SetActive(true);
    SceneFlowState::Get().notifyFlags.isBuildBarShown = true;
    tab_ = DefaultTab();
    ShowTabs();
    Fill();
    slide_->Show();
}

/// On wide screens at the right edge, where a thumb can reach it.
void BuildBarPanel::Place() {
    const bool isWide = FGScreenUtil::IsWide();
    auto& rail = Widget<UiRect>(GetNode(), "Rail");
    rail.SetAnchor(isWide ? "bottom-right" : "bottom");
    rail.SetAnchoredX(isWide ? -50 : 0);
}

void BuildBarPanel::HideThenClose() {
    slide_->Hide({this, &BuildBarPanel::Close});
}

void BuildBarPanel::CloseForTalk() {
    if (slide_->IsShow() && SceneFlowState::Get().notifyFlags.isTalkBarShown) HideThenClose();
}

void BuildBarPanel::Close() {
    Widget<FGScrollList>(GetNode(), "Rail/BarRoot/List").CleanAll();
    NodeAt(GetNode(), "TouchBlock").SetActive(false);
    SceneFlowState::Get().notifyFlags.isBuildBarShown = false;
}

void BuildBarPanel::BeginPlacement(const std::string& metaID) {
    const int createType = tab_ == BuildBarTab::Storage ? OSOFacade::kFromStock : OSOFacade::kPaid;
    HideThenClose();
    GameFacade::Find<BuildModeController>()->BeginPlace(createType, metaID, BuildBarOwner().influenceID, place_);
}

void BuildBarPanel::Drop(const std::string& metaID, Vec2 pixel) {
    if (Widget<UiRect>(GetNode(), "Rail/BarRoot").ScreenRect().Contains(pixel)) return;
    place_ = PointerRayData::ScreenToGround(pixel);
    BeginPlacement(metaID);
}

BuildBarPanel::BuildBarTab BuildBarPanel::DefaultTab() {
    if (CurrentMapMode() == MapMode::Defence) return BuildBarTab::Build;
    if (!BuildOffer::Towers(BuildBarOwner()).empty()) return BuildBarTab::Tower;
    FGLog::LogError("Error_13750");
    return BuildBarTab::None;
}

/// Whatever was given to the player is free.
BuildBarPanel::BuildBarTab BuildBarPanel::TabOf(const std::string& metaID) {
    const PlayerVo& self = BuildBarOwner();
    if (BuildOffer::Stored(self, metaID) > 0) return BuildBarTab::Storage;
    const std::vector<std::string> towers = BuildOffer::Towers(self), buildings = BuildOffer::Buildings(self);
    if (std::ranges::count(towers, metaID) > 0) return BuildBarTab::Tower;
    return std::ranges::count(buildings, metaID) > 0 ? BuildBarTab::Build : BuildBarTab::None;
}

Node* BuildBarPanel::WayTo(const std::string& metaID) const {
    const BuildBarTab tab = TabOf(metaID);
    if (tab == tab_) {
        Node* card = NodeAt(GetNode(), "Rail/BarRoot/List/Viewport/Content").Find(metaID);
        return card && ButtonAt(*card, "Btn_Build").Interactable() ? card : nullptr;
    }
    switch (tab) {
        case BuildBarTab::Build:
            return &NodeAt(GetNode(), "Rail/BarRoot/Left/Kinds/Btn_Build");
        case BuildBarTab::Tower:
            return &NodeAt(GetNode(), "Rail/BarRoot/Left/Kinds/Btn_Tower");
        case BuildBarTab::Storage:
            return &NodeAt(GetNode(), "Rail/BarRoot/Left/Btn_Storage");
        case BuildBarTab::None:
            break;
    }
    return nullptr;
}

void BuildBarPanel::SelectTab(BuildBarTab tab) {
    if (tab == tab_) return;
    tab_ = tab;
    ShowTabs();
    Fill();
    Widget<FGScrollList>(GetNode(), "Rail/BarRoot/List").ScrollToStart();
}

void BuildBarPanel::ShowTabs() {
    const PlayerVo& self = BuildBarOwner();
    const auto show = [&](const char* path, BuildBarTab tab, bool isOffered) {
        auto& button = Widget<FGToggleButton>(GetNode(), path);
        button.GetNode().SetActive(isOffered);
        button.SetIsSelected(tab == tab_);
    };
    const int level = GameFacade::Find<OSOServices>()->index.GetMaxHomebaseLevel(self.influenceID);
    show("Rail/BarRoot/Left/Kinds/Btn_Build", BuildBarTab::Build, CurrentMapMode() == MapMode::Defence && level > 0);
    show("Rail/BarRoot/Left/Kinds/Btn_Tower", BuildBarTab::Tower, !BuildOffer::Towers(self).empty());
    show("Rail/BarRoot/Left/Btn_Storage", BuildBarTab::Storage, !self.storageArray.empty());
}

std::vector<std::string> BuildBarPanel::FindOffer() const {
    const PlayerVo& self = BuildBarOwner();
    if (tab_ == BuildBarTab::Build) return BuildOffer::Buildings(self);
    if (tab_ == BuildBarTab::Tower) return BuildOffer::Towers(self);
    std::vector<std::string> stored;
    for (const PlayerItemEntry& item : self.storageArray) stored.push_back(item.metaID);
    return stored;
}

void BuildBarPanel::Fill() {
    auto& list = Widget<FGScrollList>(GetNode(), "Rail/BarRoot/List");
    list.CleanAll();
    offer_ = FindOffer();
    for (const std::string& metaID : offer_)
        list.AddCellRender(std::make_unique<BuildBarCard>(metaID, tab_ == BuildBarTab::Storage, *this));
    list.SortAllCell();
}

/// A higher castle offers more, and gifts can come at any time.
void BuildBarPanel::Refresh() {
    if (!slide_->IsShow() || !GamePlayers::Current()) return;  // the host may have left
    ShowTabs();
    if (FindOffer() != offer_) return Fill();
    Widget<FGScrollList>(GetNode(), "Rail/BarRoot/List").Refresh();
}

REGISTER_COMPONENT(BuildBarPanel);

}  // namespace fg
