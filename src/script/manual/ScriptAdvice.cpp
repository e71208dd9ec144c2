#include "script/manual/ScriptAdvice.h"

#include <fmt/ranges.h>
#include <algorithm>
#include <cctype>
#include <numeric>

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/text/Texts.h"
#include "script/ScriptCommand.h"
#include "script/manual/ScriptChoices.h"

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

/// Empty for an id that is known, or a word unlike all of them and all that players read instead.
std::string Guess(const std::string& word, const std::vector<ScriptChoice>& choices) {
    constexpr size_t kLongest = 60, kLettersForASlip = 6;
    if (word.size() > kLongest || std::ranges::find(choices, word, &ScriptChoice::id) != choices.end()) return "";
    size_t fewest = word.size() / kLettersForASlip + 2;
    std::string guess;
    for (const ScriptChoice& choice : choices) {
        const size_t slips = std::min(CountSlips(word, choice.name), CountSlips(word, choice.id));
        if (slips >= fewest) continue;
        fewest = slips;
        guess = choice.id;
    }
    return guess.empty() ? "" : ScriptMistake("DidYouMean", guess);
}

void AddNamed(unsigned sorts, std::vector<ScriptChoice>& choices) {
    for (const auto& [sort, name] : ScriptValue::kChoices) {
        if (sorts & sort) std::ranges::move(ScriptChoice::ListAll(sort), std::back_inserter(choices));
    }
}

/// The words and things that it can be.
void AddChoices(const ScriptValue& value, std::vector<ScriptChoice>& choices) {
    for (const ScriptWord& word : value.words) choices.push_back({word.english, word.english});
    const unsigned things = value.choices & (ScriptValue::kUnits | ScriptValue::kBuildings);
    if (!things) return;
    AddNamed(things, choices);
    for (const MetaRecord* record : ActorConfigTable::Get().Records())
        choices.push_back({record->MetaID(), record->MetaID()});
}

/// On the first value that nobody knows but that is like a known one, that is out of range, or that can't be sent.
std::string AdviceOnValues(const std::vector<ScriptForm>& forms, const ScriptArgs& args) {
    const std::vector<LuaValue> given = args.From(0);
    for (size_t i = 0; i < given.size(); ++i) {
        const auto* word = std::get_if<std::string>(&given[i]);
        const bool isThing = word && ActorConfigTable::Get().ResolveMetaID(*word);
        std::vector<ScriptChoice> choices;
        for (const ScriptForm& form : forms) {
            if (i >= form.values.size()) continue;
            const ScriptValue& value = form.values[i];
            if (IsNothing(given[i]) && !value.IsNumber()) return ScriptMistake("InQuotes");
            if (IsNumber(given[i]) && value.IsNumber() && !value.Read(args, i))
                return value.name + ": " + ScriptMistake("Range", value.Range());
            if (isThing && value.choices == ScriptValue::kUnits && !value.Read(args, i))
                return ScriptMistake("NoUnit", *word);
            AddChoices(value, choices);
        }
        if (std::string guess = word && !isThing ? Guess(*word, choices) : ""; !guess.empty()) return guess;
    }
    return "";
}

}  // namespace

std::string ScriptMistake(const std::string& what, const std::string& about) {
    const std::string& named = about.empty() ? Texts::Get().Find("Mistake/NoName") : about;
    return Texts::Fill(Texts::Get().Find("Mistake/" + what), "{}", named);
}

std::string AdviceOnName(const std::string& what, const std::string& name, unsigned sorts) {
    std::vector<ScriptChoice> choices;
    AddNamed(sorts, choices);
    return Texts::Fill(ScriptMistake(what, name), "#hint#", Guess(name, choices));
}

std::string ScriptAdvice(const std::string& command, const ScriptArgs& args) {
    std::string order = "CMD(" + command;
    for (size_t i = 0; i < args.Count(); ++i) order += ", " + args.Text(i);
    order += ")";
    const ScriptDescription* known = ScriptCommand::Find(command);
    if (!known) {
        std::vector<ScriptChoice> commands;
        for (const std::string& name : Kinds<ScriptCommand>::Names()) commands.push_back({name, name});
        return Texts::Fill(ScriptMistake("NoCommand", order), "#hint#", Guess(command, commands));
    }
    std::vector<std::string> forms;
    for (const ScriptForm& form : known->forms) forms.push_back(form.Text());
    const std::string hint = AdviceOnValues(known->forms, args);
    const std::string advice =
        Texts::Fill(ScriptMistake("Takes", order), "#forms#", fmt::format("{}", fmt::join(forms, " | ")));
    return Texts::Fill(advice, "#hint#", hint.empty() ? Texts::Get().Find("CMD/" + known->name) : hint);
}

}  // namespace fg
