/*
 * Passes a finished edit through a text check before the listeners hear of it. OnEditEnded tells
 * the text at once or starts a TextCheckClient, whose result comes back in OnChecked, goes into
 * the field and is told from there. pendingCheck_ owns the running check and also marks that one
 * is running, which OnceChecked goes by.
 */
#include "ui/widget/Mono_TMP_IllegalDetection.h"

#include "engine/ui/widget/InputField.h"
#include "ui/widget/TextCheckClient.h"

namespace fg {

REGISTER_COMPONENT(Mono_TMP_IllegalDetection);

Mono_TMP_IllegalDetection::Mono_TMP_IllegalDetection() = default;

Mono_TMP_IllegalDetection::~Mono_TMP_IllegalDetection() = default;

InputField& Mono_TMP_IllegalDetection::Field() const {
    return GetNode().GetOrAdd<InputField>();
}

void Mono_TMP_IllegalDetection::OnEnable() {
    Field().onEditEnded.Add(this, &Mono_TMP_IllegalDetection::OnEditEnded);
}

void Mono_TMP_IllegalDetection::OnDisable() {
    Field().onEditEnded.Remove(this, &Mono_TMP_IllegalDetection::OnEditEnded);
}

void Mono_TMP_IllegalDetection::TMP_SetText(const std::string& text) {
    Field().SetText(text);
}

const std::string& Mono_TMP_IllegalDetection::TMP_GetText() const {
    return Field().GetText();
}

std::string Mono_TMP_IllegalDetection::GetName() const {
    std::string_view name = TMP_GetText();
    for (size_t before = name.size() + 1; name.size() < before;) {
        before = name.size();
        for (const std::string_view space : {" ", "\u3000"}) {
            if (name.starts_with(space)) name.remove_prefix(space.size());
            if (name.ends_with(space)) name.remove_suffix(space.size());
        }
    }
    return std::string(name);
}

bool Mono_TMP_IllegalDetection::NeedsCheck() const {
    return isDetecting_ && !TMP_GetText().empty() && !TextCheckClient::settings.address.empty();
}

void Mono_TMP_IllegalDetection::OnEditEnded(const std::string& text) {
    // Destroying the client ends an overtaken check silently, so its answer can't replace the
    // newer text.
    pendingCheck_ = nullptr;
    if (!NeedsCheck()) return Tell(text);
    pendingCheck_ = std::make_unique<TextCheckClient>();
    pendingCheck_->Check(text, {this, &Mono_TMP_IllegalDetection::OnChecked}, true);
}

void Mono_TMP_IllegalDetection::OnChecked(bool, const std::string& text) {
    // IsChecking is false again before the listeners run.
    pendingCheck_ = nullptr;
    Field().SetText(text);
    Tell(text);
}

void Mono_TMP_IllegalDetection::Tell(const std::string& text) {
    onTextChanged_(text);
    // Emptied before the call, so that `next` runs only once.
    std::exchange(next_, {})();
}

void Mono_TMP_IllegalDetection::OnceChecked(Callback<> next) {
    if (!IsChecking()) return next();
    next_ = std::move(next);
}

}  // namespace fg
