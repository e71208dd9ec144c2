#include "dialogs/game/ResultSummaryDialog.h"

#include "core/FGToolUtil.h"
#include "core/scene/GameFacade.h"
#include "dialogs/game/ProjectListDialog.h"
#include "dialogs/game/WinLoseResultDialog.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/rules/WinLoseSystem.h"
#include "play/session/LeftGame.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "services/MapStatisticsStore.h"
#include "services/SingleGameProgress.h"
#include "services/backend/RankScoreCache.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/published/LocalModStore.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/SceneFlowState.h"
#include "world/combat/SideLevels.h"
#include "world/influence/GamePlayers.h"

namespace fg {
namespace {

/// Scores of those who have played alone can be compared, on the game's own levels and on published maps.
bool IsRanked() {
    const SceneEnterArgs& args = SceneFlowState::Get().enterArgs;
    if (!args.mapProject || !GamePlayers::WasAlwaysAlone()) return false;
    if (args.mode == EnterMode::OFFICIAL_MAP_DEFENCE || args.mode == EnterMode::OFFICIAL_MAP_TD) return true;
    const bool isTrial = args.mode == EnterMode::EGM_MAP_TEST || args.mode == EnterMode::SELF_MOD_CHALLENGE;
    if (isTrial) return false;
    const LocalModStore mods;
    const LocalModRecord* mod = mods.Find(args.mapProject->desc.guid());
    return mod && mod->IsRanked();
}

/// Against the best so far, which it may replace.
std::string Submit(const std::string& mapID, int score) {
    const int best = ProjectListDialog::OwnBest(mapID);
    SingleGameProgress::Get().MarkScore(mapID, score);  // of a level that was won
    MapStatisticsStore::MarkScore(mapID, score);
    RankScoreCache::Get().AddRankScore(mapID, score);
    if (score > best) return fmt::format("<color=accent>{}</color>", Texts::Get().Find("Result/Record"));
    return Texts::Fill(Texts::Get().Find("Result/Best"), "#Score#", std::to_string(best));
}

}  // namespace

ResultSummaryDialog::ResultSummaryDialog() : FGDialog("play/ResultSummary") {
    const int* honor = SideLevels::Current()->scores.Find(GamePlayers::Self().ShiLiHash());
    const int score = honor ? *honor : 0;
    const bool isRanked = score > 0 && IsRanked();
    const std::string mapID = isRanked ? SceneFlowState::Get().enterArgs.mapProject->name : "";
    Child<Text>("Core/ScoreInfo/TF_Honor").SetText(std::to_string(score));
    const int wave = SideLevels::Current()->waves;
    ChildNode("Core/Time/TF_Wave").SetActive(wave > 0);
    Child<Text>("Core/Time/TF_Wave")
        .SetText(Texts::Fill(Texts::Get().Find("Result/Wave"), "#Number#", std::to_string(wave)));
    Child<Text>("Core/Time/TF_Time")
        .SetText(FGToolUtil::FormatMinSec(Mono_GamePlay_GlobalData::Current()->GameTimeForDisplay()));
    ChildNode("Core/BestTF").SetActive(isRanked || score == 0);
    Child<Text>("Core/BestTF").SetText(isRanked ? Submit(mapID, score) : Texts::Get().Find("Result/NoScore"));
    ChildNode("Core/BtnGroup/Btn_Rank").SetActive(isRanked);
    OnClick("Core/BtnGroup/Btn_Rank", [mapID] { ProjectListDialog::Show(mapID); });
    const bool isOver = GameFacade::Find<WinLoseSystem>()->OwnResult().has_value();
    OnClick("Core/BtnGroup/Btn_Exit", [this, isOver] {
        isOver ? WinLoseResultDialog::Leave({this, &ResultSummaryDialog::Close}) : LeftGame::Leave();
    });
    ChildNode("Core/CloseBtn").SetActive(!isOver);
    OnClick("Core/CloseBtn", &ResultSummaryDialog::Close);
    ChildNode("Core/KeptTF").SetActive(LeftGame::IsWorthKeeping());
}

void ResultSummaryDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new ResultSummaryDialog));
}

}  // namespace fg
