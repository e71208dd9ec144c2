/*
 * Checks over real loopback sockets whom the page server answers, with server and browser taking
 * turns in one thread. The fixture splits an invitation into host and path, Enter follows it to
 * the page's own path, and Ask opens a new connection for each request. The server moves only when
 * Hear calls Poll, or a test does so itself. What reaches the game's handler is noted in `asked`,
 * so a test can also show that a refused request never got that far.
 */
#include "engine/web/LocalPageServer.h"

#define ASIO_STANDALONE
#include <gtest/gtest.h>
#include <unistd.h>

#include <asio.hpp>

namespace engine {
namespace {

using asio::ip::tcp;

/// A browser that says exactly what it is told.
class Visitor {
  public:
    // Connecting needs no Poll, because the system completes the connection for a listening
    // socket. Reads must not block afterwards: the thread that would wait is the one that has to
    // run the server.
    explicit Visitor(LocalPageServer& server, const std::string& host) : server_(server), socket_(io_) {
        const auto port = static_cast<uint16_t>(std::stoi(host.substr(host.find(':') + 1)));
        socket_.connect({asio::ip::address_v4::loopback(), port});
        socket_.non_blocking(true);
    }
    void Say(const std::string& request) {
        asio::error_code ignored;
        // A failed write is not reported here; it shows as a missing answer in Hear.
        asio::write(socket_, asio::buffer(request), ignored);
    }
    /// Until the server closes the connection or has said this.
    std::string Hear(const std::string& end = "\1") {
        // Each turn lets the server work once and then takes what has arrived; the limit keeps a
        // silent server from hanging the test. The default end is a byte that the answers here do
        // not contain, so reading goes on until the connection closes. What was heard stays for
        // the next call.
        for (int i = 0; i < 100'000 && heard_.find(end) == std::string::npos; ++i) {
            server_.Poll();
            char bytes[4096];
            asio::error_code error;
            heard_.append(bytes, socket_.read_some(asio::buffer(bytes), error));
            if (error && error != asio::error::would_block) return heard_;
        }
        return heard_;
    }

  private:
    LocalPageServer& server_;
    asio::io_context io_;
    tcp::socket socket_;
    std::string heard_;
};

class LocalPages : public testing::Test {
  protected:
    LocalPages() {
        const std::string invitation = server.NewInvitation().substr(7);
        host = invitation.substr(0, invitation.find('/'));
        invited = invitation.substr(invitation.find('/'));
    }
    std::string Ask(const std::string& request) {
        Visitor visitor(server, host);
        visitor.Say(request);
        return visitor.Hear();
    }
    std::string Get(const std::string& path) { return Ask("GET " + path + " HTTP/1.1\r\nHost: " + host + "\r\n\r\n"); }
    /// Where the invitation leads.
    std::string Enter() {
        const std::string answer = Get(invited);
        const size_t place = answer.find("Location: ") + 10;
        // Empty unless the answer is a redirect, which the tests notice by the length of the
        // page's path.
        return answer.starts_with("HTTP/1.1 302") ? answer.substr(place, answer.find('\r', place) - place) : "";
    }

    LocalPageServer server{[this](const LocalPageServer::Request& request) -> LocalPageServer::Answer {
        // Throws before anything is noted, so this request leaves no trace in `asked`.
        if (request.path == "broken") throw std::runtime_error("broken");
        asked += (request.isPost ? "POST " : "GET ") + request.path + " " + request.body + ";";
        return {.body = "here you are"};
    }};
    std::string host, invited, asked;
};

TEST_F(LocalPages, AreForWhomTheGameHasInvited) {
    const std::string page = Enter();
    // A slash, 32 characters of key and a slash.
    ASSERT_EQ(page.size(), 34u);
    EXPECT_EQ(server.OpenInvitation(), "");
    EXPECT_TRUE(Get(invited).starts_with("HTTP/1.1 404")) << "an invitation is good once";
    EXPECT_NE(Get(page).find("\r\n\r\nhere you are"), std::string::npos);
    // The header name is in lower case with no space after the colon, and still counts. Of the
    // four bytes sent only the three announced are the body, so the handler gets "abc".
    Ask("POST " + page + "save HTTP/1.1\r\nhost:" + host + "\r\nOrigin: http://" + host +
        "\r\nContent-Length: 3\r\n\r\nabcd");
    EXPECT_EQ(asked, "GET  ;POST save abc;");
}

TEST_F(LocalPages, AreForNobodyElse) {
    const std::string page = Enter(), own = "Host: " + host + "\r\n", origin = "Origin: http://" + host + "\r\n";
    const std::string port = host.substr(host.find(':'));
    // Each row strays from a good request in one point. The rows with 403 carry the right key, so
    // Host or Origin alone decides; a POST must name its origin, while a GET may leave it out.
    // 4194305 is one byte more than 4 MiB.
    const struct {
        const char* who;
        std::string request;
        int status;
    } kRefused[] = {
        {"who guesses", "GET /0123456789abcdef0123456789abcdef/ HTTP/1.1\r\n" + own, 404},
        {"who has half a key", "GET " + page.substr(0, 20) + "/ HTTP/1.1\r\n" + own, 404},
        {"who has no key", "GET / HTTP/1.1\r\n" + own, 404},
        {"no path at all", "GET\r\n" + own, 404},
        {"a name that leads here", "GET " + page + " HTTP/1.1\r\nHost: evil.example" + port + "\r\n", 403},
        {"another name of this machine", "GET " + page + " HTTP/1.1\r\nHost: localhost" + port + "\r\n", 403},
        {"two names", "GET " + page + " HTTP/1.1\r\n" + own + "Host: evil.example\r\n", 403},
        {"no name", "GET " + page + " HTTP/1.1\r\n", 403},
        {"a foreign page that reads", "GET " + page + " HTTP/1.1\r\n" + own + "Origin: http://evil.example\r\n", 403},
        {"a foreign page that writes", "POST " + page + "save HTTP/1.1\r\n" + own + "Origin: null\r\n", 403},
        {"who writes and says not from where", "POST " + page + "save HTTP/1.1\r\n" + own, 403},
        {"another method", "DELETE " + page + " HTTP/1.1\r\n" + own + origin, 405},
        {"pieces", "POST " + page + "save HTTP/1.1\r\n" + own + origin + "Transfer-Encoding: chunked\r\n", 411},
        {"no number", "POST " + page + "save HTTP/1.1\r\n" + own + origin + "Content-Length: 1x\r\n", 400},
        {"less than nothing", "POST " + page + "save HTTP/1.1\r\n" + own + origin + "Content-Length: -1\r\n", 400},
        {"too much", "POST " + page + "save HTTP/1.1\r\n" + own + origin + "Content-Length: 4194305\r\n", 413},
        {"what breaks the game's answer", "GET " + page + "broken HTTP/1.1\r\n" + own, 400},
    };
    const LogCapture log;
    for (const auto& [who, request, status] : kRefused) {
        // The rows end after their last header, and this adds the blank line that completes the
        // request.
        EXPECT_TRUE(Ask(request + "\r\n").starts_with(fmt::format("HTTP/1.1 {} ", status))) << who;
    }
    EXPECT_EQ(Ask(std::string(9000, 'x')), "") << "an endless line";
    EXPECT_EQ(asked, "");
}

TEST_F(LocalPages, AreNotForOtherUsersOfTheMachine) {
    constexpr uid_t kSomebodyElse = 65534;
    if (geteuid() != 0) GTEST_SKIP() << "only root can be somebody else";
    // The socket is made and connected while the process is the other user, so it belongs to that
    // user, although the server polls later as root.
    ASSERT_EQ(seteuid(kSomebodyElse), 0);
    Visitor spy(server, host);
    ASSERT_EQ(seteuid(0), 0);
    spy.Say("GET " + invited + " HTTP/1.1\r\nHost: " + host + "\r\n\r\n");
    EXPECT_EQ(spy.Hear(), "");
    EXPECT_EQ(Enter().size(), 34u) << "the invitation is still good";
}

TEST_F(LocalPages, StayOpenForTheBrowserWhateverOthersDo) {
    const std::string page = Enter();
    Visitor listener(server, host);
    listener.Say("GET " + page + "events HTTP/1.1\r\nHost: " + host + "\r\n\r\n");
    // Waits until the stream is open, so that the listener is there before the silent crowd comes.
    listener.Hear("retry");
    std::vector<std::unique_ptr<Visitor>> silent;
    // A Visitor holds an io_context, which cannot be moved, hence the pointers.
    for (int i = 0; i < 100; ++i) silent.push_back(std::make_unique<Visitor>(server, host));
    for (int i = 0; i < 10; ++i) server.Poll();
    EXPECT_NE(Get(page).find("here you are"), std::string::npos);
    server.Tell("{}");
    EXPECT_NE(listener.Hear("{}").find("data: {}\n\n"), std::string::npos);
    // The listener's open stream counts as a page, the hundred silent connections do not.
    EXPECT_EQ(server.CountPages(), 1);
}

}  // namespace
}  // namespace engine
