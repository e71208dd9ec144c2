#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Lower-case, two digits a byte.
std::string ToHex(std::string_view bytes);
/// Nothing when the text isn't whole bytes in hexadecimal digits of either case.
std::optional<std::string> FromHex(std::string_view digits);

/// 32 lower-case hexadecimal digits. For names and comparisons, not for secrets.
std::string Md5(std::string_view content);

/// 64 lower-case hexadecimal digits that only who knows the secret can make for that text.
std::string Sign(std::string_view text, std::string_view secret);

/// 32 random lower-case hexadecimal digits; independent of the seed of the game.
std::string NewGuid();

}  // namespace engine
