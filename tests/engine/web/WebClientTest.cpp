/*
 * Tests the web client mostly against a small server on a loopback port, with a thread of its own
 * and one fixed answer. Answers reach the test only when it runs the main thread's posted work,
 * which Ask does in a loop and other tests do by hand, to control what happens between arrival and
 * delivery. The last test swaps the network for a FakeTransport that answers at once.
 */
#include "engine/web/WebClient.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/frame/MainThread.h"
#include "engine/web/FakeTransport.h"

namespace engine {
namespace {

/// Gives each connection, one after the other, the same answer, and keeps what was asked.
class TestServer {
  public:
    /// An empty answer leaves the asker waiting.
    explicit TestServer(std::string answer) : answer_(std::move(answer)) {
        listener_ = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(address);
        // The port is still zero here, so the system picks a free one, and getsockname then reads
        // it back for the url.
        bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener_, 8);
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        url = fmt::format("http://127.0.0.1:{}/path", ntohs(address.sin_port));
        // Comes last, as the thread uses the listener and members that must already be in place.
        thread_ = std::thread([this] { Serve(); });
    }
    ~TestServer() {
        // Wakes the thread out of accept, which then fails and ends its loop. Only after the join
        // may the listener and the connections be closed, since nobody else uses them any more.
        shutdown(listener_, SHUT_RDWR);
        thread_.join();
        close(listener_);
        for (int connection : open_) close(connection);
    }

    /// After the answer has come.
    std::string Request() {
        std::lock_guard lock(lock_);
        return request_;
    }

    std::string url;

  private:
    void Serve() {
        for (int connection; (connection = accept(listener_, nullptr, nullptr)) >= 0;) {
            std::string request = Receive(connection);
            // Taken after the request has been read, so that a slow asker does not block
            // Request(). The request is stored before the answer goes out, so whoever has the
            // answer finds the request that belongs to it.
            std::lock_guard lock(lock_);
            request_ = std::move(request);
            if (!answer_.empty()) {
                send(connection, answer_.data(), answer_.size(), MSG_NOSIGNAL);
                // Ends the sending side only, so a body shorter than announced is seen to break
                // off.
                shutdown(connection, SHUT_WR);
            }
            open_.push_back(connection);
        }
    }

    static std::string Receive(int connection) {
        std::string request;
        // The full size is unknown until the blank line after the headers arrives. With that line
        // at 100 and a Content-Length of 27, it is 100 + 4 + 27 = 131 bytes. The length counts
        // only if it stands before the blank line; without one the body is taken as empty.
        for (size_t whole = std::string::npos; request.size() < whole;) {
            char block[4096];
            ssize_t got = recv(connection, block, sizeof(block), 0);
            if (got <= 0) break;
            request.append(block, static_cast<size_t>(got));
            size_t body = request.find("\r\n\r\n");
            if (body == std::string::npos) continue;
            size_t length = request.find("Content-Length: ");
            whole = body + 4 + (length < body ? std::stoul(request.substr(length + 16)) : 0);
        }
        return request;
    }

    std::string answer_;
    int listener_;
    std::thread thread_;
    std::mutex lock_;
    std::string request_;
    std::vector<int> open_;
};

class WebClientTest : public testing::Test {
  protected:
    /// Runs frames until the answer is there; a missing one fails the test after a minute.
    WebResponse Ask(WebRequest request) {
        Answer<WebResponse> answer = web->Ask(std::move(request));
        for (int i = 0; i < 12'000 && !answer.IsGiven(); ++i) {
            usleep(5000);
            // Hands over what has arrived; without it the answer would never be given.
            mainThread.RunPosted();
        }
        EXPECT_TRUE(answer.IsGiven());
        return answer.IsGiven() ? answer.await_resume() : WebResponse{};
    }

    MainThread mainThread;
    // Optional, so that a test can end the client early or put another in its place. Declared
    // after mainThread, so it is destroyed first.
    std::optional<WebClient> web{std::in_place};
};

// Each part is searched for after the end of the one before, so gaps are allowed but overlaps are
// not: "abc" does not hold "ab" and then "bc".
bool InOrder(const std::string& text, const std::vector<std::string>& parts) {
    size_t at = 0;
    for (const std::string& part : parts) {
        at = text.find(part, at);
        if (at == std::string::npos) return false;
        at += part.size();
    }
    return true;
}

// The length is given because the first byte is zero, at which a plain literal would end.
const std::string kBytes("\0\r\n\xFF&=", 6);

TEST_F(WebClientTest, SendsEachKindOfRequestInTheOrderGiven) {
    TestServer server("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\na\n\xFF!");

    WebResponse got = Ask({.address = server.url + "?q=1", .headers = {{"X-B", "1"}, {"X-A", ""}, {"X-C", "2"}}});
    EXPECT_TRUE(got.IsSuccess()) << got.failure;
    EXPECT_EQ(got.body, "a\n\xFF!");
    EXPECT_TRUE(InOrder(server.Request(), {"GET /path?q=1 HTTP", "X-B: 1\r\n", "X-A:\r\n", "X-C: 2\r\n"}))
        << server.Request();

    Ask({.address = server.url,
         .method = WebRequest::Method::PostForm,
         .fields = {{"z", "塔 &=+"}, {"a", ""}, {"z", "2"}}});
    // The repeated name and the empty value both stay, in their places. The first character
    // becomes its three UTF-8 bytes, and a space is written %20, not +.
    EXPECT_TRUE(server.Request().ends_with("\r\n\r\nz=%E5%A1%94%20%26%3D%2B&a=&z=2")) << server.Request();
    EXPECT_TRUE(InOrder(server.Request(), {"POST", "application/x-www-form-urlencoded"}));

    Ask({.address = server.url,
         .method = WebRequest::Method::PostMultipart,
         .fields = {{"key", "name"}, {"token", "t"}, {"file", kBytes, "a.zip"}}});
    EXPECT_TRUE(InOrder(server.Request(), {"multipart/form-data", "name=\"key\"\r\n\r\nname\r\n", "name=\"token\"",
                                           "name=\"file\"; filename=\"a.zip\"", "\r\n\r\n" + kBytes + "\r\n--"}))
        << server.Request();
}

TEST_F(WebClientTest, TellsBadAnswersFromNone) {
    TestServer refusing("HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno");
    WebResponse got = Ask({.address = refusing.url});
    EXPECT_TRUE(got.HasAnswer());
    EXPECT_FALSE(got.IsSuccess());
    EXPECT_EQ(got.status, 404);
    EXPECT_EQ(got.body, "no");

    TestServer silent("");
    TestServer breaking("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
    // No address, a server that never answers, a body that stops after 4 of 100 bytes, a refused
    // port and a scheme other than http. None counts as an answer, and the half body is not passed
    // on.
    for (const std::string& address : {std::string(), silent.url, breaking.url, std::string("http://127.0.0.1:1"),
                                       std::string("file:///etc/passwd")}) {
        got = Ask({.address = address, .totalSeconds = 0.3});
        EXPECT_FALSE(got.HasAnswer()) << address;
        EXPECT_EQ(got.body, "") << address;
    }
}

// Four ways to lose interest: the owner is gone, the request is cancelled before its answer, it is
// cancelled between arrival and delivery, or the client itself ends. None may call back.
TEST_F(WebClientTest, IsSilentAboutWhatNobodyWantsAnyMoreAndEndsAtOnce) {
    TestServer silent("");
    TestServer server("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    int called = 0;
    auto count = [&](const WebResponse&) { ++called; };
    auto owner = std::make_unique<Trackable>();
    web->Send({.address = server.url}, WebCallback(owner.get(), count));
    owner.reset();
    int early = web->Send({.address = silent.url, .totalSeconds = 0.1}, WebCallback::Unowned(count));
    int late = web->Send({.address = server.url}, WebCallback::Unowned(count));
    web->Cancel(early);
    usleep(200'000);  // the answer is here, but the next frame is not
    web->Cancel(late);
    // A second cancel of the same request changes nothing.
    web->Cancel(late);
    // Runs frames until a later request is answered, which gives the earlier ones their chance to
    // call back wrongly.
    EXPECT_TRUE(Ask({.address = server.url}).IsSuccess());
    web->Send({.address = silent.url}, WebCallback::Unowned(count));
    const auto begin = std::chrono::steady_clock::now();
    web.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(7)) << "it waited for the silent server";
    // Anything the client had posted before its end would run now.
    mainThread.RunPosted();
    EXPECT_EQ(called, 0);
}

TEST_F(WebClientTest, AnswersMayAskAndCancelAgain) {
    web.reset();
    web.emplace(std::make_unique<FakeTransport>(
        [](const WebRequest& request) { return WebResponse{.status = 200, .body = request.address}; }));
    std::string seen;
    auto see = WebCallback::Unowned([&](const WebResponse& response) { seen += response.body; });
    int second = 0;
    // Refers to `second` before it is set, which works because callbacks wait for a frame, even
    // though this transport answers within Send.
    web->Send({.address = "1"}, WebCallback::Unowned([&](const WebResponse& response) {
                  seen += response.body;
                  web->Cancel(second);
                  web->Send({.address = "3"}, see);
              }));
    second = web->Send({.address = "2"}, see);
    EXPECT_EQ(seen, "");
    for (int frame = 0; frame < 3; ++frame) mainThread.RunPosted();
    // The first callback cancels "2", whose answer was already there, and asks for "3", which
    // comes through in the frames that are left.
    EXPECT_EQ(seen, "13");
}

}  // namespace
}  // namespace engine
