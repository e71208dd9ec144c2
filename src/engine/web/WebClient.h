#pragma once
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Service.h"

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
    double totalSeconds = 8;
};

struct WebResponse {
    std::string failure = {};  ///< why there was no answer; empty when there was one, whatever its status
    int status = 0;
    std::string body = {};

    bool HasAnswer() const { return failure.empty(); }
    bool IsSuccess() const { return HasAnswer() && status >= 200 && status < 300; }
};

using WebCallback = std::function<void(const WebResponse&)>;

/// Asks web servers. Answers come during `Deliver`, never during `Send`. Main thread.
class WebClient : public Service<WebClient> {
  public:
    using Ticket = int;

    /// The one that really uses the network.
    static std::unique_ptr<WebClient> Create();
    virtual ~WebClient() = default;

    /// `done` is called once. An empty address fails without touching the network.
    Ticket Send(WebRequest request, WebCallback done = {});
    /// Its callback will not be called any more. An old ticket is no mistake.
    void Cancel(Ticket ticket);
    /// Once a frame: calls back for all that has been answered.
    void Deliver();

  protected:
    virtual void Start(Ticket ticket, WebRequest request) = 0;
    virtual void Abort(Ticket ticket) = 0;
    /// Any thread.
    void Finish(Ticket ticket, WebResponse response);

  private:
    Ticket lastTicket_ = 0;
    std::map<Ticket, WebCallback> waiting_;
    std::mutex lock_;
    std::vector<std::pair<Ticket, WebResponse>> finished_;  ///< behind lock_
};

}  // namespace engine
