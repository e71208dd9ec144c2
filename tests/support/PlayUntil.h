#pragma once
#include <chrono>
#include <thread>
#include <vector>

#include "engine/net/NetSession.h"

namespace engine {

/// Plays a world with several sessions of this process until something comes true. False when it doesn't for a long
/// time.
template <class AnyWorld, class Condition>
bool PlayUntil(AnyWorld& world, const std::vector<NetSession*>& sessions, Condition isTrue) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!isTrue() && std::chrono::steady_clock::now() < end) {
        for (NetSession* session : sessions) session->Receive();
        world.Frame(0.01f);
        for (NetSession* session : sessions) session->Send();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return isTrue();
}

}  // namespace engine
