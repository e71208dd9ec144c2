#include "services/FileTroubles.h"

#include <google/protobuf/message.h>

#include <set>

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"
#include "services/StoragePaths.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/MessageDialog.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

std::string waiting;  // what Tell was told

const char* TextOf(DiskRefusal refusal) {
    switch (refusal) {
        case DiskRefusal::Full:
            return "Files/DiskFull";
        case DiskRefusal::NotAllowed:
            return "Files/NotAllowed";
        default:
            return "Manual/Toast_SaveError";
    }
}

/// "your name and settings" for "/Entries.json", "a map" for any "*.desc".
std::string WordsFor(const std::string& path) {
    const bool isGame = path.find(StoragePaths::kGameSaves) != std::string::npos;
    if (path.starts_with(StoragePaths::kSingleMapFolder) && !isGame) return Texts::Get().Find("Files/Damaged/Level");
    if (path.starts_with(StoragePaths::kMarketFolder + std::string("/Map/")) && !isGame)
        return Texts::Get().Find("Files/Damaged/.mod");
    const std::string name = path.substr(path.rfind('/') + 1);
    for (const std::string& key : {name, name.substr(std::min(name.rfind('.'), name.size()))}) {
        if (Texts::Get().Has("Files/Damaged/" + key)) return Texts::Get().Find("Files/Damaged/" + key);
    }
    return Texts::Get().Find("Files/Damaged/Other");
}

/// Nothing is read while a scene is on its way.
bool CanRead() {
    const SceneFlowState& flow = SceneFlowState::Get();
    return !flow.isSwitching && (flow.scene == SceneId::NONE || flow.isSceneReady);
}

std::string DamageReport() {
    std::set<std::string> things;
    for (const std::string& path : Storage::Get().TakeDamaged()) things.insert(WordsFor(path));
    if (things.empty()) return {};
    std::string list;
    for (const std::string& thing : things) list += "\n– " + thing;
    return fmt::format(fmt::runtime(Texts::Get().Find("Files/Damaged")), list);
}

}  // namespace

bool FileTroubles::ReadOwn(const std::string& path, google::protobuf::Message& message) {
    message.Clear();
    if (!Storage::Get().FileExists(path)) return false;
    const std::string bytes = Storage::Get().Read(path).value_or("");
    if (!bytes.empty() && ReadStoredMessage(bytes, message, path) == StoredState::Whole) return true;
    Storage::Get().KeepAside(path);
    return false;
}

void FileTroubles::TellNotSaved() {
    FloatingToast::ShowProblem(TextOf(Storage::Get().TakeRefusal()));
}

std::string FileTroubles::TakeReport() {
    std::string report = DamageReport();
    const DiskRefusal refusal = Storage::Get().TakeRefusal();
    if (refusal != DiskRefusal::None) report += (report.empty() ? "" : "\n") + Texts::Get().Find(TextOf(refusal));
    return report;
}

void FileTroubles::Tell(const std::string& text) {
    waiting += (waiting.empty() ? "" : "\n\n") + text;
}

Routine<> FileTroubles::Watch() {
    for (;;) {
        co_await NextFrame();
        if (!CanRead()) continue;
        const std::string damage = DamageReport();
        if (!damage.empty()) MessageDialog::Show(damage);
        if (!waiting.empty()) MessageDialog::Show(std::exchange(waiting, {}));
        const DiskRefusal refusal = Storage::Get().TakeRefusal();
        if (refusal != DiskRefusal::None) FloatingToast::ShowProblem(TextOf(refusal));
    }
}

}  // namespace fg
