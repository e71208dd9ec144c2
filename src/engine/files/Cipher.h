#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Protects built-in resources with AES. Any thread.

/// The same content and password give the same bytes, so that packing twice changes no file.
std::string Encrypt(std::string_view content, std::string_view password);

/// Nothing for a wrong password and for anything that `Encrypt` didn't make or that was changed since.
std::optional<std::string> Decrypt(std::string_view encrypted, std::string_view password);

}  // namespace engine
