/*
 * Runs TCP links on one network thread and hands what happens on them to the main thread as a
 * queue of events. Calls that touch a link are posted to that thread and look it up by number
 * there, so sockets and the map of links need no lock; only the events and what is counted about
 * them are shared, under a mutex. Received bytes go through Read, TakeMessages and Take to Push,
 * and TakeEvents collects them. Sent bytes go through Send and Write. A link ends in Drop, at once
 * or after the farewell that Close begins.
 */
#include "engine/net/TcpLinks.h"

#include <zlib.h>

#define ASIO_STANDALONE
#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/net/NetSession.h"
#include "engine/net/Wire.h"

namespace engine {
namespace {

using asio::ip::tcp;
using Time = std::chrono::steady_clock;

constexpr uint8_t kPing = 0;  // a second byte says that whoever sends it can read packed messages: guests do
constexpr uint8_t kPong = 1;
constexpr uint8_t kPacked = 255;        // holds one message
constexpr size_t kWorthPacking = 1024;  // bytes
constexpr size_t kReadAtOnce = 64 * 1024;
constexpr size_t kMostUnread = 16 * 1024 * 1024;  // bytes that the main thread hasn't taken; then reading rests
constexpr int kPortsToTry = 20;

// Of strangers
constexpr size_t kLargestQuestion = 1024;
constexpr size_t kLongestAnswers = 64 * 1024;
constexpr double kQuestionsASecond = 20;

constexpr auto kFarewell = std::chrono::milliseconds(250);  // at the end of the program
constexpr double kLongestFarewell = 2;                      // of a single link, in seconds

double SecondsSince(Time::time_point then) {
    return std::chrono::duration<double>(Time::now() - then).count();
}

/// Its size, and the message deflated; the message itself when that isn't smaller.
std::string Pack(std::string_view message) {
    // The header is the kind and the size as a varint: FF D0 0F for 2000 bytes, so the deflated
    // bytes begin at 3.
    WireWriter writer;
    writer(kPacked, static_cast<uint32_t>(message.size()));
    std::string packed = writer.Take();
    const size_t header = packed.size();
    // The most room that deflating can need. compress then sets `size` to what it used, and the
    // second resize cuts off the rest.
    uLongf size = compressBound(message.size());
    packed.resize(header + size);
    compress(reinterpret_cast<Bytef*>(packed.data() + header), &size, reinterpret_cast<const Bytef*>(message.data()),
             message.size());
    packed.resize(header + size);
    return packed.size() < message.size() ? packed : std::string(message);
}

/// Nothing when it can't be read, or is larger than that.
std::optional<std::string> Unpack(std::string_view packed, size_t largest) {
    WireReader reader(packed.substr(1));
    uLongf size = reader.Get<uint32_t>();
    // Checked before memory is taken for the message, so that a few bytes can't make us reserve
    // gigabytes.
    if (reader.HasFailed() || size > largest) return std::nullopt;
    const std::string_view deflated = reader.Bytes(reader.Remaining());
    std::string message(size, 0);
    const bool isRead = uncompress(reinterpret_cast<Bytef*>(message.data()), &size,
                                   reinterpret_cast<const Bytef*>(deflated.data()), deflated.size()) == Z_OK;
    // uncompress sets `size` to what came out. A message shorter than announced is refused here; a
    // longer one has failed already for lack of room.
    return isRead && size == message.size() ? std::optional(std::move(message)) : std::nullopt;
}

/// What both sides say first.
std::string Greeting(const std::string& protocol) {
    // Eight bytes with no size in front, so TakeMessages must compare them before it looks for
    // messages.
    uint32_t hash = detail::HashName(protocol);
    return std::string("FGN1") + std::string(reinterpret_cast<const char*>(&hash), sizeof(hash));
}

}  // namespace

// Pending handlers hold a shared_ptr to it, so its socket and buffers outlive the removal from
// `links` until the last of them has run.
struct TcpLinks::Link {
    Link(asio::io_context& io, uint32_t number) : socket(io), id(number) {}

    tcp::socket socket;
    std::string origin;  // the peer's address
    uint32_t id;
    bool isAccepted = false;  // came to us
    bool isStranger = false;
    bool isGreeted = false;
    bool isLeaving = false;  // closed for the main thread; the rest is being sent
    bool isResting = false;  // not reading
    bool readsPacked = false;
    Time::time_point leftAt;

    // Received but not used yet. After TakeMessages only an unfinished greeting or message is
    // left.
    std::string in;
    std::vector<char> chunk = std::vector<char>(kReadAtOnce);
    // The front is being written and has to stay where it is until that ends; push_back on a deque
    // doesn't move it.
    std::deque<std::string> out;
    size_t unsent = 0;

    const Time::time_point begun = Time::now();
    // Counts from the creation of the link, so an attempt to connect that gets no answer runs into
    // the time-out too.
    Time::time_point lastHeard = Time::now();
    Time::time_point pingSentAt;
    bool isPinging = false;
    // In seconds, smoothed; 0 until the first pong.
    float roundTrip = 0;
    double messagesLeft = 0;  // that it may send for now
    double bytesLeft = 0;
};

/// Everything but `events` and what stands with it belongs to the network thread.
struct TcpLinks::Thread {
    using LinkPtr = std::shared_ptr<Link>;

    Thread(const NetSettings& s, bool door)
        : settings(s), hasDoor(door), greeting(Greeting(s.protocol)), acceptor(io), heartbeat(io) {
        // Posted before the thread starts, because run() returns at once when there is nothing to
        // do. From then on the timer of Beat keeps it going.
        asio::post(io, [this] { Beat(); });
        thread = std::thread([this] { io.run(); });
    }
    // join returns when run() has no work left: Leave closes the acceptor and sees to it that the
    // links and the timer end. Whatever was posted earlier runs first, so its pointer to this
    // object still holds.
    ~Thread() {
        asio::post(io, [this] { Leave(); });
        thread.join();
    }

    void Leave() {
        asio::error_code ignored;
        acceptor.close(ignored);
        isLeaving = true;
        // Over a copy, since Close drops links that haven't greeted, and that erases them from
        // `links`.
        for (auto& [id, link] : std::map(links)) Close(link, "");
        // The new time also cancels the wait of Beat, so from here on the timer serves the
        // farewell only.
        heartbeat.expires_after(kFarewell);
        heartbeat.async_wait([this](asio::error_code error) {
            if (error) return;
            for (auto& [id, link] : std::map(links)) Drop(link, "");
        });
        // Nobody to wait for. Otherwise Drop cancels the timer when the last link goes, and the
        // program ends sooner than kFarewell.
        if (links.empty()) heartbeat.cancel();
    }

    void Push(Event event) {
        std::lock_guard lock(mutex);
        // Counted before the move empties the event. IsFull compares this sum with kMostUnread.
        unread[event.link] += event.data.size();
        events.push_back(std::move(event));
    }

    void Accept() {
        acceptor.async_accept([this](asio::error_code error, tcp::socket socket) {
            // Closing the acceptor ends the chain here; after other errors the next accept is
            // started as usual.
            if (isLeaving || error == asio::error::operation_aborted) return;
            if (hasDoor) MakeRoomForStranger();
            // With a door, MakeRoomForStranger has set the limit already. Without one, a
            // connection too many is closed when `socket` goes out of scope.
            if (!error && (hasDoor || links.size() < settings.mostConnections)) {
                auto link = std::make_shared<Link>(io, nextAccepted++);
                link->socket = std::move(socket);
                asio::error_code isGone;
                // With an error code this doesn't throw when the peer has gone again already.
                link->origin = link->socket.remote_endpoint(isGone).address().to_string();
                link->isAccepted = true;
                link->isStranger = hasDoor;
                // The allowance starts at 0, and the first message may come before the next Beat.
                GrantMessages(*link, 1);
                links[link->id] = link;
                Begin(link);
            }
            Accept();
        });
    }

    /// From where most have come, the first goes: one machine can't keep the others out.
    void MakeRoomForStranger() {
        std::map<std::string, std::vector<LinkPtr>> origins;
        size_t count = 0;
        for (const auto& [id, link] : links) {
            if (!link->isStranger) continue;
            origins[link->origin].push_back(link);
            ++count;
        }
        if (count < settings.mostStrangers) return;
        // With 2 strangers from A and 1 from B and room for 3, A is the busiest. Its front is its
        // oldest, because `links` is sorted by number and the numbers of accepted links rise.
        auto busiest = std::ranges::max_element(origins, {}, [](const auto& each) { return each.second.size(); });
        Drop(busiest->second.front(), "others want to come in");
    }

    // Lifts the limits for strangers on size, rate, queue and patience. The grant at the new rate
    // lets it speak at once instead of after the next Beat.
    void Admit(Link& link) {
        link.isStranger = false;
        GrantMessages(link, 1);
    }

    /// What it may send within so many seconds; nobody saves up more than for two.
    void GrantMessages(Link& link, double seconds) const {
        const double messages = link.isStranger ? kQuestionsASecond : settings.mostMessagesASecond;
        // A stranger with 35 messages left gets 20 for a second, but ends at 40, not 55.
        link.messagesLeft = std::min(link.messagesLeft + messages * seconds, messages * 2);
        link.bytesLeft =
            std::min(link.bytesLeft + settings.mostBytesASecond * seconds, settings.mostBytesASecond * 2.0);
    }

    void Connect(const LinkPtr& link, const std::string& address, uint16_t port) {
        // Entered before the connection stands, so that Close finds it and Beat can end it while
        // it is still being made.
        links[link->id] = link;
        asio::error_code isName;
        auto number = asio::ip::make_address(address, isName);
        if (!isName) return ConnectToOne(link, std::array{tcp::endpoint(number, port)});
        // Without a connection to the internet that can take half a minute, and nothing ends it: nobody waits for it.
        std::thread([this, alive = shared, id = link->id, address, port] {
            // The blocking search gets a context of its own. The thread may outlive this object,
            // so it holds on to `shared` and touches nothing else of ours until the posted part
            // runs.
            asio::io_context own;
            asio::error_code error;
            auto found = tcp::resolver(own).resolve(address, std::to_string(port), error);
            asio::post(*alive, [this, id, error, found] {  // never runs when we have ended
                // Looked up again, since the link may have been closed or timed out during the
                // search.
                auto waiting = links.find(id);
                if (waiting == links.end()) return;
                if (error) return Drop(waiting->second, error.message());
                ConnectToOne(waiting->second, found);
            });
        }).detach();
    }

    template <class Ends>
    void ConnectToOne(const LinkPtr& link, const Ends& ends) {
        // Tries the addresses in turn until one answers; the error is that of the whole attempt.
        asio::async_connect(link->socket, ends, [this, link](asio::error_code error, const tcp::endpoint&) {
            if (error) return Drop(link, error.message());
            Begin(link);
        });
    }

    // Both sides greet without waiting for the other. no_delay sends small messages at once
    // instead of collecting them, which would also spoil the measured round trip.
    void Begin(const LinkPtr& link) {
        asio::error_code ignored;
        link->socket.set_option(tcp::no_delay(true), ignored);
        Send(link, greeting);
        Read(link);
    }

    // --- Reading

    void Read(const LinkPtr& link) {
        link->socket.async_read_some(asio::buffer(link->chunk), [this, link](asio::error_code error, size_t count) {
            if (error) return Drop(link, error == asio::error::eof ? kLeft : error.message());
            // Any bytes count as a sign of life, not just pongs.
            link->lastHeard = Time::now();
            // What still comes on a link that is leaving is thrown away, but reading goes on,
            // because only that shows when the peer has closed its side.
            if (!link->isLeaving) {
                link->in.append(link->chunk.data(), count);
                if (!TakeMessages(link)) return;
                link->isResting = IsFull(*link);
            }
            // Without a new read the system's buffers fill up, and TCP slows the peer down. ReadOn
            // or Close starts reading again.
            if (!link->isResting) Read(link);
        });
    }

    bool IsFull(const Link& link) {
        std::lock_guard lock(mutex);
        auto found = unread.find(link.id);
        const bool isFull = found != unread.end() && found->second > kMostUnread;
        // Tells TakeEvents to post ReadOn. That can't run before the handler that called us has
        // set isResting, since both run on this thread.
        hasResting |= isFull;
        return isFull;
    }

    void ReadOn() {
        for (auto& [id, link] : std::map(links)) {
            // Close may have started reading again already; a second read at the same time would
            // mix up `chunk`.
            if (!link->isResting) continue;
            link->isResting = false;
            // While it rested we didn't listen, so that time must not count as silence.
            link->lastHeard = Time::now();
            Read(link);
        }
    }

    /// False when the link was dropped for what it sent.
    bool TakeMessages(const LinkPtr& link) {
        // A view into `in`, which therefore must not change before the erase at the end.
        std::string_view rest = link->in;
        if (!link->isGreeted) {
            // Compares as much as has come: after three bytes only the first three, so a wrong
            // protocol is noticed without waiting for all eight.
            std::string_view begun = rest.substr(0, greeting.size());
            if (begun != std::string_view(greeting).substr(0, begun.size())) {
                Drop(link, kOtherProtocol);
                return false;
            }
            // The bytes stay in `in` and are compared again together with the next ones.
            if (begun.size() < greeting.size()) return true;
            rest.remove_prefix(greeting.size());
            link->isGreeted = true;
            // Pushed before the messages are cut, so the main thread hears of the link before
            // anything it says.
            Push({Event::Kind::Opened, link->id, link->origin});
            Ping(link);
        }
        size_t largest = link->isStranger   ? kLargestQuestion
                         : link->isAccepted ? settings.largestFromClient
                                            : settings.largestMessage;
        while (!rest.empty()) {
            size_t header = 0;
            size_t size = 0;
            if (!ReadSize(rest, header, size)) break;
            // Take reads the first byte, so an empty message isn't allowed. One too large is
            // refused by its size alone, before its bytes pile up here.
            if (size == 0 || size > largest) {
                Drop(link, "it announced a message of " + std::to_string(size) + " bytes");
                return false;
            }
            if (rest.size() < header + size) break;
            if (!Take(link, rest.substr(header, size))) return false;
            rest.remove_prefix(header + size);
        }
        // Removes what was used up, the greeting included, in one go instead of once for each
        // message.
        link->in.erase(0, link->in.size() - rest.size());
        return true;
    }

    /// False while the size isn't complete.
    static bool ReadSize(std::string_view bytes, size_t& header, size_t& size) {
        for (int shift = 0; header < bytes.size(); shift += 7) {
            auto byte = static_cast<uint8_t>(bytes[header++]);
            // Five bytes have shifts 0 to 28. A sixth would have 35, so the size becomes one that
            // TakeMessages refuses instead of waiting for more.
            if (shift > 28) {
                size = SIZE_MAX;
                return true;
            }
            size |= static_cast<size_t>(byte & 0x7F) << shift;
            if (byte < 0x80) return true;
        }
        return false;
    }

    bool Take(const LinkPtr& link, std::string_view message) {
        link->messagesLeft -= 1;
        link->bytesLeft -= static_cast<double>(message.size());
        // Only those who came to us are limited. With 20 messages granted the twentieth leaves 0
        // and passes; the twenty-first leaves -1 and ends the link.
        if (link->isAccepted && std::min(link->messagesLeft, link->bytesLeft) < 0) {
            Drop(link, "it floods us");
            return false;
        }
        auto kind = static_cast<uint8_t>(message[0]);
        if (kind == kPing) {
            link->readsPacked = link->isAccepted && message.size() > 1;
            SendSign(link, std::string(1, kPong));
        } else if (kind == kPong) {
            NotePong(*link);
        } else if (kind == kPacked && !link->isAccepted) {
            // The limit holds for the unpacked size too, as a small message can deflate to a
            // fraction of itself.
            std::optional<std::string> unpacked = Unpack(message, settings.largestMessage);
            if (!unpacked) {
                Drop(link, "it sent something that can't be unpacked");
                return false;
            }
            Push({Event::Kind::Message, link->id, std::move(*unpacked)});
        } else {
            Push({Event::Kind::Message, link->id, std::string(message)});
        }
        return true;
    }

    void Ping(const LinkPtr& link) {
        // Beat sends no further ping until the pong is here, so pingSentAt belongs to the one
        // under way.
        link->isPinging = true;
        link->pingSentAt = Time::now();
        // One zero byte to a guest, two to a host: Take looks at the length, not at the value of
        // the second byte.
        SendSign(link, std::string(link->isAccepted ? 1 : 2, kPing));
    }

    void NotePong(Link& link) {
        // A pong that nobody asked for would be measured from an old ping.
        if (!link.isPinging) return;
        link.isPinging = false;
        auto sample = static_cast<float>(SecondsSince(link.pingSentAt));
        // The first sample counts fully, later ones a fifth: after 0.1 s a sample of 0.2 s gives
        // 0.12 s.
        link.roundTrip = link.roundTrip == 0 ? sample : link.roundTrip + (sample - link.roundTrip) * 0.2f;
        Push({Event::Kind::RoundTrip, link.id, {}, link.roundTrip});
    }

    // --- Writing

    void SendSign(const LinkPtr& link, const std::string& sign) {
        std::string message;
        AppendMessage(message, sign);
        Send(link, std::move(message));
    }

    static std::string WithLargeOnesPacked(std::string_view messages) {
        std::string result;
        while (!messages.empty()) {
            size_t header = 0;
            size_t size = 0;
            // The result isn't checked: `messages` has to be whole messages as AppendMessage
            // writes them.
            ReadSize(messages, header, size);
            const std::string_view message = messages.substr(header, size);
            size > kWorthPacking ? AppendMessage(result, Pack(message)) : AppendMessage(result, message);
            messages.remove_prefix(header + size);
        }
        return result;
    }

    void Send(const LinkPtr& link, std::string bytes) {
        // When all bytes together are no more than kWorthPacking, no single message can be larger,
        // and the walk through them is spared. The greeting, which has no size, goes out before
        // readsPacked can be set.
        if (link->readsPacked && bytes.size() > kWorthPacking) bytes = WithLargeOnesPacked(bytes);
        link->unsent += bytes.size();
        // Counts what waits and what is being written, so a peer that doesn't read can't fill our
        // memory.
        if (link->unsent > (link->isStranger ? kLongestAnswers : settings.longestQueue)) {
            return Drop(link, "it is too slow");
        }
        link->out.push_back(std::move(bytes));
        // Only one write may run at a time, or the bytes of two could mix. With more than one in
        // `out`, the handler in Write goes on to the next.
        if (link->out.size() == 1) Write(link);
    }

    void Write(const LinkPtr& link) {
        asio::async_write(link->socket, asio::buffer(link->out.front()), [this, link](asio::error_code error, size_t) {
            if (error) return Drop(link, error.message());
            link->unsent -= link->out.front().size();
            link->out.pop_front();
            if (!link->out.empty()) {
                Write(link);
            } else if (link->isLeaving) {
                asio::error_code ignored;
                // The peer reads the end only after the last byte. Our side stays open for reading
                // until the peer closes too or Beat loses patience.
                link->socket.shutdown(tcp::socket::shutdown_send, ignored);
            }
        });
    }

    // --- Watching and ending

    void Beat() {
        // A Beat that was already due when Leave began would otherwise set the timer anew and
        // cancel the farewell.
        if (isLeaving) return;
        // At least four beats within the time-out: every 0.5 s for 2 s, and every second for 4 s
        // or more.
        double gap = std::min(1.0, settings.timeOut / 4.0);
        for (auto& [id, link] : std::map(links)) {
            GrantMessages(*link, gap);
            if (link->isStranger && SecondsSince(link->begun) > settings.strangerPatience) {
                Drop(link, "it wasn't admitted");
            } else if (link->isLeaving) {
                if (SecondsSince(link->leftAt) > kLongestFarewell) Drop(link, "");
            } else if (!link->isResting && SecondsSince(link->lastHeard) > settings.timeOut) {
                Break(link, "it gave no sign of life");
            } else if (link->isGreeted && !link->isPinging) {
                Ping(link);
            }
        }
        // The timer takes the clock's own whole ticks, so the fraction of a second has to be
        // converted.
        heartbeat.expires_after(std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(gap)));
        heartbeat.async_wait([this](asio::error_code error) {
            if (!error) Beat();
        });
    }

    void Close(const LinkPtr& link, const std::string& reason) {
        if (link->isLeaving) return;
        // Before the greeting there is no conversation to finish.
        if (!link->isGreeted) return Drop(link, reason);
        // Reported now and not when the socket closes. isLeaving then keeps Read from pushing
        // messages and Drop from reporting a second time.
        Push({Event::Kind::Closed, link->id, reason});
        link->isLeaving = true;
        link->leftAt = Time::now();
        asio::error_code ignored;
        // Otherwise Write does it when the queue is empty.
        if (link->out.empty()) link->socket.shutdown(tcp::socket::shutdown_send, ignored);
        if (link->isResting) {
            // It has to read again to notice when the peer closes.
            link->isResting = false;
            Read(link);
        }
    }

    /// Drops it so that the peer, should it wake up, doesn't take this for a farewell.
    void Break(const LinkPtr& link, const std::string& reason) {
        asio::error_code ignored;
        // Lingering for 0 seconds makes close send a reset, so the peer gets an error instead of
        // the end of the stream, which Read would report as kLeft.
        link->socket.set_option(asio::socket_base::linger(true, 0), ignored);
        Drop(link, reason);
    }

    void Drop(LinkPtr link, const std::string& reason) {  // a copy: the one in `links` goes
        // Only the first call counts. Closing the socket makes pending handlers fail, and they
        // come here again.
        if (!links.erase(link->id)) return;
        asio::error_code ignored;
        link->socket.close(ignored);
        // A stranger who never greeted was no peer.
        if (!link->isLeaving && (link->isGreeted || !link->isAccepted)) Push({Event::Kind::Closed, link->id, reason});
        if (isLeaving && links.empty()) heartbeat.cancel();
    }

    const NetSettings settings;
    const bool hasDoor;
    const std::string greeting;
    // Shared with the detached threads that look up names, which may end after this object.
    const std::shared_ptr<asio::io_context> shared = std::make_shared<asio::io_context>();
    asio::io_context& io = *shared;
    tcp::acceptor acceptor;
    asio::steady_timer heartbeat;
    std::map<uint32_t, LinkPtr> links;
    uint32_t nextAccepted = 1u << 31;  // the lower half is for those that we connect to
    bool isLeaving = false;

    // Guards the three members below, which both threads use.
    std::mutex mutex;
    std::vector<Event> events;
    std::unordered_map<uint32_t, size_t> unread;  // bytes in `events`
    bool hasResting = false;

    std::thread thread;
};

TcpLinks::TcpLinks(const NetSettings& settings, bool hasDoor) : thread_(std::make_unique<Thread>(settings, hasDoor)) {}

TcpLinks::~TcpLinks() = default;

std::optional<uint16_t> TcpLinks::Listen(uint16_t port) {
    for (int i = 0; i <= kPortsToTry; ++i) {
        // For 7000 it tries 7000 to 7019 and then 0, which lets the system choose.
        const int wanted = i < kPortsToTry ? port + i : 0;  // any
        tcp::acceptor acceptor(thread_->io);
        tcp::endpoint end(tcp::v4(), static_cast<uint16_t>(wanted));
        asio::error_code error;
        acceptor.open(end.protocol(), error);
        acceptor.set_option(asio::socket_base::reuse_address(true), error);
        if (acceptor.bind(end, error) || acceptor.listen(asio::socket_base::max_listen_connections, error)) continue;
        // Asked of the socket, since with 0 the number is known only after bind.
        uint16_t real = acceptor.local_endpoint(error).port();
        asio::post(thread_->io, [thread = thread_.get(), ready = std::make_shared<tcp::acceptor>(std::move(acceptor))] {
            // Moved over there because the network thread alone uses its acceptor once it runs.
            thread->acceptor = std::move(*ready);
            thread->Accept();
        });
        return real;
    }
    return std::nullopt;
}

// Returns the number at once; whether the connection succeeds is told later by an event.
uint32_t TcpLinks::Connect(const std::string& address, uint16_t port) {
    auto link = std::make_shared<Link>(thread_->io, nextLink_++);
    asio::post(thread_->io, [thread = thread_.get(), link, address, port] { thread->Connect(link, address, port); });
    return link->id;
}

void TcpLinks::Send(uint32_t link, std::string messages) {
    // Posted work runs in the order of the calls, so messages keep their order, and those sent
    // before a Close still go out.
    asio::post(thread_->io, [thread = thread_.get(), link, bytes = std::move(messages)]() mutable {
        auto found = thread->links.find(link);
        if (found != thread->links.end() && !found->second->isLeaving) thread->Send(found->second, std::move(bytes));
    });
}

void TcpLinks::Admit(uint32_t link) {
    // TakeEvents notes a whole batch before the caller sees it, so a link whose Opened is being
    // handled may be gone from origins_ already. This keeps admitted_ within origins_, on which
    // FindSurplus relies.
    if (origins_.contains(link)) admitted_.insert(link);  // else it has gone meanwhile
    asio::post(thread_->io, [thread = thread_.get(), link] {
        auto found = thread->links.find(link);
        if (found != thread->links.end()) thread->Admit(*found->second);
    });
}

uint32_t TcpLinks::FindSurplus(uint32_t newcomer) const {
    std::map<std::string, std::vector<uint32_t>> shares;
    for (uint32_t link : admitted_) shares[origins_.at(link)].push_back(link);
    const auto origin = origins_.find(newcomer);
    // With 3 admitted from A and 1 from B, a newcomer from B would make 2 there: A has more, and
    // its latest goes. One from A would make 4, so nobody does.
    const size_t wanted = origin == origins_.end() ? 1 : shares[origin->second].size() + 1;
    uint32_t surplus = 0;
    size_t most = wanted;
    for (const auto& [address, links] : shares) {
        if (links.size() <= most) continue;
        most = links.size();
        // The highest number from that address, which is the latest to come.
        surplus = links.back();
    }
    return surplus;
}

void TcpLinks::Close(uint32_t link, const std::string& reason) {
    // Frees the place at once, before Closed arrives. The address stays in origins_ until then.
    admitted_.erase(link);
    asio::post(thread_->io, [thread = thread_.get(), link, reason] {
        auto found = thread->links.find(link);
        // A copy of the pointer, because Close may erase the entry in `links` that `found` points
        // to.
        if (found != thread->links.end()) thread->Close(std::shared_ptr(found->second), reason);
    });
}

void TcpLinks::PutBack(std::vector<Event> events, size_t first) {
    events.erase(events.begin(), events.begin() + static_cast<std::ptrdiff_t>(first));
    // Replaces what was put back before, so it must be called at most once after each TakeEvents.
    putBack_ = std::move(events);
}

std::vector<TcpLinks::Event> TcpLinks::TakeEvents() {
    // Older events go out alone, without a second round of bookkeeping. The unread bytes stay
    // counted meanwhile, so full links go on resting.
    if (!putBack_.empty()) return std::exchange(putBack_, {});
    std::vector<Event> events;
    {
        std::lock_guard lock(thread_->mutex);
        thread_->unread.clear();
        if (std::exchange(thread_->hasResting, false))
            asio::post(thread_->io, [thread = thread_.get()] { thread->ReadOn(); });
        // A swap keeps the lock short; the bookkeeping below needs none, as only the main thread
        // uses those maps.
        events.swap(thread_->events);
    }
    for (const Event& event : events) {
        if (event.kind == Event::Kind::Opened) origins_[event.link] = event.data;
        if (event.kind != Event::Kind::Closed) continue;
        origins_.erase(event.link);
        admitted_.erase(event.link);
    }
    return events;
}

void TcpLinks::AppendMessage(std::string& messages, std::string_view message) {
    for (size_t size = message.size();; size >>= 7) {
        // Seven bits a byte, the lowest first, with the top bit set while more follow: 300 becomes
        // AC 02. ReadSize is the counterpart.
        messages.push_back(static_cast<char>(size >= 0x80 ? size | 0x80 : size));
        if (size < 0x80) break;
    }
    messages.append(message);
}

}  // namespace engine
