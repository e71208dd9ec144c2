#include "services/FileEntry.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"

namespace fg {

std::string FileEntry::FilePath(std::string_view extension) const {
    return folder + "/" + name + std::string(extension);
}

std::string FileEntry::DisplayName() const {
    return Texts::Get().Has(desc.name()) ? Texts::Get().Find(desc.name()) : desc.name();
}

bool FileEntry::SaveDesc() {
    date = std::chrono::system_clock::now();
    return Storage::Get().Write(FilePath(".desc"), WriteMessage(desc));
}

}  // namespace fg
