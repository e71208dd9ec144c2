#pragma once
#include <chrono>
#include <optional>
#include <string>

#include "core/Common.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// The date of a description; the beginning of 1970 when it has none.
std::chrono::system_clock::time_point UpdateTime(const Proto_EGM_ModDesc& desc);
void SetUpdateTime(Proto_EGM_ModDesc& desc, std::chrono::system_clock::time_point time);

/// A map that is installed on this device. Its package lies in `folder` + "/Mod".
struct LocalModRecord {
    Proto_EGM_ModDesc desc;
    std::string folder;  ///< in Storage; holds the description, `name` + ".mod"
    std::string name;

    /// What can be had now, from the game itself or from its author; nothing when nobody knows of one.
    std::optional<Proto_EGM_ModDesc> LatestDesc() const;
    /// For one without its land, any version is.
    bool HasNewerVersion() const;
    /// False when its land was damaged.
    bool IsPlayable() const;
    /// Its author has taken it back.
    bool IsGone() const;
    /// Scores on it count.
    bool IsRanked() const;
};

}  // namespace fg
