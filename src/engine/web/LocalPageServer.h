#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// Shows pages of the game in the player's own browser, and hears what is done there. Only a browser that the game has
/// sent here gets an answer: no other page in it, no other user of this machine, no other machine. It has no thread:
/// all of it happens in Poll.
class LocalPageServer {
  public:
    struct Request {
        bool isPost = false;
        std::string path;  ///< below the page's address: "" for the page itself, "picture/Gate" and so on
        std::string body;
    };
    struct Answer {
        int status = 200;
        std::string type = "application/json";
        std::string body;
        bool isLasting = false;  ///< the browser may keep it for an hour
    };
    using Handler = std::function<Answer(const Request& request)>;

    /// What the handler throws is logged and answered with 400. Throws std::system_error when there is no free port.
    explicit LocalPageServer(Handler handler);
    ~LocalPageServer();

    /// Good for one visit within the next minute, since other users of the machine can see what browsers are told to
    /// open. An earlier one is void.
    std::string NewInvitation();
    /// The latest one; empty when it has been used or is too old.
    std::string OpenInvitation() const;

    /// One line, to every page that listens to "events".
    void Tell(std::string_view message);
    int CountPages() const;
    /// Every frame.
    void Poll();

  private:
    struct Connection;
    struct Server;
    std::unique_ptr<Server> server_;
};

}  // namespace engine
