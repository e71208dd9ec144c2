#pragma once
#include <string>

#include "core/Common.h"
#include "engine/frame/Delays.h"
#include "engine/objects/Callback.h"
#include "ui/dialog/HUDPanelDialog.h"

namespace engine {
struct WebResponse;
}

namespace fg {

/// Asks a service to mask the words in a player's text that others shouldn't read. It does one check at a time;
/// one that is overtaken by the next, or whose client is destroyed, ends silently.
class TextCheckClient : public Trackable {
  public:
    struct Settings {
        std::string address;  ///< "http://host"; without one, every text is fine
        std::string secret;
    };
    static Settings settings;

    /// Whether something was masked, and the text to use.
    using Done = Callback<bool, const std::string&>;

    ~TextCheckClient() override;

    /// `done` is called once and in a later frame, after 1.5 real seconds at most: then with the text as it is. With
    /// `showsUi` nothing can be touched meanwhile, and the player hears of masked words.
    void Check(std::string text, Done done, bool showsUi);

  private:
    void Send();
    void OnAnswer(const WebResponse& response);
    void Finish(bool isFound, std::string text);
    void Stop();

    std::string text_;
    Done done_;
    bool showsUi_ = false;
    int attempts_ = 0;
    int ticket_ = 0;
    Ref<HUDPanelDialog> busyCover_;
    DelayHandle coverDelay_, deadline_;
};

/// Stars in place of the ranges that the service reports, which count in UTF-16 units. Sets `isFound` when there is
/// one. Throws for an answer that makes no sense.
std::string MaskText(const std::string& text, const std::string& answer, bool& isFound);

}  // namespace fg
