#pragma once
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace fg {

/// How many messages may lie in one another below the outermost; readers refuse what goes deeper.
inline constexpr int kDeepestMessage = 100;

/// The bytes of a message, such that they can be read again. What would prevent it is mended in the message first and
/// logged: text that isn't UTF-8 gets U+FFFD, numbers that are none become 0, and what lies too deep is left out.
std::string WriteMessage(google::protobuf::Message& message);

/// Reads all or nothing, for what comes over the network and for single records. When the bytes aren't such a message,
/// logs it after `name` and leaves the message empty. Single-precision numbers that are none read as 0.
bool ReadMessage(std::string_view bytes, google::protobuf::Message& message, std::string_view name);

enum class StoredState {
    Whole,
    Damaged,     ///< parts are missing: keep the file aside before it is written anew
    Unreadable,  ///< nothing could be read, the message is empty: keep the file aside too
};

/// Reads a file as far as it goes: fields and list entries of the outermost message that can't be read are logged after
/// `name` and left out.
StoredState ReadStoredMessage(std::string_view bytes, google::protobuf::Message& message, std::string_view name);

}  // namespace fg
