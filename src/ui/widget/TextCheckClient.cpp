/*
 * Sends a text to a checking service and turns the answer into the text to use. Check sets a
 * deadline and sends; OnAnswer tries again after a failed request and otherwise masks the text.
 * Each result leaves through Finish. Check and Finish both begin with Stop, which withdraws the
 * timers, the request and the cover, so that nothing left from one check disturbs the next.
 */
#include "ui/widget/TextCheckClient.h"

#include <chrono>
#include <nlohmann/json.hpp>

#include "core/FGLog.h"
#include "engine/base/Utf8.h"
#include "engine/os/Hash.h"
#include "engine/web/WebClient.h"
#include "ui/popups/ClickMessageDialog.h"

namespace fg {
namespace {

// Runs once from Check over all attempts together, so it ends a check before the five seconds
// allowed to a single request.
constexpr float kLongestWait = 1.5f;
constexpr float kCoverDelay = 0.3f;  // the tap that ended the edit has still to reach its button
constexpr int kMostAttempts = 3;
constexpr const char* kApplicationId = "keldra";
constexpr const char* kUnreadable = "*****";
constexpr int kServiceTimeZone = 8 * 3600;  // the service signs with its own time of day

std::string SignedAddress(const TextCheckClient::Settings& settings) {
    using namespace std::chrono;
    auto now = duration_cast<seconds>(system_clock::now().time_since_epoch()).count() + kServiceTimeZone;
    // The signature and the address must carry the same time, so it is read only once.
    std::string sign = Md5(fmt::format("appid={}&ts={}&{}", kApplicationId, now, settings.secret));
    return fmt::format("{}/test/matchService.do?appid={}&ts={}&sign={}", settings.address, kApplicationId, now, sign);
}

// UTF-16 writes characters above U+FFFF as a surrogate pair.
size_t UnitsOf(char32_t character) {
    return character > 0xFFFF ? 2 : 1;
}

}  // namespace

TextCheckClient::Settings TextCheckClient::settings;

// Keeps one flag for each UTF-16 unit, sets those that the answer names and then walks the
// characters along the same units. In an "a", an emoji and a "b" the emoji has units 1 and 2; a
// range from 1 to 1 gives "a**b".
std::string MaskText(const std::string& text, const std::string& answer, bool& isFound) {
    std::u32string characters;
    std::vector<bool> isMasked;  // by UTF-16 unit
    for (size_t at = 0; at < text.size();) {
        characters += NextCharacter(text, at);
        isMasked.resize(isMasked.size() + UnitsOf(characters.back()));
    }
    for (const nlohmann::json& range : nlohmann::json::parse(answer)) {
        auto first = range.at("startPos").get<int64_t>(), last = range.at("endPos").get<int64_t>();
        for (int64_t unit = first; unit <= last; ++unit) {
            // A position outside the text makes at() throw, which OnAnswer catches.
            isMasked.at(static_cast<size_t>(unit)) = true;
            isFound = true;
        }
    }
    std::string masked;
    size_t unit = 0;
    for (char32_t character : characters) {
        size_t count = UnitsOf(character);
        // One masked half is enough, because a character can only be replaced whole.
        if (isMasked[unit] || isMasked[unit + count - 1]) {
            masked.append(count, '*');
        } else {
            AppendUtf8(masked, character);
        }
        unit += count;
    }
    return masked;
}

TextCheckClient::~TextCheckClient() {
    Stop();
}

void TextCheckClient::Check(std::string text, Done done, bool showsUi) {
    Stop();
    attempts_ = 0;
    text_ = std::move(text);
    done_ = std::move(done);
    showsUi_ = showsUi;
    bool hasService = !settings.address.empty();
    if (showsUi && hasService) {
        // An answer that comes sooner cancels this in Stop, and no cover appears.
        coverDelay_ = Delays::Get().Call(
            kCoverDelay, this, [this] { busyCover_ = HUDPanelDialog::OpenWithInfo(); }, TimeKind::Real);
    }
    // Without a service the wait is zero, but the callback still comes through Delays and not from
    // inside Check.
    deadline_ =
        Delays::Get().Call(hasService ? kLongestWait : 0, this, [this] { Finish(false, text_); }, TimeKind::Real);
    if (hasService) Send();
}

void TextCheckClient::Send() {
    // The first request counts too: after three failures the text passes unchanged.
    if (attempts_ == kMostAttempts) {
        Finish(false, text_);
        return;
    }
    ++attempts_;
    WebRequest request;
    request.address = SignedAddress(settings);
    request.method = WebRequest::Method::PostForm;
    request.fields = {{"toCheck", text_}, {"level", "1"}, {"byPinyin", "true"}, {"simpleMatch", "false"}};
    request.connectSeconds = 3;
    request.totalSeconds = 5;
    ticket_ = WebClient::Get().Send(std::move(request), {this, &TextCheckClient::OnAnswer});
}

void TextCheckClient::OnAnswer(const WebResponse& response) {
    if (!response.IsSuccess()) {
        FGLog::LogError("Error_73439: the text couldn't be checked");
        Send();
        return;
    }
    bool isFound = false;
    std::string text = kUnreadable;
    try {
        text = MaskText(text_, response.body, isFound);
    } catch (const std::exception& error) {
        FGLog::LogError("Error_93823: {}", error.what());
    }
    Finish(isFound, text);
}

/// The callback comes last, since it may well destroy this.
void TextCheckClient::Finish(bool isFound, std::string text) {
    Stop();
    if (isFound && showsUi_) ClickMessageDialog::ShowLocalized("Manual/FoundIllegalWordMsg");
    // Moved to a local, so that the callback outlives this client and may start another check,
    // which sets done_ anew.
    Done done = std::move(done_);
    done(isFound, text);
}

void TextCheckClient::Stop() {
    deadline_.Cancel();
    coverDelay_.Cancel();
    if (ticket_) WebClient::Get().Cancel(ticket_);
    if (busyCover_) busyCover_->Close();
    ticket_ = 0;
    busyCover_ = nullptr;
}

}  // namespace fg
