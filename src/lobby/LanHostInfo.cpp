#include "lobby/LanHostInfo.h"

#include "engine/base/StringHash.h"
#include "engine/net/LanDiscovery.h"
#include "engine/net/Wire.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"

namespace fg {
namespace {

struct Advertised {
    std::string hostTag;           // in bytes, for there isn't much room
    std::vector<int32_t> players;  // hashes of their ids
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(hostTag, players);
    }
};

/// Whether we are one of its players. Games that were saved before guests had an id from their host know them by that
/// of their own games.
bool IsForUs(const Advertised& game) {
    const AccountStore& account = AccountStore::Get();
    const int32_t asGuest = StringHash(AccountStore::PlayerIdOfSeat(account.SeatKey(ToHex(game.hostTag))));
    const int32_t asHost = StringHash(AccountStore::PlayerIdOf(account.AccountId()));
    const auto isOurs = [&](int32_t player) { return player == asGuest || player == asHost; };
    return game.players.empty() || std::ranges::any_of(game.players, isOurs);
}

}  // namespace

std::string LanHostInfo::ToText() const {
    return fmt::format("TCP://{}:{}", host, port);
}

std::string LanHostInfo::InText(const std::string& key) const {
    return Texts::Fill(Texts::Get().Find(key), "#Host#", ToText());
}

std::string LanHostInfo::Advertisement(const std::vector<std::string>& players) {
    Advertised advertised{.hostTag = FromHex(AccountStore::Get().OwnHostTag()).value_or("")};
    for (const std::string& player : players) advertised.players.push_back(StringHash(player));
    WireWriter writer;
    writer(advertised);
    return writer.Take();
}

LanHostInfo LanHostInfo::FromAnswer(const LanHost& answer) {
    Advertised advertised;
    if (!ReadWire(answer.info, advertised)) return {};
    return {.isFound = IsForUs(advertised), .host = answer.address, .port = answer.port};
}

}  // namespace fg
