#include "engine/web/WebClient.h"

#include "engine/frame/MainThread.h"

namespace engine {

WebClient::WebClient(std::unique_ptr<WebTransport> transport) : transport_(std::move(transport)) {}

Answer<WebResponse> WebClient::Ask(WebRequest request) {
    Answer<WebResponse> answer;
    Send(std::move(request), WebCallback::Unowned([answer](const WebResponse& response) { answer.Give(response); }));
    return answer;
}

int WebClient::Send(WebRequest request, WebCallback done) {
    int ticket = ++lastTicket_;
    waiting_.emplace(ticket, std::move(done));
    auto finish = [ticket](WebResponse response) {
        MainThread::Get().Post([ticket, response = std::move(response)] {
            if (WebClient::Exists()) WebClient::Get().Complete(ticket, response);
        });
    };
    if (request.address.empty()) {
        finish({.failure = "no address"});
    } else {
        transport_->Start(ticket, std::move(request), finish);
    }
    return ticket;
}

void WebClient::Cancel(int ticket) {
    if (waiting_.erase(ticket) > 0) transport_->Abort(ticket);
}

void WebClient::Complete(int ticket, const WebResponse& response) {
    auto waiting = waiting_.extract(ticket);
    if (!waiting.empty() && !waiting.mapped().IsStale()) waiting.mapped()(response);
}

}  // namespace engine
