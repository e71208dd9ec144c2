#pragma once
#include <optional>

#include "engine/web/WebClient.h"

namespace engine {

/// Answers out of the test: `answer` gets every request; when it gives nothing, the request stays on its way.
class FakeWebClient : public WebClient {
  public:
    std::function<std::optional<WebResponse>(const WebRequest&)> answer;

  private:
    void Start(Ticket ticket, WebRequest request) override {
        if (auto response = answer(request)) Finish(ticket, std::move(*response));
    }
    void Abort(Ticket) override {}
};

}  // namespace engine
