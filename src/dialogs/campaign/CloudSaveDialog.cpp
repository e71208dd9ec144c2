#include "dialogs/campaign/CloudSaveDialog.h"

#include "data/schema/MessageIO.h"
#include "engine/frame/Clock.h"
#include "engine/ui/text/Texts.h"
#include "services/ChannelManager.h"
#include "services/SingleGameProgress.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/BackendPostRunner.h"
#include "services/backend/FileUploadTask.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/BusyCover.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {
namespace {

using Progress = Proto_OutGame_SingleGame_SaveRoot;

constexpr double kPause = 600;  // real seconds
constexpr size_t kLargest = 64 * 1024;
constexpr const char* kNothingThere = "Manual/Toast_CloudSave_Error_NoSave";
constexpr const char* kBucket = "galdrinstudio-cloud-save";
constexpr Color kGood{0, 1, 0, 1};

std::optional<double>& LastTime() {
    static std::optional<double> time;
    return time;
}

std::string FileInCloud() {
    return "CloudSave_Level_" + ChannelManager::Get().FullUserId() + ".save";
}

}  // namespace

CloudSaveDialog::CloudSaveDialog() : FGDialog("campaign/CloudSave") {
    OnClick("Core/CloseBtn", &CloudSaveDialog::Close);
    OnClick("Core/Btn_Upload", [this] { Begin(&CloudSaveDialog::Upload, "Cloud/InCloud"); });
    OnClick("Core/Btn_Download", [this] { Begin(&CloudSaveDialog::Download, "Cloud/OnDevice"); });
}

void CloudSaveDialog::Open() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new CloudSaveDialog));
}

void CloudSaveDialog::Begin(Routine<> (CloudSaveDialog::*work)(), const char* replaced) {
    if (LastTime() && Clock::Get().RealNow() - *LastTime() < kPause)
        return FloatingToast::ShowProblem("Manual/Toast_CloudSave_Error_TimeGap");
    ConfirmDialog::ShowLocalized("Manual/CloudSave_Confirm_Override",
                                 {this, [this, work] { StartRoutine(this, (this->*work)()); }}, {},
                                 Texts::Get().Find(replaced));
}

Routine<> CloudSaveDialog::Upload() {
    Progress progress = SingleGameProgress::Get().All();
    const bool isDone = co_await FileUploadTask::Upload(FileInCloud(), kBucket, WriteMessage(progress));
    if (!isDone) co_return;
    LastTime() = Clock::Get().RealNow();
    FloatingToast::ShowLocalizedColored("Manual/Toast_CloudSave_Upload_Succeed", kGood);
}

Routine<> CloudSaveDialog::Download() {
    constexpr int kNoSuchFile = 404;
    const char* problem = nullptr;
    std::string bytes;
    try {
        const BusyCover cover;
        bytes = co_await CloudSaveFetch(FileInCloud());
    } catch (const NetworkRequestException& error) {
        problem = error.serverCode == kNoSuchFile ? kNothingThere : "Manual/Toast_CloudSave_Error_Download";
    }
    if (problem) co_return FloatingToast::ShowProblem(problem);
    Progress progress;
    if (bytes.size() > kLargest || !ReadMessage(bytes, progress, "progress in the cloud"))
        co_return ShowNetworkError("Error_61219");
    if (progress.finishlevellist().empty()) co_return FloatingToast::ShowProblem(kNothingThere);
    SingleGameProgress::Get().Replace(progress);
    LastTime() = Clock::Get().RealNow();
    MessageDialog::ShowLocalized(
        "Manual/CloudSave_Download_Succeed",
        {this, [] { SceneSwitcher::Get().GoToSingleGameMap(SceneFlowState::Get().enterArgs.mode, true); }});
}

}  // namespace fg
