/*
 * Starts the program's session and, if a Drive exists by then, registers a function that reports
 * the session's state as JSON.
 */
#include "engine/net/Net.h"

#include <nlohmann/json.hpp>

#include "engine/drive/Drive.h"

namespace engine {

Net::Net(NetSettings settings) : NetSession(std::move(settings)) {
    if (!Drive::Exists()) return;
    Drive::Get().AddState([this](nlohmann::json& state) {
        // The server is asked for first, so a host with its own client shows as "host".
        state["network"] = {{"role", IsServer()   ? "host"
                                     : IsClient() ? "client"
                                                  : "none"},
                            {"connected", IsConnected()},
                            {"port", Port()},
                            {"connections", Connections().size()},
                            {"ping", std::lround(RoundTrip() * 1000)}};
    });
}

}  // namespace engine
