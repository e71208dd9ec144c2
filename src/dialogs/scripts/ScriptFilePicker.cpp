#include "dialogs/scripts/ScriptFilePicker.h"

#include "services/maps/ScriptSources.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"

namespace fg {
namespace {
std::filesystem::path latestFolder;  // the next file is often beside the last one
}

ScriptFilePicker::ScriptFilePicker(Result onChosen)
    : UserFileDialog("scripts/FilePicker", {".lua", ".txt"}, "icon/file-document"), onChosen_(std::move(onChosen)) {
    std::error_code error;
    Enter(std::filesystem::is_directory(latestFolder, error) ? latestFolder : UserFiles::DocumentFolder());
}

void ScriptFilePicker::Show(Result onChosen) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new ScriptFilePicker(std::move(onChosen))));
}

void ScriptFilePicker::Choose(const std::filesystem::path& file) {
    if (file.empty()) return;
    const auto [text, trouble] = ScriptSources::Read(file);
    if (trouble) return FloatingToast::ShowProblem(trouble);
    latestFolder = file.parent_path();
    Close();
    onChosen_(file, text);
}

}  // namespace fg
