#pragma once
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/Service.h"
#include "engine/objects/Callback.h"

namespace engine {

/// What the interface says, by key, in the player's language. The tables are all files in assets/texts/:
///
///     Menu_Start en="Start" zh="开始"
///
/// An entry without the chosen language is shown in English.
class Texts : public Service<Texts> {
  public:
    /// "en" or "zh"; empty for the system's.
    explicit Texts(std::string language);

    const std::string& Language() const { return language_; }
    void SetLanguage(std::string language);
    Event<> onLanguageChanged;  ///< texts with a key have followed already

    /// Empty, and logged once, for an unknown key.
    const std::string& Find(const std::string& key) { return Find(key, language_); }
    const std::string& Find(const std::string& key, const std::string& language);
    /// A text with `value` in every place of a gap such as "#Host#". Others may have written it: marks such as
    /// <icon=coin> are shown as they stand.
    static std::string Fill(std::string text, std::string_view gap, std::string_view value);
    bool Has(const std::string& key) const { return entries_.count(key) > 0; }
    /// Adds a table, or replaces entries of earlier ones; `file` is for messages.
    void Read(std::string_view table, const std::string& file);

  private:
    struct Entry {
        std::map<std::string, std::string> byLanguage;
    };

    std::string language_;
    std::unordered_map<std::string, Entry> entries_;
    std::unordered_map<std::string, std::string> missing_;
};

}  // namespace engine
