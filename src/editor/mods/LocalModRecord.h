#pragma once
#include <chrono>
#include <optional>
#include <string>

#include "core/Common.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// A map that is installed on this device. Its package lies in `folder` + "/Mod".
struct LocalModRecord {
    Proto_EGM_ModDesc desc;
    std::string folder;  ///< in Storage; holds the description, `name` + ".mod"
    std::string name;

    /// Of its last change; the beginning of 1970 when the description has no date.
    std::chrono::system_clock::time_point UpdateTime() const;
    /// The game has come with a newer version since.
    bool HasNewerVersion() const;
    bool IsRanked() const { return desc.islocal() || desc.ishaverank(); }
};

}  // namespace fg
