#include "core/LocalizedErrors.h"

#include "engine/ui/text/Texts.h"

namespace fg {

std::string LocalizedErrors::WithCode(const std::string& key, const std::string& code) {
    constexpr std::string_view kPlace = "#Code#";
    std::string text = Texts::Get().Find(key);
    if (text.empty()) text = key + " #Code#";  // the code is what helps
    for (size_t at = text.find(kPlace); at != std::string::npos; at = text.find(kPlace, at + code.size())) {
        text.replace(at, kPlace.size(), code);
    }
    return text;
}

}  // namespace fg
