#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/Common.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// The maps that come with the game: packed from assets/maps/ when it is built.
class BuiltInMaps {
  public:
    static std::vector<std::string> List();
    /// Nothing when there is none of this id, or it is damaged.
    static std::optional<Proto_EGM_ModDesc> ReadDesc(const std::string& id);

    /// See ModPackage::Install.
    static bool Install(const std::string& id, const std::string& folder);

    // The assets, by id
    static std::string DescAsset(const std::string& id);
    static std::string PackageAsset(const std::string& id);
};

}  // namespace fg
