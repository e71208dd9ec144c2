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
    /// As a description has it.
    static std::string TimeText(std::chrono::system_clock::time_point time);
    /// What can be had now, from the game itself or from its author; nothing when nobody knows of one.
    std::optional<Proto_EGM_ModDesc> LatestDesc() const;
    bool HasNewerVersion() const;
    /// Scores on it count.
    bool IsRanked() const;
};

}  // namespace fg
