#include "script/manual/ScriptCatalogue.h"

#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/files/Assets.h"
#include "engine/ui/text/Texts.h"
#include "script/ScriptCommand.h"
#include "script/ScriptFunction.h"
#include "script/manual/ScriptChoices.h"

namespace fg {
namespace {

using Json = nlohmann::json;

/// Empty when nobody has written one.
std::string Sentence(const std::string& block) {
    const std::string key = "Blocks/" + block;
    return Texts::Get().Has(key) ? Texts::Get().Find(key) : "";
}

/// Numbers may have names too: GOAL1 and so on.
void AddNamesOfNumbers(const ScriptValue& value, Json& json) {
    if (value.kind != ScriptValue::Kind::Whole || std::isinf(value.most)) return;
    for (int number = static_cast<int>(value.least); number <= value.most; ++number) {
        const std::string name = Sentence(fmt::format("Words/{}{}", value.name, number));
        if (!name.empty()) json["words"].push_back({name, std::to_string(number)});
    }
}

Json ToJson(const ScriptValue& value) {
    constexpr const char* kKinds[] = {"word", "text", "number", "whole", "switch", "code", "rest"};
    Json json = {{"name", value.name},
                 {"kind", kKinds[static_cast<int>(value.kind)]},
                 {"usual", value.usual},
                 {"depth", value.depth}};
    if (!std::isinf(value.least)) json["least"] = value.least;
    if (!std::isinf(value.most)) json["most"] = value.most;
    for (const ScriptWord& word : value.words) {
        const std::string name = Sentence("Words/" + word.english);
        json["words"].push_back({name.empty() ? word.english : name, word.english});
    }
    AddNamesOfNumbers(value, json);
    for (const auto& [choice, name] : ScriptValue::kChoices) {
        if (value.choices & choice) json["choices"].push_back(name);
    }
    return json;
}

Json ToJson(const std::string& block, const ScriptForm& form) {
    Json values = Json::array();
    for (const ScriptValue& value : form.values) {
        if (!value.name.empty()) values.push_back(ToJson(value));
    }
    return {{"block", block}, {"sentence", Sentence(block)}, {"values", values}};
}

/// What the page says besides the blocks.
Json PageTexts() {
    constexpr std::string_view kBegin = "Blocks/";
    Json texts = Json::object();
    std::istringstream lines(Assets::Read("texts/BlocksPage.txt").value_or(""));
    for (std::string line; std::getline(lines, line);) {
        const std::string key = line.substr(0, line.find(' '));
        if (key.starts_with(kBegin)) texts[key.substr(kBegin.size())] = Texts::Get().Find(key);
    }
    return texts;
}

/// A form is known by its first word, else by its first value. That stays when others are added, so that stored
/// projects keep their blocks.
Json ToJson(const std::string& name, const std::vector<ScriptForm>& forms) {
    Json blocks = Json::array();
    for (const ScriptForm& form : forms) {
        const auto word = std::ranges::find(form.values, ScriptValue::Kind::Word, &ScriptValue::kind);
        const bool hasWord = word != form.values.end();
        const std::string known = hasWord ? word->words[0].english : form.values.empty() ? "" : form.values[0].name;
        blocks.push_back(ToJson(name + "/" + known, form));
    }
    return blocks;
}

}  // namespace

std::string ScriptCatalogue() {
    Texts& texts = Texts::Get();
    Json catalogue = {{"language", texts.Language()}, {"texts", PageTexts()}};
    for (const ScriptEvent& event : ScriptEvent::All()) {
        catalogue["events"].push_back({{"name", event.name},
                                       {"about", texts.Find("Event/" + event.name)},
                                       {"forms", Json::array({ToJson("On/" + event.name, event.gets)})},
                                       {"needsObject", event.listener == ScriptEvent::Listener::Thing},
                                       {"needsMap", event.listener == ScriptEvent::Listener::Map}});
    }
    for (const ScriptDescription& command : ScriptCommand::All()) {
        catalogue["commands"].push_back({{"name", command.name},
                                         {"about", texts.Find("CMD/" + command.name)},
                                         {"forms", ToJson(command.name, command.forms)},
                                         {"isQueued", command.isQueued},
                                         {"setsPlan", command.resetsSendPlan},
                                         {"needsObject", command.needsObject}});
    }
    for (const ScriptFunction* function : ScriptFunction::All()) {
        catalogue["functions"].push_back({{"name", function->name},
                                          {"about", texts.Find("LowAPI/" + function->name)},
                                          {"forms", ToJson(function->name, std::vector{function->form})},
                                          {"answers", function->name.starts_with("Get")}});
    }
    for (const auto& [choice, name] : ScriptValue::kChoices) {
        Json& pairs = catalogue["choices"][name] = Json::array();
        for (const ScriptChoice& each : ScriptChoice::ListAll(choice)) pairs.push_back({each.name, each.id});
    }
    return catalogue.dump();
}

}  // namespace fg
