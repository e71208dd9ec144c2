#include "engine/web/WebClient.h"

namespace engine {

WebClient::Ticket WebClient::Send(WebRequest request, WebCallback done) {
    Ticket ticket = ++lastTicket_;
    waiting_.emplace(ticket, std::move(done));
    if (request.address.empty()) {
        Finish(ticket, {.failure = "no address"});
    } else {
        Start(ticket, std::move(request));
    }
    return ticket;
}

void WebClient::Cancel(Ticket ticket) {
    if (waiting_.erase(ticket) > 0) Abort(ticket);
}

void WebClient::Deliver() {
    std::vector<std::pair<Ticket, WebResponse>> finished;
    {
        std::lock_guard lock(lock_);
        finished.swap(finished_);
    }
    for (const auto& [ticket, response] : finished) {
        auto waiting = waiting_.extract(ticket);
        if (waiting.empty() || !waiting.mapped()) continue;
        Guarded("web answer", [&] { waiting.mapped()(response); });
    }
}

void WebClient::Finish(Ticket ticket, WebResponse response) {
    std::lock_guard lock(lock_);
    finished_.emplace_back(ticket, std::move(response));
}

}  // namespace engine
