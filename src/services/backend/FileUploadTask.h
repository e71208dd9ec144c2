#pragma once
#include <string>

#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

/// Brings a file to the storage from which others download it, with a token that the backend gives for this one file.
struct FileUploadTask {
    /// False when that fails; the player knows why then.
    static Routine<bool> Upload(std::string fileName, std::string bucket, std::string bytes);
};

}  // namespace fg
