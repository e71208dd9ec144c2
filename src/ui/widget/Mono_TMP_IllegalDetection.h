#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"

namespace engine {
class InputField;
}

namespace fg {

class TextCheckClient;

/// On an input field for texts that others will read: what the player has written is checked when the edit ends, and
/// the field then shows what may be used. Dialogs listen here, not to the field.
class Mono_TMP_IllegalDetection final : public Component {
  public:
    Mono_TMP_IllegalDetection();
    ~Mono_TMP_IllegalDetection() override;

    /// Hears of every text that was finished and checked.
    void AddListener(Callback<const std::string&> listener) { onTextChanged_.Add(std::move(listener)); }

    void TMP_SetText(const std::string& text);  ///< no check, no listener
    const std::string& TMP_GetText() const;
    std::string GetName() const;  ///< the text without spaces at its ends; empty when there is nothing else

    void Mark_NotUseIllegalDetect() { isDetecting_ = false; }
    void Mark_UseIllegalDetect() { isDetecting_ = true; }
    /// Before others may read what stands there now.
    bool NeedsCheck() const;
    bool IsChecking() const { return pendingCheck_ != nullptr; }
    /// Calls `next` at once or, while a text is being checked, when the listeners have heard of it: the tap that asks
    /// for something has ended the edit, too.
    void OnceChecked(Callback<> next);

    void OnEnable() override;
    void OnDisable() override;

  private:
    InputField& Field() const;
    void OnEditEnded(const std::string& text);
    void OnChecked(bool isFound, const std::string& text);
    void Tell(const std::string& text);

    Event<const std::string&> onTextChanged_;
    Callback<> next_;
    std::unique_ptr<TextCheckClient> pendingCheck_;
    bool isDetecting_ = true;
};

}  // namespace fg
