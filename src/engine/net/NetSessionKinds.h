#pragma once
#include "engine/net/NetSession.h"
#include "engine/net/TcpLinks.h"

namespace engine {

/// How each of a session's messages begins.
enum class NetSession::Kind : uint8_t {
    Ready = TcpLinks::kFirstKind,  // to the server
    NotReady,                      // to a client
    Spawn,
    Unspawn,
    Changes,  // both ways; those to a client begin with their moment
    Call,
    Message,  // both ways
    Relay,    // both ways
};

template <class... Values>
std::string Packed(const Values&... values) {
    WireWriter writer;
    writer(values...);
    return writer.Take();
}

}  // namespace engine
