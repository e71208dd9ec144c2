#pragma once
#include <cstdint>
#include <memory>
#include <set>
#include <string>

#include "engine/objects/Callback.h"

namespace engine {

struct LanHost {
    std::string address;
    uint16_t port = 0;
    std::string info;  ///< what it advertises with
};

/// Finds open games on the local network, this machine included. Works within NetSession::Receive.
class LanDiscovery {
  public:
    static constexpr uint16_t kPort = 47'123;
    static constexpr size_t kLongestInfo = 400;  ///< bytes

    /// Hosts and searchers with different protocols don't see each other.
    explicit LanDiscovery(const std::string& protocol);
    ~LanDiscovery();

    /// Under which others in the local network reach this machine; empty without one.
    static std::string OwnAddress();

    /// Answers searchers from now on. Call it again with what has changed, or when there was no port for it; that is
    /// logged once.
    void Advertise(uint16_t port, std::string info);
    void StopAdvertising();

    /// Asks every second until StopSearching.
    void Search();
    void StopSearching();
    /// Once for every host that answers the present search, never for this one.
    Event<const LanHost&> onFound;

    /// For NetSession: `canJoin` tells whether the advertised game has room.
    void Update(bool canJoin);

  private:
    struct Socket;

    void Answer();
    void Ask();
    void ReadAnswers();

    uint32_t protocol_;
    uint64_t self_;  // by chance, to tell hosts apart and to know oneself
    std::unique_ptr<Socket> advertising_;
    std::unique_ptr<Socket> searching_;
    uint16_t port_ = 0;
    std::string info_;
    bool hasComplained_ = false;
    double nextAsk_ = 0;
    std::set<uint64_t> found_;
};

}  // namespace engine
