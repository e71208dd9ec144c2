#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Common.h"

namespace engine {
struct LanHost;
}

namespace fg {

/// A game of somebody else that one can ask to join.
struct LanHostInfo {
    static constexpr uint16_t kDefaultPort = 7777;  ///< hosts take the next free one when it is taken

    bool isFound = false;  ///< false when there is none: nobody answered, or the player typed no address
    std::string host;      ///< address or name
    uint16_t port = kDefaultPort;

    /// "TCP://192.168.0.5:7777"
    std::string ToText() const;
    /// The text of this key with the host in the place of "#Host#".
    std::string InText(const std::string& key) const;

    /// What the host of a game advertises with. `players` are the ids of those for whom the game is;
    /// none when it is for everybody.
    static std::string Advertisement(const std::vector<std::string>& players);
    /// Not found when the game is for others than the player of this device.
    static LanHostInfo FromAnswer(const LanHost& answer);
};

}  // namespace fg
