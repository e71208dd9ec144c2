/*
 * Lets games on a local network find each other through short UDP datagrams. A searcher broadcasts
 * a question once a second; an advertising game answers straight to the sender with its id, port
 * and info, and the searcher reports new ids through onFound. Both sides use non-blocking sockets
 * that Update polls, so nothing is read or sent between its calls. Each socket exists while its
 * side is active, and its pointer doubles as the flag for that.
 */
#include "engine/net/LanDiscovery.h"

#include <ifaddrs.h>
#include <net/if.h>

#define ASIO_STANDALONE
#include <asio/io_context.hpp>
#include <asio/ip/udp.hpp>
#include <chrono>
#include <random>

#include "engine/net/NetSession.h"
#include "engine/net/Wire.h"

namespace engine {
namespace {

using asio::ip::udp;

constexpr uint32_t kQuestion = 0x3F4E4746;
constexpr uint32_t kAnswer = 0x214E4746;
// Bounds the work of one Update for each side: what is left waits in the socket for the next one.
constexpr int kMostAFrame = 64;  // datagrams
constexpr size_t kMostHosts = 100;

// The steady clock doesn't jump when the system time is set, so the wait between questions keeps
// its length.
double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// Calls visit(own address, broadcast address) for each network that the machine is in.
template <class Visit>
void ForEachNetwork(Visit visit) {
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return;
    const auto read = [](const sockaddr* address) {
        return asio::ip::address_v4(ntohl(reinterpret_cast<const sockaddr_in*>(address)->sin_addr.s_addr));
    };
    for (const ifaddrs* each = list; each; each = each->ifa_next) {
        // Loopback and point-to-point links lack IFF_BROADCAST and drop out here; an interface may
        // also have no address at all.
        if (!each->ifa_addr || each->ifa_addr->sa_family != AF_INET || !(each->ifa_flags & IFF_BROADCAST)) continue;
        if (each->ifa_broadaddr) visit(read(each->ifa_addr), read(each->ifa_broadaddr));
    }
    freeifaddrs(list);
}

/// Where a question reaches everybody: the broadcast address of each network, and the machine itself.
std::vector<asio::ip::address_v4> Everybody() {
    std::vector<asio::ip::address_v4> all{asio::ip::address_v4({127, 255, 255, 255})};
    ForEachNetwork([&](auto, auto broadcast) { all.push_back(broadcast); });
    return all;
}

}  // namespace

struct LanDiscovery::Socket {
    asio::io_context io;
    udp::socket channel{io};
    std::array<char, 1024> buffer;
    udp::endpoint sender;

    /// Several programs on one machine may listen on the same port. Gives what is wrong.
    asio::error_code Open(uint16_t port) {
        asio::error_code error;
        channel.open(udp::v4(), error);
        if (!error) channel.set_option(asio::socket_base::reuse_address(true), error);
        if (!error) channel.set_option(asio::socket_base::broadcast(true), error);
        if (!error) channel.bind({udp::v4(), port}, error);
        if (!error) channel.non_blocking(true, error);
        return error;
    }
    // Null when nothing waits, as the socket doesn't block, and on any other error. Each call
    // overwrites buffer and sender, so use both before the next.
    std::optional<WireReader> Receive() {
        asio::error_code error;
        size_t size = channel.receive_from(asio::buffer(buffer), sender, 0, error);
        if (error) return std::nullopt;
        return WireReader({buffer.data(), size});
    }
    void Send(const WireWriter& writer, const udp::endpoint& to) {
        asio::error_code ignored;
        channel.send_to(asio::buffer(writer.Data()), to, 0, ignored);
    }
};

LanDiscovery::LanDiscovery(const std::string& protocol)
    : protocol_(detail::HashName(protocol)), self_(uint64_t{std::random_device{}()} << 32 | std::random_device{}()) {}

LanDiscovery::~LanDiscovery() = default;

std::string LanDiscovery::OwnAddress() {
    std::string first;
    ForEachNetwork([&](auto own, auto) {
        if (first.empty()) first = own.to_string();
    });
    return first;
}

void LanDiscovery::Advertise(uint16_t port, std::string info) {
    port_ = port;
    info_ = std::move(info);
    info_.resize(std::min(info_.size(), kLongestInfo));
    // An open socket is kept; Answer sends the new port and info from the next question on.
    if (advertising_) return;
    advertising_ = std::make_unique<Socket>();
    const asio::error_code error = advertising_->Open(kPort);
    // Without the socket the next Advertise tries again.
    if (error) advertising_.reset();
    if (error && !std::exchange(hasComplained_, true)) Log::Error("nobody will find this game: {}", error.message());
}

void LanDiscovery::StopAdvertising() {
    advertising_.reset();
}

void LanDiscovery::Search() {
    found_.clear();
    // Zero makes the next Update ask at once, and the emptied found_ lets hosts already known be
    // reported again.
    nextAsk_ = 0;
    if (searching_) return;
    searching_ = std::make_unique<Socket>();
    // Port 0 lets the system choose a free one; answers come back to it because hosts reply to the
    // sender.
    const asio::error_code error = searching_->Open(0);
    if (!error) return;
    searching_.reset();
    Log::Error("no game can be searched for: {}", error.message());
}

void LanDiscovery::StopSearching() {
    searching_.reset();
}

void LanDiscovery::Update(bool canJoin) {
    if (advertising_ && canJoin) Answer();
    if (searching_) Ask();
    if (searching_) ReadAnswers();
}

void LanDiscovery::Answer() {
    for (int i = 0; i < kMostAFrame; ++i) {
        std::optional<WireReader> question = advertising_->Receive();
        if (!question) return;
        if (question->Get<uint32_t>() != kQuestion || question->Get<uint32_t>() != protocol_) continue;
        WireWriter answer;
        answer(kAnswer, protocol_, self_, port_, info_);
        advertising_->Send(answer, advertising_->sender);
    }
}

void LanDiscovery::Ask() {
    if (Now() < nextAsk_) return;
    nextAsk_ = Now() + 1;
    WireWriter question;
    question(kQuestion, protocol_);
    for (const auto& address : Everybody()) searching_->Send(question, {address, kPort});
}

void LanDiscovery::ReadAnswers() {
    for (int i = 0; i < kMostAFrame && searching_; ++i) {  // a listener may end the search
        std::optional<WireReader> answer = searching_->Receive();
        if (!answer) return;
        if (answer->Get<uint32_t>() != kAnswer || answer->Get<uint32_t>() != protocol_) continue;
        auto host = answer->Get<uint64_t>();
        // Braces evaluate from left to right, so the port is read before the info, as Answer wrote
        // them.
        LanHost found{searching_->sender.address().to_string(), answer->Get<uint16_t>(), answer->Get<std::string>()};
        if (!answer->IsComplete() || found.port == 0 || host == self_) continue;
        // A host reached over two networks answers twice with one id, and the second insert fails,
        // so the first address stands. At 100 hosts new ones are dropped until the next Search.
        if (found_.size() < kMostHosts && found_.insert(host).second) onFound(found);
    }
}

}  // namespace engine
