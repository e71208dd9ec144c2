#include "services/backend/BackendPostRunner.h"

#include <ctime>
#include <nlohmann/json.hpp>

#include "core/BackendSettings.h"
#include "core/FGLog.h"
#include "core/util/FGRandomHexId.h"
#include "engine/web/WebClient.h"
#include "services/AccountStore.h"

namespace fg {
namespace {

constexpr const char* kRequestIdHeader = "X-Request-Id";
// Maps and pictures are larger than answers, and some lines are slow.
constexpr double kFileSeconds = 60;
constexpr size_t kFileBytes = 64u << 20;

/// For the log, up to where it names the account: players send errors along with their reports, see LastError, but
/// nobody else may know that. Servers often repeat what they were asked for.
std::string Excerpt(const std::string& text) {
    constexpr size_t kMost = 300;
    const std::string& account = AccountStore::Get().AccountId();
    return text.substr(0, account.empty() ? kMost : std::min(kMost, text.find(account)));
}

/// Leaves out what lies too deep, since whoever copies or prints it goes down to its bottom. It never throws.
nlohmann::json Parse(const std::string& body) {
    constexpr int kDeepest = 100;
    const auto isNear = [](int depth, nlohmann::json::parse_event_t, nlohmann::json&) { return depth < kDeepest; };
    return nlohmann::json::parse(body, isNear, false);
}

/// What the server sent, whatever it means.
Routine<std::string> Ask(WebRequest request) {
    const std::string address = Excerpt(request.address);
    const bool isFile = request.method == WebRequest::Method::Get;
    const WebResponse response = co_await WebClient::Get().Ask(std::move(request));
    if (response.IsSuccess()) co_return response.body;
    if (response.HasAnswer()) {
        constexpr int kNotThere = 404;
        const std::string line =
            fmt::format("the answer was {}: {}  to {}", response.status, Excerpt(response.body), address);
        // Few players have a picture of themselves: that mustn't take the place of a fault in LastError.
        if (isFile && response.status == kNotThere)
            FGLog::LogWarning(line);
        else
            FGLog::LogError(line);
        throw NetworkRequestException(NetworkRequestException::BadStatus, response.status);
    }
    if (!address.empty()) {
        FGLog::LogError("no answer: {}  from {}", response.failure, address);
    }
    throw NetworkRequestException(NetworkRequestException::NoAnswer);
}

/// An address that isn't set leads nowhere, whatever would follow it.
Routine<std::string> Fetch(const std::string& base, const std::string& rest, WebRequest request = {}) {
    if (!base.empty()) request.address = base + rest;
    return Ask(std::move(request));
}

Routine<std::string> FetchFile(const std::string& base, const std::string& name) {
    return Fetch(base, name, {.totalSeconds = kFileSeconds, .mostBytes = kFileBytes});
}

}  // namespace

NetworkRequestException::NetworkRequestException(ClientCode client, int server)
    : std::runtime_error(
          fmt::format("the request failed: {} here, {} at the server", static_cast<int>(client), server)),
      clientCode(client),
      serverCode(server) {}

Routine<nlohmann::json> BackendPostRunner::Send(std::string path, std::vector<WebField> fields) {
    const BackendSettings& settings = BackendSettings::Get();
    WebRequest request;
    request.method = WebRequest::Method::PostForm;
    if (!settings.address.empty()) request.address = settings.address + path;
    request.headers = settings.headers;
    request.headers.emplace_back(kRequestIdHeader, FGRandomHexId::NewId());
    request.fields = std::move(fields);
    const std::string body = co_await Ask(std::move(request));

    const nlohmann::json answer = Parse(body);
    const auto code = answer.is_object() ? answer.find("code") : answer.end();
    if (code == answer.end() || !code->is_number_integer()) {
        FGLog::LogError("{}: this answer can't be read: {}", path, Excerpt(body));
        throw NetworkRequestException(answer.is_discarded() ? NetworkRequestException::Unreadable
                                                            : NetworkRequestException::NoCode);
    }
    if (*code != 0) {
        FGLog::LogError(fmt::format("{}: the server answered with the code {}", path, code->dump()));
        throw NetworkRequestException(NetworkRequestException::Refused, code->get<int>());
    }
    co_return answer;
}

Routine<std::string> ModTableFetch(std::string name) {
    return FetchFile(BackendSettings::Get().modTables, name);
}

Routine<std::string> ModFileFetch(std::string name) {
    return FetchFile(BackendSettings::Get().modFiles, name);
}

Routine<std::string> ImageFetch(std::string key) {
    const BackendSettings& settings = BackendSettings::Get();
    return Fetch(settings.pictures, key + settings.picturesEnd, {.totalSeconds = kFileSeconds});
}

Routine<std::string> RankDataFetch() {
    return Fetch(BackendSettings::Get().ranks, "", {.totalSeconds = kFileSeconds});
}

Routine<std::string> CloudSaveFetch(std::string name) {
    return Fetch(BackendSettings::Get().cloudSaves, name);
}

Routine<> PostToRankService(std::vector<WebField> fields) {
    constexpr int kDone = 100, kHoursAhead = 8;  // its clock is that of its own country
    const auto time = std::time(nullptr) + kHoursAhead * 3600;
    fields.insert(fields.begin(), {"ts", std::to_string(time)});
    WebRequest request{.address = BackendSettings::Get().likes, .method = WebRequest::Method::PostForm};
    request.fields = std::move(fields);
    const std::string body = co_await Ask(std::move(request));
    const nlohmann::json answer = Parse(body);
    if (answer.is_discarded()) throw NetworkRequestException(NetworkRequestException::Unreadable);
    if (answer.is_object() && answer.value("code", nlohmann::json()) == kDone) co_return;
    FGLog::LogError("a like wasn't counted: " + Excerpt(body));
    throw NetworkRequestException(NetworkRequestException::Refused);
}

Routine<> PostFile(std::string address, std::string fileName, std::string token, std::string bytes) {
    WebRequest request;
    request.address = std::move(address);
    request.method = WebRequest::Method::PostMultipart;
    request.fields = {{"key", fileName}, {"token", std::move(token)}, {"file", std::move(bytes), fileName}};
    request.totalSeconds = kFileSeconds;
    co_await Ask(std::move(request));
}

}  // namespace fg
