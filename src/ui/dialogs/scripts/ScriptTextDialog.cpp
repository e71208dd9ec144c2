#include "ui/dialogs/scripts/ScriptTextDialog.h"

#include "engine/ui/text/Texts.h"
#include "services/FileTroubles.h"
#include "services/maps/ScriptSources.h"
#include "ui/framework/popups/TextEditDialog.h"

namespace fg {

void ScriptTextDialog::Show(const std::shared_ptr<TextFileEntry>& script, Callback<> onChanged) {
    const auto change = [script, onChanged = std::move(onChanged)](const std::string& text) {
        if (text.empty()) return;
        if (!script->SetText(text)) FileTroubles::TellNotSaved();
        onChanged();
    };
    TextEditDialog::Show(script->Text(), false, !ScriptSources::FileOf(*script).empty(),
                         TextEditDialog::Result::Unowned(change));
}

std::string ScriptTextDialog::About(const TextFileEntry& script) {
    const std::string fault = script.FindFault();
    if (!fault.empty()) return "<color=bad>" + fault + "</color>";
    const std::filesystem::path file = ScriptSources::FileOf(script);
    if (file.empty()) return Texts::Get().Find("Scripts/KeptHere");
    const char* trouble = ScriptSources::Read(file).trouble;
    return trouble ? "<color=bad>" + file.string() + ": " + Texts::Get().Find(trouble) + "</color>" : file.string();
}

}  // namespace fg
