#include "script/manual/ScriptManualText.h"

#include <fmt/ranges.h>
#include <set>
#include <sstream>

#include "engine/files/Assets.h"
#include "engine/ui/text/Texts.h"
#include "script/DefaultScripts.h"
#include "script/ScriptCommand.h"
#include "script/ScriptFunction.h"
#include "script/manual/ScriptChoices.h"

namespace fg {
namespace {

void Fill(std::string& text, const std::string& gap, const std::string& value) {
    const size_t at = text.find(gap);
    if (at != std::string::npos) text.replace(at, gap.size(), value);
}

/// What stands at the beginning of the game's script for levels.
std::string AboutLevels() {
    std::istringstream lines(DefaultScripts::Read("shared/Level").value_or(""));
    std::string about;
    for (std::string line; std::getline(lines, line) && line.starts_with("--");)
        about += line.substr(std::min<size_t>(line.size(), 3)) + "\n";
    return about;
}

/// The ids of what map makers are offered, each with its name.
std::string Names(ScriptValue::Choice sort) {
    std::string names;
    for (const ScriptChoice& choice : ScriptChoice::ListAll(sort))
        names += fmt::format("- `{}`: {}\n", choice.id, choice.name);
    return names;
}

std::string Explain(const std::string& key) {
    return Texts::Get().Find(key) + "\n";
}

/// How something is called, what it does and with what values, and an example. `call` begins each call.
std::string Explain(const std::string& key, const std::string& call, const std::vector<ScriptForm>& forms,
                    std::string example) {
    std::string calls, examples;
    std::set<std::string> ranges;
    for (const ScriptForm& form : forms) {
        calls += call + form.Text() + ")\n";
        examples += (examples.empty() ? "" : "\n") + call + form.Example() + ")";
        for (const ScriptValue& value : form.values) {
            const bool isPlain = value.IsNumber() && std::isinf(value.most);
            if (!isPlain && !value.Range().empty())
                ranges.insert(fmt::format("- `{}`: {}\n", value.name, value.Range()));
        }
    }
    Fill(example, "{}", examples);
    return fmt::format("\n```\n{}```\n{}{}\n```lua\n{}\n```\n", calls, Explain(key), fmt::join(ranges, ""), example);
}

std::string Commands() {
    std::string text;
    for (const ScriptDescription& command : ScriptCommand::All()) {
        text += fmt::format("\n### {} ({})\n", command.name, command.chineseName) +
                Explain("CMD/" + command.name, "CMD(\"" + command.name + "\", ", command.forms, command.example);
    }
    return text;
}

std::string Functions() {
    std::string text;
    for (const ScriptFunction* function : ScriptFunction::All()) {
        const std::string& name = function->name;
        text += "\n### " + name + "\n" +
                Explain("LowAPI/" + name, "LowAPI." + name + "(", {function->form}, function->example);
    }
    return text;
}

std::string Events() {
    std::string text;
    for (const ScriptEvent& event : ScriptEvent::All())
        text += fmt::format("- `{}({})`: {}", event.name, event.gets.Text(), Explain("Event/" + event.name));
    return text;
}

}  // namespace

std::string ScriptManualText() {
    std::string manual = Assets::Read(Texts::Get().Find("Scripts/ManualFile")).value_or("");
    Fill(manual, "{levels}\n", AboutLevels());
    Fill(manual, "{events}\n", Events());
    Fill(manual, "{commands}\n", Commands());
    Fill(manual, "{functions}\n", Functions());
    Fill(manual, "{units}\n", Names(ScriptValue::kUnits));
    Fill(manual, "{buildings}\n", Names(ScriptValue::kBuildings));
    return manual;
}

}  // namespace fg
