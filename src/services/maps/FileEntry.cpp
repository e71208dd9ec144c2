#include "services/maps/FileEntry.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"

namespace fg {
namespace {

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
    return Storage::Get().Write(FilePath(".desc"), WriteMessage(desc));
}

}  // namespace fg
