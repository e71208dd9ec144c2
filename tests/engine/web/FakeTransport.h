#pragma once
#include <optional>

#include "engine/web/WebTransport.h"

namespace engine {

/// Answers out of the test, without a network. A request that gets nothing stays on its way.
class FakeTransport : public WebTransport {
  public:
    using Server = std::function<std::optional<WebResponse>(const WebRequest&)>;
    explicit FakeTransport(Server server) : server_(std::move(server)) {}

    void Start(int, WebRequest request, Finish finish) override {
        if (auto response = server_(request)) finish(std::move(*response));
    }
    void Abort(int) override {}

  private:
    Server server_;
};

}  // namespace engine
