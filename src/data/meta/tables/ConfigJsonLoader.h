#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

#include "core/Common.h"

namespace fg {

/// Packed design assets. All of these throw std::runtime_error with the file's name and the reason.
class ConfigJsonLoader {
  public:
    static nlohmann::json LoadJson(std::string_view resourcePath);
    /// What LoadJson reads.
    static std::string Pack(const nlohmann::json& json);
};

}  // namespace fg
