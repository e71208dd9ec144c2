#include "ui/dialogs/market/ModUploadDialog.h"

#include "engine/ui/text/Text.h"
#include "services/backend/RemoteTableCache.h"
#include "services/backend/UserModCache.h"
#include "services/maps/ModUploadAgent.h"
#include "ui/framework/popups/ConfirmDialog.h"
#include "ui/framework/popups/MessageDialog.h"

namespace fg {
namespace {

constexpr const char *kInfo = "Core/Group_3/Wrap/Data/", *kButtons = "Core/Group_3/Wrap/Data/GroupBtn/";

const char* StateKey(const Proto_EGM_ModDesc* mod) {
    switch (mod ? mod->state() : kNotSubmitted) {
        case kUnderReview:
            return "Market/State_Review";
        case kPublished:
            return "Market/State_Published";
        case kTakenOff:
            return "Market/State_TakenOff";
        default:
            return "Market/State_Own";
    }
}

}  // namespace

Routine<> ModUploadDialog::Open() {
    const bool isKnown = co_await UserModCache::Get().RefreshIfStale();
    if (isKnown) ProjectBrowserDialog::Open<ModUploadDialog>();
}

ModUploadDialog::ModUploadDialog() : ProjectBrowserDialog("market/ModUpload", StorageArea::WorkSpace) {
    OnClick(std::string(kButtons) + "Btn_Upload", &ModUploadDialog::AskToPublish);
    OnClick(std::string(kButtons) + "Btn_TakeOff", &ModUploadDialog::AskToTakeOff);
}

void ModUploadDialog::RefreshInfo() {
    ProjectBrowserDialog::RefreshInfo();
    if (!Project()) return;
    const Proto_EGM_ModDesc* mod = ModUploadAgent::PublishedAs(*Project());
    Child<Text>(std::string(kInfo) + "State/TF").SetKey(StateKey(mod));
    Child<Text>(std::string(kInfo) + "MsgTF").SetText(mod ? mod->gm_msg() : "");
    const bool isOut = mod && (mod->state() == kUnderReview || mod->state() == kPublished);
    ChildNode(std::string(kButtons) + "Btn_TakeOff").SetActive(isOut);
    Child<Text>(std::string(kButtons) + "Btn_Upload/Label").SetKey(isOut ? "Market/PublishAgain" : "Market/Publish");
}

void ModUploadDialog::AskToPublish() {
    ConfirmDialog::ShowLocalized("Manual/Mod/MapUploadWarning", {this, [this] { StartRoutine(this, Publish()); }});
}

void ModUploadDialog::AskToTakeOff() {
    ConfirmDialog::ShowLocalized("Manual/Mod/TakeOff_Confirm", {this, [this] { StartRoutine(this, TakeOff()); }});
}

Routine<> ModUploadDialog::Publish() {
    const bool isDone = co_await ModUploadAgent::Upload(Project());
    if (isDone) MessageDialog::ShowLocalized("Manual/Mod/UploadSucceed");
    RefreshInfo();
}

Routine<> ModUploadDialog::TakeOff() {
    const std::string modId = ModUploadAgent::PublishedAs(*Project())->mod_id();
    co_await UserModCache::Get().TakeOff(modId);
    RefreshInfo();
}

}  // namespace fg
