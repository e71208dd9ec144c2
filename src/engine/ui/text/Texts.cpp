/*
 * Holds the texts of the interface by key and language and tells the shown ones when the language
 * changes. The constructor settles the language and reads the tables; Find then looks up a key,
 * and SetLanguage has each Text in the scenes look up its key again.
 */
#include "engine/ui/text/Texts.h"

#include <cstdlib>

#include "engine/base/Outline.h"
#include "engine/files/Assets.h"
#include "engine/objects/Scenes.h"
#include "engine/ui/text/Text.h"

namespace engine {
namespace {

constexpr const char* kFallback = "en";

std::string SystemLanguage() {
    for (const char* name : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) {
        // The first variable that isn't empty decides, even if a later one names Chinese:
        // "zh_CN.UTF-8" gives "zh", "de_DE" gives "en".
        const char* value = std::getenv(name);
        if (value && *value) return std::string_view(value).starts_with("zh") ? "zh" : kFallback;
    }
    return kFallback;
}

}  // namespace

Texts::Texts(std::string language) : language_(language.empty() ? SystemLanguage() : std::move(language)) {
    for (const std::string& path : Assets::List("texts", "*.txt")) {
        if (std::optional<std::string> table = Assets::Read(path)) Read(*table, path);
    }
}

void Texts::Read(std::string_view table, const std::string& file) {
    Guarded("texts", [&] {
        for (const OutlineItem& item : ParseOutline(table, file)) {
            Entry& entry = entries_[item.word];
            for (const OutlineItem::Field& field : item.fields) {
                std::string& text = entry.byLanguage[field.name];
                // The doubled text is logged, yet the later one takes its place.
                if (!text.empty()) Log::Error("{}:{}: there is a text '{}' already", file, item.line, item.word);
                text = field.value;
            }
        }
    });
}

void Texts::SetLanguage(std::string language) {
    language_ = language.empty() ? SystemLanguage() : std::move(language);
    std::vector<Text*> texts;
    if (Scenes::Exists()) {
        for (Node* root : Scenes::Get().Roots()) root->Collect(texts);
    }
    // `language_` is set by now, so the refreshed texts find the new language; the listeners come
    // after them.
    for (Text* text : texts) text->RefreshKey();
    onLanguageChanged();
}

const std::string& Texts::Find(const std::string& key, const std::string& language) {
    auto found = entries_.find(key);
    if (found == entries_.end()) {
        auto [place, isNew] = missing_.try_emplace(key);
        if (isNew) Log::Warning("no text '{}'", key);
        return place->second;
    }
    std::map<std::string, std::string>& byLanguage = found->second.byLanguage;
    auto text = byLanguage.find(language);
    return text != byLanguage.end() ? text->second : byLanguage[kFallback];
}

std::string Texts::Fill(std::string text, std::string_view gap, std::string_view value) {
    std::string plain;
    // With "<" replaced, the value can't open a mark in TextLayout.
    for (const char letter : value) letter == '<' ? plain += "‹" : plain += letter;
    // The search goes on behind what was put in, so a value that contains the gap isn't filled
    // again.
    for (size_t at = text.find(gap); at != std::string::npos; at = text.find(gap, at + plain.size()))
        text.replace(at, gap.size(), plain);
    return text;
}

}  // namespace engine
