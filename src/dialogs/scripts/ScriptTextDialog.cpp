#include "dialogs/scripts/ScriptTextDialog.h"

#include "dialogs/scripts/BlocksDialog.h"
#include "dialogs/scripts/ScriptManualDialog.h"
#include "engine/ui/text/Texts.h"
#include "services/FileTroubles.h"
#include "services/maps/ScriptSources.h"
#include "ui/popups/TextEditDialog.h"

namespace fg {

void ScriptTextDialog::Show(const std::shared_ptr<TextFileEntry>& script, Callback<> onChanged) {
    if (const auto blocks = BlockProject::Of(script->desc.guid())) return BlocksDialog::Show(nullptr, blocks);
    const auto change = [script, onChanged = std::move(onChanged)](const std::string& text) {
        if (text.empty()) return;
        if (!script->SetText(text)) FileTroubles::TellNotSaved();
        onChanged();
    };
    TextEditDialog::Show(script->Text(), false, !ScriptSources::FileOf(*script).empty(),
                         TextEditDialog::Result::Unowned(change), Callback<>::Unowned(&ScriptManualDialog::Show),
                         Callback<>::Unowned([] { BlocksDialog::Show(nullptr); }));
}

std::string ScriptTextDialog::About(const TextFileEntry& script) {
    const std::string fault = script.FindFault();
    if (!fault.empty()) return "<color=bad>" + fault + "</color>";
    if (BlockProject::Of(script.desc.guid())) return Texts::Get().Find("Blocks/MadeOf");
    const std::filesystem::path file = ScriptSources::FileOf(script);
    if (file.empty()) return Texts::Get().Find("Scripts/KeptHere");
    const char* trouble = ScriptSources::Read(file).trouble;
    return trouble ? "<color=bad>" + file.string() + ": " + Texts::Get().Find(trouble) + "</color>" : file.string();
}

}  // namespace fg
