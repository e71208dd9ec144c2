#pragma once
#include <string>
#include <string_view>

#include "core/Common.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// A map as it is handed on: its description, and an archive of everything that belongs to it.
struct ModPackage {
    Proto_EGM_ModDesc desc;
    std::string archive;  ///< the bytes of a zip file

    /// The archive becomes `folder` + "/Mod", the description `folder` + "/ID.mod". Games that were saved in an older
    /// package move to the new one; it brings none itself. The description comes last: as long as it is missing or old,
    /// the map counts as not installed. False when it can't be done, or when the archive holds another map or
    /// none that can be played; what was there is whole then.
    bool Install(const std::string& folder);

    /// Under which it can be downloaded.
    static std::string FileName(const std::string& id, int version) {
        return fmt::format("Mod_{}_{}.mod", id, version);
    }
    /// Of its picture in RemoteImageCache.
    static std::string PictureKey(const Proto_EGM_ModDesc& desc) {
        return fmt::format("Preview_{}_{}", desc.mod_id(), desc.version());
    }
    /// Whether an unpacked one holds this map, and what it begins with can be read.
    static bool IsWhole(const std::string& folder, const std::string& id);
};

}  // namespace fg
