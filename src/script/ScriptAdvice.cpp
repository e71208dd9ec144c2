#include "script/ScriptAdvice.h"

#include <algorithm>
#include <cctype>
#include <numeric>
#include <sstream>

#include "data/meta/tables/ActorConfigTable.h"
#include "script/ScriptCommand.h"

namespace fg {
namespace {

/// How many letters have to be added, left out or changed. Capitals don't matter.
size_t CountSlips(std::string_view a, std::string_view b) {
    const auto isSame = [](char x, char y) {
        return std::tolower(static_cast<unsigned char>(x)) == std::tolower(static_cast<unsigned char>(y));
    };
    std::vector<size_t> slips(b.size() + 1);
    std::iota(slips.begin(), slips.end(), 0);
    for (size_t i = 0; i < a.size(); ++i) {
        size_t diagonal = std::exchange(slips[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j) {
            const size_t changed = diagonal + !isSame(a[i], b[j]);
            diagonal = slips[j + 1];
            slips[j + 1] = std::min({changed, diagonal + 1, slips[j] + 1});
        }
    }
    return slips.back();
}

/// Empty for a name that is known, or unlike all of them.
std::string Guess(const std::string& word, const std::vector<std::string>& names) {
    constexpr size_t kLongest = 60, kLettersForASlip = 6;
    if (word.size() > kLongest || std::ranges::find(names, word) != names.end()) return "";
    size_t fewest = word.size() / kLettersForASlip + 2;
    std::string guess;
    for (const std::string& name : names) {
        const size_t slips = CountSlips(word, name);
        if (slips >= fewest) continue;
        fewest = slips;
        guess = name;
    }
    return guess.empty() ? "" : fmt::format(" Did you mean {}?", guess);
}

/// The ids of all things, and the words that the forms of the arguments have in quotes.
std::vector<std::string> KnownWords(const std::string& forms) {
    std::vector<std::string> words;
    for (const MetaRecord* record : ActorConfigTable::Get().Records()) words.push_back(record->MetaID());
    std::istringstream parts(forms);
    bool isQuoted = false;
    for (std::string part; std::getline(parts, part, '"'); isQuoted = !isQuoted) {
        if (isQuoted) words.push_back(part);
    }
    return words;
}

}  // namespace

std::string ScriptAdvice(const std::string& command, const ScriptArgs& args) {
    const auto known = ScriptCommand::Make(command);
    if (!known) return "There is no such command." + Guess(command, Kinds<ScriptCommand>::Names());
    std::string forms = known->Manual().arguments;
    std::string advice;
    for (const LuaValue& value : args.From(0)) {
        const auto* word = std::get_if<std::string>(&value);
        if (word && advice.empty()) advice = Guess(*word, KnownWords(forms));
    }
    for (size_t end = forms.find('\n'); end != std::string::npos; end = forms.find('\n'))
        forms.replace(end, 1, ", or ");
    return "It takes " + forms + "." + (advice.empty() ? std::string(" ") + known->Manual().about : advice);
}

}  // namespace fg
