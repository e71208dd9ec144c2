#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct NetSettings;

/// Streams of messages over TCP, served by a thread of its own. It greets peers, cuts their bytes into messages,
/// notices who is dead, floods us or falls behind, and tells it all on the main thread when asked.
class TcpLinks {
  public:
    // Why links are closed
    static constexpr const char* kLeft = "it left";  ///< the peer has ended it
    static constexpr const char* kOtherProtocol = "it speaks another protocol";

    struct Event {
        enum class Kind { Opened, Message, RoundTrip, Closed };
        Kind kind;
        uint32_t link;
        std::string data;  ///< the message, the address from which somebody has come, or why it was closed
        float seconds = 0;
    };

    /// With a door, whoever comes is a stranger until Admit: he may say little and has not much time.
    TcpLinks(const NetSettings& settings, bool hasDoor);
    /// What was sent still goes out, if the peers take it within a moment.
    ~TcpLinks();

    /// Takes the next free port when this one is taken, and any when many are; nothing when there is none.
    std::optional<uint16_t> Listen(uint16_t port);
    /// Opened or Closed follows.
    uint32_t Connect(const std::string& address, uint16_t port);
    /// Messages that AppendMessage put together.
    void Send(uint32_t link, std::string messages);
    void Admit(uint32_t link);
    /// Who makes way for a newcomer when all places are taken: of the admitted ones the latest from where most have
    /// come, so that one machine can't take them all. 0 when they are shared fairly already. Without a link, the
    /// newcomer is from elsewhere.
    uint32_t FindSurplus(uint32_t newcomer = 0) const;
    size_t CountAdmitted() const { return admitted_.size(); }
    /// Closed follows, and nothing else; what was sent still goes out.
    void Close(uint32_t link, const std::string& reason);

    /// What happened since the last call, in order.
    std::vector<Event> TakeEvents();
    /// There was no time for those from `first` on: they are the next that are taken.
    void PutBack(std::vector<Event> events, size_t first);

    /// The first byte of a message must be kFirstKind or more.
    static void AppendMessage(std::string& messages, std::string_view message);
    static constexpr uint8_t kFirstKind = 2;

  private:
    struct Link;
    struct Thread;
    std::unique_ptr<Thread> thread_;
    std::vector<Event> putBack_;
    uint32_t nextLink_ = 1;
    std::map<uint32_t, std::string> origins_;  // addresses of all that are open, the first first
    std::set<uint32_t> admitted_;
};

}  // namespace engine
