#include "dialogs/game/WinLoseResultDialog.h"

#include "core/FGToolUtil.h"
#include "core/GameSoundManager.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "dialogs/game/ProjectListDialog.h"
#include "dialogs/game/ResultSummaryDialog.h"
#include "dialogs/game/VictoryCelebration.h"
#include "engine/frame/Delays.h"
#include "engine/net/Net.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/economy/ResourceAmountDisplay.h"
#include "play/economy/ShareBB_ResourceStore.h"
#include "play/rules/WinLoseSystem.h"
#include "play/session/GameTimeTicker.h"
#include "play/session/LeftGame.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "services/maps/MapProjectRecord.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/scene/SceneSwitcher.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/SideLevels.h"
#include "world/influence/GamePlayers.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

/// Somebody played against this player.
bool HasRivals() {
    if (!GamePlayers::Current()) return false;
    const auto& sides = *GameFacade::Find<InfluenceManager>();
    const auto enemies = sides.ListRelatedInfluences(GamePlayers::Self().influenceID);
    return std::ranges::any_of(enemies, [&](auto* enemy) { return sides.IsPlayed(sides.SideOf(enemy->id)); });
}

std::string TextOf(bool isWin, bool isLeft) {
    if (isLeft) return Texts::Get().Find(LeftGame::IsWorthKeeping() ? "Result/LeftText/Kept" : "Result/LeftText");
    const std::string key = isWin ? "Result/WinText" : "Result/LoseText";
    if (HasRivals()) return Texts::Get().Find(key + "/Rivals");
    return Texts::Get().Find(!isWin && CurrentMapMode() == MapMode::TD ? key + "/TD" : key);
}

/// What it is, and the best that the player has reached in it here.
std::string EndlessText() {
    const auto& map = SceneFlowState::Get().enterArgs.mapProject;
    const int best = map ? ProjectListDialog::OwnBest(map->name) : 0;
    const std::string text = Texts::Get().Find("Result/EndlessHint");
    if (best == 0) return text;
    return text + "\n" + Texts::Fill(Texts::Get().Find("Result/Best"), "#Score#", std::to_string(best));
}

/// Some maps tell a story that ends there.
bool HasEndlessGame() {
    const auto& properties = *GameFacade::Find<OSOPropertyReader>();
    return !properties.TryGet(Properties::kHasNoEndlessGame, "", "").value_or(false);
}

/// On the host, without whom their game ends.
bool DoFriendsStillPlay() {
    return Net::Get().IsServer() &&
           std::ranges::any_of(GameFacade::Find<InfluenceManager>()->All(), [](const InfluenceData& side) {
               return GameFacade::Find<WinLoseSystem>()->IsContested(side.id);
           });
}

/// What was defended: whole after a victory, else in ruins.
SpritePtr HomePicture(bool isWin) {
    const std::string home = CurrentMapMode() == MapMode::Defence ? "Homebase_Defence" : "Homebase_TD";
    return Theme::Get().FindSprite(isWin ? "model/" + home + "_Lv3" : "model/RuinedBuild_" + home);
}

/// How long it took, and what is left of the castle or of the lives.
std::string ReachedText() {
    const float seconds = GameFacade::Find<WinLoseSystem>()->OwnResultTime();
    const std::string time = "<color=muted><icon=clock></color> " + FGToolUtil::FormatMinSec(seconds);
    const OSOHost* home = VictoryCelebration::Place();
    const auto* blood = home ? home->TryGetComponent<OSO_CP_Blood>() : nullptr;
    if (CurrentMapMode() == MapMode::Defence)
        return blood ? fmt::format("{}     <color=info><icon=castle></color> {:.0f}%", time,
                                   std::max(blood->Part01() * 100, 1.0f))
                     : time;
    const float lives = GameFacade::Find<ShareBB_ResourceStore>()->GetSelfEconomy().Value().life;
    // Enemies that were still under way may have taken more lives than there were.
    return fmt::format("{}     {} {:.0f}", time, ResourceAmountDisplay::Symbol(ResourceKind::Life),
                       std::max(lives, 0.0f));
}

}  // namespace

WinLoseResultDialog::WinLoseResultDialog(bool isWin) : FGDialog("play/Result") {
    constexpr float kUntilOneCanLeave = 1.5f;  // real seconds
    constexpr float kOfRuins = 0.6f;           // those lie flat, and are shown larger
    const bool isLeft = !GameFacade::Find<WinLoseSystem>()->OwnResult();
    if (auto* time = GameFacade::Find<GameTimeTicker>(); time && !isLeft) time->ClearPause();
    ChildNode("Core/Bg_Win").SetActive(isWin);
    ChildNode("Core/Bg_Lose").SetActive(!isWin);
    Child<Picture>(isWin ? "Core/Bg_Win/Home" : "Core/Bg_Lose/Home").SetSprite(HomePicture(isWin || isLeft));
    if (isLeft) ChildNode("Core/Bg_Lose/Home").SetLocalScale(Vec3(kOfRuins));
    Child<Text>("Core/Title").SetText(Texts::Get().Find(isLeft ? "Result/Left" : isWin ? "Result/Win" : "Result/Lose"));
    Child<Text>("Core/Title").SetColor(*Theme::Get().FindColor(isWin ? "accent" : "text"));
    Child<Text>("Core/MsgTF").SetText(TextOf(isWin, isLeft));
    ChildNode("Core/CloseBtn").SetActive(isLeft);  // for whoever stays, also because the game can't be kept
    OnClick("Core/CloseBtn", &WinLoseResultDialog::Close);
    ChildNode("Core/ReachedTF").SetActive(isWin);
    if (isWin) Child<Text>("Core/ReachedTF").SetText(ReachedText());
    OnClick("Core/BtnGroup/Btn_Exit",
            [this, isLeft] { isLeft ? LeftGame::Leave() : Leave({this, &WinLoseResultDialog::Close}); });
    const bool hasEndless = isWin && HasEndlessGame(), decides = Net::Get().IsServer();
    ChildNode("Core/BtnGroup/Btn_Endless").SetActive(hasEndless && decides);
    // Among rivals the host may be who has lost, and can't take anybody along; nor can one who has left.
    const bool canFollow = !HasRivals() && Net::Get().IsConnected();
    ChildNode("Core/EndlessTF").SetActive(hasEndless && (decides || canFollow));
    Net::Get().onDisconnected.Add(this, [this] { ChildNode("Core/EndlessTF").SetActive(false); });
    Child<Text>("Core/EndlessTF").SetText(decides ? EndlessText() : Texts::Get().Find("Result/GuestHint"));
    OnClick("Core/BtnGroup/Btn_Endless",
            [this] { LeftGame::BeginEndless({this, &WinLoseResultDialog::GoOnEndlessly}); });
    if (isWin || isLeft)
        FarrowgateFacade::NOTIFY().AddListener(Notices::kEndlessGameBegins, this, &WinLoseResultDialog::Close);
    ChildNode("Core/BtnGroup").SetActive(false);
    Delays::Get().Call(kUntilOneCanLeave, {this, [this] { ChildNode("Core/BtnGroup").SetActive(true); }},
                       TimeKind::Real);
}

void WinLoseResultDialog::GoOnEndlessly() {
    constexpr float kBreath = 1;  // seconds
    auto* game = Mono_GamePlay_GlobalData::Current();
    Delays::Get().Call(kBreath, game, [game] { game->ServerOnly_ActiveAnA(); });
    Close();
}

void WinLoseResultDialog::Leave(Callback<> onStay) {
    const auto leave = [] { SceneSwitcher::Get().ReturnToEntryScene(); };
    if (!DoFriendsStillPlay()) return leave();
    ConfirmDialog::ShowLocalized("GameMenu/LeaveFriends", Callback<>::Unowned(leave), std::move(onStay));
}

void WinLoseResultDialog::Show(bool isWin) {
    const auto& rules = *GameFacade::Find<WinLoseSystem>();
    if (rules.OwnResult()) GameSoundManager::Get().SetMusicState(SoundSceneState::NONE);
    if (!isWin) GameSoundManager::Get().PlaySound("Audio_UI_GameLose");  // a VictoryCelebration has its own
    const bool isOfEndless = SideLevels::AreActive() && !rules.HasLostBeforeEndless();
    if (isOfEndless) return ResultSummaryDialog::Show();
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new WinLoseResultDialog(isWin)));
}

}  // namespace fg
