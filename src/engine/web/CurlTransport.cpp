#include <curl/curl.h>
#include <signal.h>

#include <mutex>
#include <thread>

#include "engine/web/WebTransport.h"

namespace engine {

namespace {

constexpr long kLongestSilence = 8;        // seconds
constexpr int kIdleMilliseconds = 60'000;  // new work wakes the thread at once

/// One request on its way, with all that the library wants to stay where it is.
class Transfer {
  public:
    Transfer(int ticket, const WebRequest& request, WebTransport::Finish finish)
        : ticket_(ticket), mostBytes_(request.mostBytes), finish_(std::move(finish)), curl_(curl_easy_init()) {
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_ERRORBUFFER, reason_);
        Set(CURLOPT_URL, request.address.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 5L);
        Set(CURLOPT_ACCEPT_ENCODING, "");
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // don't wait for a name server when the game ends
        Set(CURLOPT_CONNECTTIMEOUT_MS, std::lround(request.connectSeconds * 1000));
        Set(CURLOPT_TIMEOUT_MS, std::lround(request.totalSeconds * 1000));
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, kLongestSilence);
        Set(CURLOPT_WRITEFUNCTION, &Transfer::Receive);
        Set(CURLOPT_WRITEDATA, this);
        AddHeaders(request);
        if (request.method == WebRequest::Method::PostForm) AddForm(request.fields);
        if (request.method == WebRequest::Method::PostMultipart) AddMultipart(request.fields);
    }
    ~Transfer() {
        curl_easy_cleanup(curl_);
        curl_slist_free_all(headers_);
        curl_mime_free(parts_);
    }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    CURL* Handle() const { return curl_; }
    int Ticket() const { return ticket_; }

    void Finish(CURLcode code) {
        if (code != CURLE_OK) return finish_({.failure = *reason_ ? reason_ : curl_easy_strerror(code)});
        long status = 0;
        curl_easy_getinfo(curl_, CURLINFO_RESPONSE_CODE, &status);
        finish_({.status = static_cast<int>(status), .body = std::move(body_)});
    }

  private:
    template <class Value>
    void Set(CURLoption option, Value value) {
        curl_easy_setopt(curl_, option, value);
    }

    void AddHeaders(const WebRequest& request) {
        headers_ = curl_slist_append(nullptr, "Expect:");  // servers that ignore it cost a second
        for (const auto& [name, value] : request.headers) {
            std::string line = value.empty() ? name + ";" : name + ": " + value;
            std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });
            headers_ = curl_slist_append(headers_, line.c_str());
        }
        Set(CURLOPT_HTTPHEADER, headers_);
    }

    void AddForm(const std::vector<WebField>& fields) {
        auto append = [this](const std::string& text) {
            char* escaped = curl_easy_escape(curl_, text.data(), static_cast<int>(text.size()));
            form_ += escaped;
            curl_free(escaped);
        };
        for (const WebField& field : fields) {
            if (!form_.empty()) form_ += '&';
            append(field.name);
            form_ += '=';
            append(field.value);
        }
        Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(form_.size()));
        Set(CURLOPT_POSTFIELDS, form_.c_str());
    }

    void AddMultipart(const std::vector<WebField>& fields) {
        parts_ = curl_mime_init(curl_);
        for (const WebField& field : fields) {
            curl_mimepart* part = curl_mime_addpart(parts_);
            curl_mime_name(part, field.name.c_str());
            curl_mime_data(part, field.value.data(), field.value.size());
            if (!field.fileName.empty()) curl_mime_filename(part, field.fileName.c_str());
        }
        Set(CURLOPT_MIMEPOST, parts_);
    }

    static size_t Receive(const char* data, size_t, size_t size, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        if (size > transfer.mostBytes_ - transfer.body_.size()) return 0;
        transfer.body_.append(data, size);
        return size;
    }

    int ticket_;
    size_t mostBytes_;
    WebTransport::Finish finish_;
    CURL* curl_;
    curl_slist* headers_ = nullptr;
    curl_mime* parts_ = nullptr;
    std::string form_;
    std::string body_;
    char reason_[CURL_ERROR_SIZE] = {};
};

/// All transfers run on one thread, which is started by the first.
class CurlTransport : public WebTransport {
  public:
    CurlTransport() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
    }
    ~CurlTransport() override {
        Order({.quit = true});
        if (worker_.joinable()) worker_.join();
        curl_multi_cleanup(multi_);
    }

    void Start(int ticket, WebRequest request, Finish finish) override {
        if (!worker_.joinable()) worker_ = std::thread([this] { Work(); });
        Order({.ticket = ticket, .start = std::make_unique<Transfer>(ticket, request, std::move(finish))});
    }
    void Abort(int ticket) override { Order({.ticket = ticket}); }

  private:
    struct Command {
        int ticket = 0;
        std::unique_ptr<Transfer> start = {};  ///< none: drop the one with the ticket
        bool quit = false;
    };

    void Order(Command command) {
        std::lock_guard lock(lock_);
        commands_.push_back(std::move(command));
        curl_multi_wakeup(multi_);
    }

    void Work() {
        // A connection that breaks while it is written to must not end the game.
        sigset_t signals;
        sigemptyset(&signals);
        sigaddset(&signals, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &signals, nullptr);

        while (Obey()) {
            int running = 0;
            curl_multi_perform(multi_, &running);
            CollectFinished();
            curl_multi_poll(multi_, nullptr, 0, kIdleMilliseconds, nullptr);
        }
        while (!transfers_.empty()) Drop(transfers_.begin()->first);
    }

    /// False when it is time to end.
    bool Obey() {
        std::vector<Command> commands;
        {
            std::lock_guard lock(lock_);
            commands.swap(commands_);
        }
        for (Command& command : commands) {
            if (command.quit) return false;
            if (command.start) {
                curl_multi_add_handle(multi_, command.start->Handle());
                transfers_[command.ticket] = std::move(command.start);
            } else {
                Drop(command.ticket);
            }
        }
        return true;
    }

    void CollectFinished() {
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            transfer->Finish(message->data.result);
            Drop(transfer->Ticket());
        }
    }

    void Drop(int ticket) {
        auto found = transfers_.find(ticket);
        if (found == transfers_.end()) return;
        curl_multi_remove_handle(multi_, found->second->Handle());
        transfers_.erase(found);
    }

    CURLM* multi_;
    std::thread worker_;
    std::mutex lock_;
    std::vector<Command> commands_;                       ///< behind lock_
    std::map<int, std::unique_ptr<Transfer>> transfers_;  ///< the worker's own
};

}  // namespace

std::unique_ptr<WebTransport> WebTransport::Create() {
    return std::make_unique<CurlTransport>();
}

}  // namespace engine
