/*
 * Shows the actions for the selected building and keeps them current while the bar is open.
 * OnStart pairs the template's buttons with the action kinds of the same name; a selection then
 * reaches ShowFor, which adds the script's buttons and opens the bar if any action is available.
 * From then on host_ is set, and OnUpdate refreshes the title, the disc and the offers every
 * frame. Open and Close both go through Clear, which lets go of the building. The first ownOffers_
 * entries of offers_ stay for good, and those behind them are exchanged with the building.
 */
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "core/util/FGScreenUtil.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/objects/Ruins.h"
#include "engine/objects/Templates.h"
#include "engine/render/Camera.h"
#include "engine/render/GroundShape.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Ui.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Text.h"
#include "hud/bars/BuildBarPanel.h"
#include "hud/operate/CustomBtnAction.h"
#include "play/construction/FlagRange.h"
#include "play/economy/EconomyManager.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/rules/WinLoseSystem.h"
#include "render/SceneLayerRoots.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGProgress.h"
#include "ui/widget/Widgets.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// What can be done with the building that the player has tapped: a button for each, with its price, or with what is
/// missing. Around it on the ground lies a disc as far as it reaches.
class OperateBar final : public Component {
  public:
    void OnStart() override;
    void OnUpdate() override;

  private:
    struct Offer {
        Ref<Node> button;
        std::unique_ptr<OperateAction> action;
        Color labelColor;  ///< while it can be done
    };

    void Add(Node& button, std::unique_ptr<OperateAction> action);
    void OfferCustomButtons(const OSOHost& host);
    void ShowFor(OSOHost* host);
    void Open(OSOHost& host);
    void Close();
    void CloseForTalk();
    void Clear();
    void Place(const OSOHost& host);
    void Refresh();
    static void Refresh(const Offer& offer, const OSOHost& host);
    void OnClick(OperateAction& action);
    static std::string TitleOf(const OSOHost& host);
    static float ReachOf(const OSOHost& host);

    TweenEffect_MoveShowHide* slide_ = nullptr;
    std::vector<Offer> offers_;  ///< those that scripts have given to the building stand last
    // Where the script's part of offers_ begins; OfferCustomButtons never removes anything before
    // it.
    size_t ownOffers_ = 0;
    Ref<OSOHost> host_;  ///< while the bar is open
    // Only set for a building with a reach above 0.
    Ref<Node> disc_;
    bool isOpen_ = false;
};
REGISTER_COMPONENT(OperateBar);

void OperateBar::OnStart() {
    slide_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "OperateBar");
    slide_->Initialize();
    ButtonAt(GetNode(), "TouchBlock").AddListener(this, &OperateBar::Close);
    NodeAt(GetNode(), "TouchBlock").SetActive(false);
    for (Node* button : NodeAt(GetNode(), "OperateBar/OperateBtns").Children()) {
        // A child whose name is no kind gets no offer, and the bar leaves it as the template has
        // it.
        if (auto action = Kinds<OperateAction>::Make(button->Name())) Add(*button, std::move(action));
    }
    // Has to be taken after the loop and before the first selection, which appends the script's
    // buttons.
    ownOffers_ = offers_.size();
    FarrowgateFacade::NOTIFY().AddListener(Notices::kSelected, this, &OperateBar::ShowFor);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, &OperateBar::CloseForTalk);
    if (auto* game = GameFacade::Find<WinLoseSystem>()) {  // there is none in the editor
        game->onOwnResult.Add(this, [this](bool) {
            if (isOpen_) Close();
        });
    }
    // Place depends on the width and size of the screen, so an open bar has to be placed anew.
    Ui::Get().onScreenChanged.Add(this, [this] {
        if (host_) Place(*host_);
    });
}

void OperateBar::Add(Node& button, std::unique_ptr<OperateAction> action) {
    // Owned by the action: the pool hands the same button out again for another one.
    ButtonAt(button, "Bg").AddListener(action.get(), [this, &action = *action] { OnClick(action); });
    // The listener refers to the action itself and not to the unique_ptr, so it stays valid when
    // the pointer moves in here and when offers_ grows.
    offers_.push_back({&button, std::move(action), Widget<Text>(button, "Bg/Label").GetColor()});
}

/// Three have room beside the building's own, the others in rows below.
void OperateBar::OfferCustomButtons(const OSOHost& host) {
    constexpr size_t kBesideOwn = 3, kInRow = 9;
    // Taken from the end, so that the building's own offers keep their places.
    for (; offers_.size() > ownOffers_; offers_.pop_back()) FGObjectPool::Recycle(offers_.back().button.Get());
    const CustomBtnList given = host.Property(Properties::kCustomButtons).value_or(CustomBtnList());
    // The min keeps the unsigned difference from wrapping: 2 given leave 0 for the rows, and 14
    // leave 11, which makes a row of 9 and one of 2.
    const size_t others = given.size() - std::min(given.size(), kBesideOwn);
    Node& rows = NodeAt(GetNode(), "OperateBar/MoreBtns");
    rows.SetActive(others > 0);
    Widget<GridLayout>(rows, "").columns = static_cast<int>(std::min(others, kInRow));
    for (size_t i = 0; i < given.size(); ++i) {
        Node& place = i < kBesideOwn ? NodeAt(GetNode(), "OperateBar/OperateBtns") : rows;
        Node* button = FGObjectPool::Request("play/OperateCustomBtn", {.parent = &place});
        // Without a node the entry is left out; Refresh then finds the lists unequal and tries
        // again in the next frame.
        if (button) Add(*button, std::make_unique<CustomBtnAction>(*button, given[i].uid));
    }
}

// The host must not be null. A building that isn't the player's own changes nothing, even if the
// bar is open for another.
void OperateBar::ShowFor(OSOHost* host) {
    if (!host->IsOwn()) return;
    // Comes before the question of what is available, so that a building with nothing but script
    // buttons opens the bar too.
    OfferCustomButtons(*host);
    const bool isAnyAvailable = std::any_of(offers_.begin(), offers_.end(),
                                            [&](const Offer& offer) { return offer.action->IsAvailable(*host); });
    if (isAnyAvailable) return Open(*host);
    if (isOpen_) Close();
    // An empty foundation has nothing to operate, so the tap leads on to building at its position.
    if (host->Container().MetaID() == "TD_TowerFoundation")
        GetNode().Parent()->Find("BuildBar")->Get<BuildBarPanel>()->Open(host->Root().Position());
}

void OperateBar::Open(OSOHost& host) {
    // The bar may still be open for another building, whose listener and selection mark have to go
    // before host_ is replaced.
    Clear();
    isOpen_ = true;
    host_ = &host;
    host.onLost.Add(this, &OperateBar::Close);
    SceneFlowState::Get().notifyFlags.isOperateBarShown = true;
    NodeAt(GetNode(), "TouchBlock").SetActive(true);
    Widget<Text>(GetNode(), "OperateBar/Title/TitleTF").SetText(TitleOf(host));
    host.GetComponent<OSO_CP_Display>()->SetSelected(true);
    if (const float reach = ReachOf(host); reach > 0) {
        disc_ = Instantiate("play/RangeDisc", GameFacade::Find<SceneLayerRoots>()->sui.Get());
        Widget<GroundShape>(*disc_, "").SetRadius(reach);
    }
    // Position and content are set before the bar slides in, so it doesn't appear with those of
    // the last building.
    Place(host);
    Refresh();
    slide_->Show();
}

/// A ruin is called after what it was, too.
std::string OperateBar::TitleOf(const OSOHost& host) {
    const std::string name = MetaI18N::GetMetaDisplayName(host.Container().MetaID(), true);
    const std::string former = host.Property(Ruins::kRecoverTo).value_or("");
    // A ruin named Ruin that recovers to a Tower reads "Ruin (Tower)"; one that doesn't know its
    // former self keeps the plain name.
    const bool isKnown = Ruins::IsRuin(host.Container().MetaID()) && !former.empty();
    return isKnown ? fmt::format("{} ({})", name, MetaI18N::GetMetaDisplayName(former, true)) : name;
}

float OperateBar::ReachOf(const OSOHost& host) {
    const auto* attack = host.TryGetComponent<OSO_CP_AttackProperty>();
    // The attack range goes first, and a range of 0 falls through to that of the flag. If both are
    // 0, Open makes no disc.
    return attack && attack->AttackRange() > 0 ? attack->AttackRange() : static_cast<float>(FlagRange::Of(host));
}

/// In the middle, or on wide screens at the right edge, where a thumb can reach it; but beside the building.
void OperateBar::Place(const OSOHost& host) {
    constexpr float kEdge = 50;
    // The rows make the bar taller, so a building counts as covered by it further up the screen.
    const float top = NodeAt(GetNode(), "OperateBar/MoreBtns").IsActiveSelf() ? 0.5f : 0.33f;  // of the screen's height
    const bool isWide = FGScreenUtil::IsWide();
    // As parts of the screen, with y growing upwards, so that the limits hold for every
    // resolution.
    const Vec2 building = Vec2(Camera::Main()->ToScreen(host.Root().Position())) / Vec2(FGScreenUtil::GetScreenSize());
    const float left = isWide ? 0.5f : 0.25f, right = isWide ? 1 : 0.75f;
    const bool isBelow = building.y < top && building.x > left && building.x < right;
    // A building at (0.4, 0.2) on a narrow screen lies under the middle bar, so side is 1 and the
    // bar goes right. At (0.8, 0.2) on a wide one side is -1 and it goes left. Uncovered, side is
    // 0 on narrow screens and 1 on wide ones.
    const int side = !isBelow ? isWide : building.x < 0.5f ? 1 : -1;
    auto& bar = Widget<UiRect>(GetNode(), "OperateBar");
    // Read first and put back below, so that only the horizontal place changes.
    const float height = bar.AnchoredPosition().y;
    bar.SetAnchor(side == 0 ? "bottom" : side > 0 ? "bottom-right" : "bottom-left");
    // The offset points inwards: -50 from the right edge, 50 from the left, and 0 in the middle.
    bar.SetAnchoredPosition({-kEdge * static_cast<float>(side), height});
}

void OperateBar::OnUpdate() {
    if (host_) Refresh();
}

void OperateBar::Refresh() {
    // Rafts drift; and enemies walk on the ground, also where a tower stands on a foundation.
    const Node* centre = host_->Root().Find("PH_DetectCenter");
    if (disc_) Widget<GroundShape>(*disc_, "").PutBelow((centre ? *centre : host_->Root()).Position());
    const auto* blood = host_->TryGetComponent<OSO_CP_Blood>();
    if (blood)
        Widget<FGProgress>(GetNode(), "OperateBar/Title/Life")
            .Refresh(static_cast<float>(blood->NowBlood()), static_cast<float>(blood->MaxBlood()));
    const auto* economy = GameFacade::Find<EconomyManager>();
    // No EconomyManager gives an empty text, and an empty text hides the line.
    const std::string daily = economy ? ResourceAmountDisplay::Change(economy->GetDailyOf(*host_)) : "";
    Widget<Text>(GetNode(), "OperateBar/Title/DailyTF").SetText(daily);
    NodeAt(GetNode(), "OperateBar/Title/DailyTF").SetActive(!daily.empty());
    // The scripts of a building begin when it is finished, and can give it others at any time.
    const CustomBtnList given = host_->Property(Properties::kCustomButtons).value_or(CustomBtnList());
    // Uids are compared in order with the names that CustomBtnAction gave its buttons, so a new
    // order counts as a change too. While they are equal the actions live on, and with them a
    // title check that is under way.
    const bool areSame =
        std::ranges::equal(given, std::span(offers_).subspan(ownOffers_), {}, &Struct_CustomBtn_EachInfo::uid,
                           [](const Offer& offer) { return offer.button->Name(); });
    if (!areSame) OfferCustomButtons(*host_);
    for (const Offer& offer : offers_) Refresh(offer, *host_);
}

void OperateBar::Refresh(const Offer& offer, const OSOHost& host) {
    Node& button = *offer.button;
    button.SetActive(offer.action->IsAvailable(host));
    // Nothing more is asked of an unavailable action, so its other methods can rely on what
    // IsAvailable has found.
    if (!button.IsActiveSelf()) return;
    const char* refusal = offer.action->Refusal(host);
    ButtonAt(button, "Bg").SetInteractable(!refusal);
    NodeAt(button, "Bg/Icon").SetActive(!refusal);
    Widget<Text>(button, "Bg/Label").SetColor(refusal ? *Theme::Get().FindColor("text") : offer.labelColor);
    NodeAt(button, "Reason").SetActive(refusal);
    if (refusal) Widget<Text>(button, "Reason/MsgTF").SetText(MetaI18N::Translate(refusal));
    const std::string price = offer.action->Price(host);
    NodeAt(button, "Bg/Num").SetActive(!price.empty());
    Widget<UiRect>(button, "Bg/Num").SetAlpha(1);  // whoever lacks something reads how much it takes
    Widget<Text>(button, "Bg/Num/TF").SetText(price);
    // Comes last, so an action can replace what has been set above.
    offer.action->Refresh(button, host);
}

void OperateBar::OnClick(OperateAction& action) {
    if (!host_) return;
    // Taken before Close, which empties host_ while the action still needs the building.
    OSOHost& host = *host_;
    if (!action.KeepsBarOpen()) Close();
    action.OnClick(host);
}

void OperateBar::Close() {
    Clear();
    isOpen_ = false;
    NodeAt(GetNode(), "TouchBlock").SetActive(false);
    // isOpen_ falls at once, but the shared flag is left to the callback that Hide receives.
    slide_->Hide({this, [] { SceneFlowState::Get().notifyFlags.isOperateBarShown = false; }});
}

void OperateBar::CloseForTalk() {
    // The notice comes for other changes of mode as well, so the flag decides.
    if (isOpen_ && SceneFlowState::Get().notifyFlags.isTalkBarShown) Close();
}

// Does no harm when nothing is selected. It leaves isOpen_, the flag and the slide alone, because
// Open calls it as well to change buildings.
void OperateBar::Clear() {
    if (host_) {
        // If this stayed, the loss of the former building would close the bar on the next one.
        host_->onLost.Remove(this, &OperateBar::Close);
        host_->GetComponent<OSO_CP_Display>()->SetSelected(false);
    }
    host_ = nullptr;
    if (disc_) disc_->Destroy();
}

}  // namespace fg
