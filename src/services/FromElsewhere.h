#pragma once
#include <string>
#include <string_view>

#include "core/Common.h"

namespace fg {

// What other players, their devices and the servers send may be anything

constexpr size_t kLongestText = 8000;  ///< in bytes, of what players write about maps

/// No more of a text than a screen can show.
std::string Shortened(const std::string& text, size_t mostBytes);

/// Ids become names of files: letters, digits, "_" and "-", not too many.
bool IsSafeId(std::string_view id);

}  // namespace fg
