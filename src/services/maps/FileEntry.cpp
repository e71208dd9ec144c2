/*
 * Keeps an entry's description in two files with the same bytes, the .desc and a .desc.copy beside
 * it. ReadDesc tries them in this order and mends the first from the second, so that a description
 * outlives damage to one of them.
 */
#include "services/maps/FileEntry.h"

#include "core/FGLog.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"

namespace fg {
namespace {

constexpr const char* kCopy = ".copy";

// Texts that aren't keys of the table, such as names that players typed, come back as they are.
std::string InPlayersLanguage(const std::string& text) {
    return Texts::Get().Has(text) ? Texts::Get().Find(text) : text;
}

}  // namespace

std::string FileEntry::FilePath(std::string_view extension) const {
    return folder + "/" + name + std::string(extension);
}

std::string FileEntry::DisplayName() const {
    return InPlayersLanguage(desc.name());
}

std::string FileEntry::DisplayDesc() const {
    return InPlayersLanguage(desc.desc());
}

bool FileEntry::SaveDesc() {
    date = std::chrono::system_clock::now();
    const std::string bytes = WriteMessage(desc), path = FilePath(".desc");
    // If the first write fails, the copy isn't touched and still holds the former description.
    return Storage::Get().Write(path, bytes) && Storage::Get().Write(path + kCopy, bytes);
}

bool FileEntry::DeleteDesc() {
    const std::string path = FilePath(".desc");
    return Storage::Get().Delete(path) && Storage::Get().Delete(path + kCopy);
}

std::optional<Proto_EGM_FileDesc> FileEntry::ReadDesc(const std::string& path) {
    Storage& storage = Storage::Get();
    for (const std::string& file : {path, path + kCopy}) {
        const std::optional<std::string> bytes = storage.FileExists(file) ? storage.Read(file) : std::nullopt;
        Proto_EGM_FileDesc desc;
        if (!bytes || !ReadMessage(*bytes, desc, file)) continue;
        // Bytes can be read as a message and still be of no use: only a save may lack an id. The
        // loop then goes on to the copy.
        if (desc.guid().empty() && desc.type() != kSave) {
            FGLog::LogError("Error_96340: {} describes nothing", file);
            continue;
        }
        if (file != path) storage.Write(path, *bytes);
        return desc;
    }
    // Reached when neither file gave a description, also when neither exists.
    storage.KeepAside(path);
    storage.Delete(path + kCopy);
    return std::nullopt;
}

}  // namespace fg
