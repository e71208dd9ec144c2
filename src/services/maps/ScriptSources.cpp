/*
 * Keeps scripts in step with text files that the player edits elsewhere. Follow notes the path for
 * a script's id in a JSON file, and FileOf looks it up. The save notice calls Update, which runs
 * the followed scripts of the open map and the library through Read and stores each text that has
 * changed.
 */
#include "services/maps/ScriptSources.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/base/Utf8.h"
#include "engine/files/Entries.h"
#include "engine/files/UserFiles.h"
#include "engine/ui/text/Texts.h"
#include "services/FileTroubles.h"
#include "services/maps/VirtualFolderDiskStore.h"

namespace fg {
namespace {

Entries Paths() {
    return Entries("/OutGame/ScriptFiles.json");
}

}  // namespace

ScriptSources::ScriptSources() {
    FarrowgateFacade::NOTIFY().AddListener(Notices::kSave, this, &ScriptSources::Update);
}

ScriptSources::Reading ScriptSources::Read(const std::filesystem::path& file) {
    constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
    std::optional<std::string> text = UserFiles::Read(file);
    std::error_code error;
    if (!text) return {.trouble = std::filesystem::exists(file, error) ? "Scripts/Unreadable" : "Scripts/Missing"};
    // Exactly 1048576 bytes still pass, and a byte order mark counts among them, as it is removed
    // only later.
    if (text->size() > TextFileEntry::kLongest) return {.trouble = "Scripts/TooLong"};
    // A zero byte is valid UTF-8, so it needs a check of its own.
    if (!IsUtf8(*text) || text->find('\0') != std::string::npos) return {.trouble = "Scripts/NoText"};
    if (text->starts_with(kByteOrderMark)) text->erase(0, kByteOrderMark.size());
    return {.text = std::move(*text)};
}

std::filesystem::path ScriptSources::FileOf(const TextFileEntry& script) {
    return Paths().GetText(script.desc.guid());
}

void ScriptSources::Follow(const TextFileEntry& script, const std::filesystem::path& file) {
    const std::string& guid = script.desc.guid();
    file.empty() ? Paths().Delete(guid) : Paths().SetText(guid, file.string());
}

void ScriptSources::Update() {
    for (const StorageArea area : {StorageArea::Runtime, StorageArea::GameLibrary}) {
        for (const auto& script : VirtualFolderDiskStore::ListTextFiles(area, nullptr)) {
            const std::filesystem::path file = FileOf(*script);
            if (file.empty()) continue;
            const auto [text, trouble] = Read(file);
            // With trouble the text is empty, so it must not replace what the script holds.
            if (!trouble && text != script->Text()) script->SetText(text);
            std::string& told = told_[script->desc.guid()];
            if (trouble && told != trouble)
                FileTroubles::Tell(fmt::format(fmt::runtime(Texts::Get().Find("Scripts/KeepsFormer")),
                                               script->DisplayName(), Texts::Get().Find(trouble)));
            // A good reading clears the note, so the same trouble is told again if it comes back
            // later.
            told = trouble ? trouble : "";
        }
    }
}

}  // namespace fg
