#pragma once
#include <map>

#include "engine/base/Service.h"
#include "engine/frame/Routine.h"
#include "engine/objects/Callback.h"
#include "engine/web/WebTransport.h"

namespace engine {

using WebCallback = Callback<const WebResponse&>;

/// Asks web servers. Answers come at the start of a later frame. An empty address fails without touching the network.
/// Main thread; needs the MainThread service for as long as it lives.
class WebClient : public Service<WebClient> {
  public:
    explicit WebClient(std::unique_ptr<WebTransport> transport = WebTransport::Create());

    /// For routines: `WebResponse response = co_await WebClient::Get().Ask({.address = ...});`
    Answer<WebResponse> Ask(WebRequest request);

    /// The callback is called once, or never when its owner is gone. Gives a ticket to cancel it with.
    int Send(WebRequest request, WebCallback done = {});
    /// Drops a request that is on its way; its callback stays silent. An old ticket is no mistake.
    void Cancel(int ticket);

  private:
    void Complete(int ticket, const WebResponse& response);

    static inline int lastTicket_ = 0;
    std::map<int, WebCallback> waiting_;
    std::unique_ptr<WebTransport> transport_;
};

}  // namespace engine
