#include "engine/web/LocalPageServer.h"

#define ASIO_STANDALONE
#include <openssl/crypto.h>
#include <openssl/rand.h>
#include <unistd.h>

#include <asio.hpp>
#include <cctype>
#include <charconv>
#include <chrono>
#include <deque>
#include <fstream>
#include <sstream>

#include "engine/os/Hash.h"
#include "engine/os/System.h"

namespace engine {
namespace {

using asio::ip::tcp;
using PageClock = std::chrono::steady_clock;

constexpr size_t kLongestHead = 8 << 10, kLongestBody = 4 << 20;  // bytes
constexpr size_t kMostConnections = 32;
constexpr size_t kMostUntold = 100;  // events that a page hasn't read
constexpr std::chrono::seconds kPatience(10), kInvitationLasts(60);

/// A path with 128 bits that nobody can guess.
std::string NewKey() {
    std::string bytes(16, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size())) != 1)
        throw std::runtime_error("the machine has no random numbers");
    return "/" + ToHex(bytes);
}

/// Takes as long whether the key is nearly right or not at all.
bool IsKey(std::string_view given, std::string_view key) {
    return given.size() == key.size() && CRYPTO_memcmp(given.data(), key.data(), key.size()) == 0;
}

/// Whether the other end belongs to whoever plays: the system tells all of its users which page a browser is to open.
bool IsOfOwnUser(const tcp::socket& socket) {
    asio::error_code error;
    const std::string there = fmt::format("0100007F:{:04X}", socket.remote_endpoint(error).port());
    const std::string here = fmt::format("0100007F:{:04X}", socket.local_endpoint(error).port());
    bool hasLists = false;  // not every system does
    // Some programs always speak IPv6, even to 127.0.0.1
    for (const char* path : {"/proc/net/tcp", "/proc/net/tcp6"}) {
        std::ifstream list(path);
        hasLists |= list.is_open();
        for (std::string line; std::getline(list, line);) {
            std::istringstream words(line);
            std::string number, local, remote, state, queues, timer, repeats;
            uid_t user = 0;
            words >> number >> local >> remote >> state >> queues >> timer >> repeats >> user;
            if (words && local.ends_with(there) && remote.ends_with(here)) return user == geteuid();
        }
    }
    return !hasLists;
}

/// The first lines of a request.
struct Head {
    explicit Head(const std::string& text) {
        std::istringstream lines(text);
        std::string line;
        std::getline(lines, line);
        std::istringstream(line) >> method >> path;
        while (std::getline(lines, line)) {
            const size_t colon = line.find(':');
            if (colon == std::string::npos) continue;
            std::string name = line.substr(0, colon);
            std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
            const size_t begin = line.find_first_not_of(" \t", colon + 1), end = line.find_last_not_of(" \t\r") + 1;
            std::string& value = values[name];
            if (!value.empty()) value += ",";  // who says it twice says something else
            if (begin < end) value += line.substr(begin, end - begin);
        }
    }
    std::string Find(const std::string& name) const {
        const auto found = values.find(name);
        return found == values.end() ? "" : found->second;
    }

    std::string method, path;
    std::map<std::string, std::string> values;
};

std::string AnswerHead(int status, const std::string& type, const std::string& more) {
    return fmt::format(
        "HTTP/1.1 {} -\r\nContent-Type: {}\r\nConnection: close\r\n"
        "Content-Security-Policy: default-src 'self'; style-src 'self' 'unsafe-inline'; img-src 'self' data:; "
        "frame-ancestors 'none'; base-uri 'none'; form-action 'none'\r\n"
        "Cross-Origin-Resource-Policy: same-origin\r\nReferrer-Policy: no-referrer\r\n"
        "X-Content-Type-Options: nosniff\r\nX-Frame-Options: DENY\r\n{}\r\n",
        status, type, more);
}

}  // namespace

struct LocalPageServer::Connection : std::enable_shared_from_this<Connection> {
    Connection(Server& itsServer, tcp::socket itsSocket);

    void Read();
    void ReadBody();
    void Answer();
    void Listen();
    void Send(std::string bytes);
    void Write();
    void Refuse(int status) { Send(AnswerHead(status, "text/plain", "Content-Length: 0\r\n")); }
    void Close();

    Server& server;
    tcp::socket socket;
    asio::steady_timer patience;
    std::string in, path;
    size_t bodySize = 0;
    bool isPost = false;
    std::deque<std::string> out;
    bool isPage = false;  // listens to events until it is closed
};

struct LocalPageServer::Server {
    explicit Server(Handler itsHandler)
        : handler(std::move(itsHandler)), acceptor(io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)) {
        host = fmt::format("127.0.0.1:{}", acceptor.local_endpoint().port());
        Accept();
    }

    void Accept() {
        acceptor.async_accept([this](asio::error_code error, tcp::socket socket) {
            if (error == asio::error::operation_aborted) return;
            Accept();
            if (error || !IsOfOwnUser(socket)) return;
            MakeRoom();
            connections.push_back(std::make_shared<Connection>(*this, std::move(socket)));
            connections.back()->Read();
        });
    }

    /// Whoever opens one after the other and says nothing can't keep the player's browser out.
    void MakeRoom() {
        if (connections.size() < kMostConnections) return;
        const auto oldest = std::ranges::find(connections, false, [](const auto& each) { return each->isPage; });
        (oldest == connections.end() ? connections.front() : *oldest)->Close();
    }

    /// The status with which a request is refused; 0 when it may be answered.
    int Judge(const Head& head) const {
        // A page of somebody else's whose name leads to us is known by that name.
        if (head.Find("host") != host) return 403;
        const bool isPost = head.method == "POST";
        const std::string origin = head.Find("origin");
        if (origin.empty() ? isPost : origin != "http://" + host) return 403;
        if (!isPost && head.method != "GET") return 405;
        return head.Find("transfer-encoding").empty() ? 0 : 411;
    }

    bool IsInvited(std::string_view guest) const {
        return !invitation.empty() && PageClock::now() < invitationEnds && IsKey(guest, invitation);
    }

    const Handler handler;
    asio::io_context io{1};
    tcp::acceptor acceptor;
    std::string host;
    const std::string key = NewKey();
    std::string invitation;
    PageClock::time_point invitationEnds;
    std::vector<std::shared_ptr<Connection>> connections;  // the oldest first
};

LocalPageServer::Connection::Connection(Server& itsServer, tcp::socket itsSocket)
    : server(itsServer), socket(std::move(itsSocket)), patience(server.io) {}

void LocalPageServer::Connection::Read() {
    patience.expires_after(kPatience);
    patience.async_wait([self = shared_from_this()](asio::error_code error) {
        if (!error) self->Close();
    });
    asio::async_read_until(socket, asio::dynamic_buffer(in, kLongestHead), "\r\n\r\n",
                           [self = shared_from_this()](asio::error_code error, size_t length) {
                               if (error) return self->Close();
                               const Head head(self->in.substr(0, length));
                               self->in.erase(0, length);
                               if (const int refusal = self->server.Judge(head)) return self->Refuse(refusal);
                               const std::string size = head.Find("content-length");
                               const auto [end, fault] =
                                   std::from_chars(size.data(), size.data() + size.size(), self->bodySize);
                               if (!size.empty() && (fault != std::errc() || end != size.data() + size.size()))
                                   return self->Refuse(400);
                               if (self->bodySize > kLongestBody) return self->Refuse(413);
                               self->path = head.path.substr(0, head.path.find('?'));
                               self->isPost = head.method == "POST";
                               self->ReadBody();
                           });
}

void LocalPageServer::Connection::ReadBody() {
    if (in.size() >= bodySize) return Answer();
    asio::async_read(
        socket, asio::dynamic_buffer(in), asio::transfer_exactly(bodySize - in.size()),
        [self = shared_from_this()](asio::error_code error, size_t) { error ? self->Close() : self->Answer(); });
}

/// Paths are /KEY/page, or an invitation.
void LocalPageServer::Connection::Answer() {
    const size_t slash = path.find('/', 1);
    const bool hasPage = slash != std::string::npos;
    const std::string key = path.substr(0, slash);
    if (!isPost && !hasPage && server.IsInvited(key)) {
        server.invitation.clear();
        return Send(AnswerHead(302, "text/plain", "Location: " + server.key + "/\r\nContent-Length: 0\r\n"));
    }
    if (!hasPage || !IsKey(key, server.key)) return Refuse(404);
    const Request request{.isPost = isPost, .path = path.substr(slash + 1), .body = in.substr(0, bodySize)};
    if (!isPost && request.path == "events") return Listen();
    LocalPageServer::Answer answer;
    try {
        answer = server.handler(request);
    } catch (const std::exception& error) {
        Log::Warning("a page has asked for {}: {}", request.path, error.what());
        answer = {.status = 400};
    }
    const char* keeping = answer.isLasting ? "private, max-age=3600" : "no-store";
    Send(AnswerHead(answer.status, answer.type,
                    fmt::format("Content-Length: {}\r\nCache-Control: {}\r\n", answer.body.size(), keeping)) +
         answer.body);
}

void LocalPageServer::Connection::Listen() {
    isPage = true;
    patience.cancel();
    in.clear();
    asio::async_read(socket, asio::dynamic_buffer(in, 1),
                     [self = shared_from_this()](asio::error_code, size_t) { self->Close(); });
    Send(AnswerHead(200, "text/event-stream", "Cache-Control: no-store\r\n") + "retry: 1000\n\n");
}

void LocalPageServer::Connection::Send(std::string bytes) {
    if (out.size() >= kMostUntold) return Close();
    out.push_back(std::move(bytes));
    if (out.size() == 1) Write();
}

void LocalPageServer::Connection::Write() {
    asio::async_write(socket, asio::buffer(out.front()), [self = shared_from_this()](asio::error_code error, size_t) {
        self->out.pop_front();
        if (error || (self->out.empty() && !self->isPage)) return self->Close();
        if (!self->out.empty()) self->Write();
    });
}

void LocalPageServer::Connection::Close() {
    patience.cancel();
    asio::error_code ignored;
    socket.shutdown(tcp::socket::shutdown_both, ignored);
    socket.close(ignored);
    std::erase(server.connections, shared_from_this());
}

LocalPageServer::LocalPageServer(Handler handler) : server_(std::make_unique<Server>(std::move(handler))) {}
LocalPageServer::~LocalPageServer() = default;

std::string LocalPageServer::NewInvitation() {
    server_->invitation = NewKey();
    server_->invitationEnds = PageClock::now() + kInvitationLasts;
    return OpenInvitation();
}

std::string LocalPageServer::OpenInvitation() const {
    const bool isOpen = server_->IsInvited(server_->invitation);
    return isOpen ? "http://" + server_->host + server_->invitation : "";
}

void LocalPageServer::Tell(std::string_view message) {
    for (const auto& connection : std::vector(server_->connections)) {
        if (connection->isPage) connection->Send(fmt::format("data: {}\n\n", message));
    }
}

int LocalPageServer::CountPages() const {
    return static_cast<int>(
        std::ranges::count(server_->connections, true, [](const auto& each) { return each->isPage; }));
}

void LocalPageServer::Poll() {
    constexpr std::chrono::milliseconds kLongest(8);  // whoever floods us doesn't hold up the game
    const auto end = WorkTime() + kLongest;
    server_->io.restart();
    while (WorkTime() < end && server_->io.poll_one() > 0) {
    }
}

}  // namespace engine
