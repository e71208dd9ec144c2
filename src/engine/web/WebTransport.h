#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct WebField {
    std::string name = {};
    std::string value = {};     ///< text or bytes
    std::string fileName = {};  ///< makes it a file in a multipart post
};

struct WebRequest {
    enum class Method { Get, PostForm, PostMultipart };

    std::string address = {};
    Method method = Method::Get;
    std::vector<std::pair<std::string, std::string>> headers = {};  ///< names and values, sent in this order
    std::vector<WebField> fields = {};                              ///< of a post, sent in this order
    double connectSeconds = 5;
    double totalSeconds = 8;      ///< as long as something comes; a server that falls silent is given up after eight
    size_t mostBytes = 8u << 20;  ///< of the answer; a longer one is a failure
};

struct WebResponse {
    std::string failure = {};  ///< why there was no answer; empty when there was one, whatever its status
    int status = 0;
    std::string body = {};

    bool HasAnswer() const { return failure.empty(); }
    bool IsSuccess() const { return HasAnswer() && status >= 200 && status < 300; }
};

/// What brings requests to their servers; tests put one of their own behind WebClient.
class WebTransport {
  public:
    /// To be called once, from any thread.
    using Finish = std::function<void(WebResponse)>;

    /// The one that really uses the network.
    static std::unique_ptr<WebTransport> Create();

    virtual ~WebTransport() = default;
    virtual void Start(int ticket, WebRequest request, Finish finish) = 0;
    /// The answer isn't wanted any more; it does no harm when it comes all the same.
    virtual void Abort(int ticket) = 0;
};

}  // namespace engine
