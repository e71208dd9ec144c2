#pragma once
#include <string>

#include "core/Common.h"

namespace engine {
class NetSession;
}

namespace fg {

/// Mistakes as players read them.
struct LocalizedErrors {
    /// The text of this key with the code in all its places. Without such a text, key and code.
    static std::string WithCode(const std::string& key, const std::string& code);
    /// "Something went wrong (Error_57019)."
    static std::string System(const std::string& code) { return WithCode("Manual/Error/SystemError", code); }
    /// Why a guest can't go on.
    static std::string HostGone(const engine::NetSession& session);
};

}  // namespace fg
