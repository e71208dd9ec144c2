#include "script/manual/ScriptValue.h"

#include <fmt/ranges.h>

#include "data/meta/tables/ActorConfigTable.h"
#include "data/schema/InfluenceData.h"

namespace fg {
namespace {

using Kind = ScriptValue::Kind;

std::string Quoted(const std::string& text) {
    return '"' + text + '"';
}

/// The id of the unit or building that scripts call so; null when it isn't one of these choices. Heroes aren't units to
/// be sent, but things like all others where both are choices.
const std::string* FindThing(const std::string& text, unsigned choices) {
    constexpr unsigned kAny = ScriptValue::kUnits | ScriptValue::kBuildings;
    const ActorConfigTable& tables = ActorConfigTable::Get();
    const std::string* id = choices & kAny ? tables.ResolveMetaID(text) : nullptr;
    if (!id || (choices & kAny) == kAny) return id;
    const auto* meta = tables.TryGet<IOSOTypeMeta>(*id);
    if (!meta) return nullptr;
    const Struct_OSO_Type type = meta->OSOType();
    const bool isBuilding = type.category == Struct_OSO_Type::Category::Build;
    const bool isChoice = choices & ScriptValue::kBuildings ? isBuilding : !isBuilding && !type.unitInfo.IsHero();
    return isChoice ? id : nullptr;
}

std::string Join(const std::vector<std::string>& parts) {
    return fmt::format("{}", fmt::join(parts, ", "));
}

}  // namespace

std::optional<LuaValue> ScriptValue::Read(const ScriptArgs& args, size_t index) const {
    if (kind == Kind::YesOrNo) return args.Bool(index);
    if (IsNumber()) {
        const double number = kind == Kind::Whole ? args.Int(index) : args.Number(index);
        return number >= least && number <= most ? std::optional<LuaValue>(number) : std::nullopt;
    }
    const std::string text = args.Text(index);
    for (const ScriptWord& word : words) {
        if (text.empty() || (text != word.english && text != word.chinese)) continue;
        return word.number ? LuaValue(int64_t{word.number}) : LuaValue(word.english);
    }
    const bool isAnyFine = choices & (kSides | kMarks | kFunctions) || (!choices && words.empty());
    const std::string* known = isAnyFine ? &text : FindThing(text, choices);
    if (known && !known->empty()) return *known;
    const bool isFine = orNone || (depth > 0 && text.empty());
    return isFine ? std::optional<LuaValue>(std::string()) : std::nullopt;
}

std::string ScriptValue::Range() const {
    if (IsNumber()) {
        if (std::isinf(least)) return "";
        return std::isinf(most) ? fmt::format("≥ {}", least) : fmt::format("{} … {}", least, most);
    }
    std::vector<std::string> parts;
    for (const ScriptWord& word : words) parts.push_back(word.english);
    for (const auto& [choice, called] : kChoices) {
        if (choices & choice) parts.emplace_back(called);
    }
    const bool isInName = parts == std::vector{name};
    return kind == Kind::Word || isInName ? "" : Join(parts);
}

ScriptForm::ScriptForm(std::initializer_list<ScriptForm> parts) {
    for (const ScriptForm& part : parts) values.insert(values.end(), part.values.begin(), part.values.end());
}

std::optional<ScriptArgs> ScriptForm::Read(const ScriptArgs& args) const {
    const size_t count = args.Count();
    const bool isOpen = !values.empty() && values.back().kind == Kind::Rest;
    const size_t most = values.size() - isOpen;
    // It can end where something begins that may be left out
    const bool canEnd = count >= most || values[count].depth > (count ? values[count - 1].depth : 0);
    if (!canEnd || (count > most && !isOpen)) return std::nullopt;
    std::vector<LuaValue> read = args.From(0);
    for (size_t i = 0; i < std::min(count, most); ++i) {
        std::optional<LuaValue> value = values[i].Read(args, i);
        if (!value) return std::nullopt;
        read[i] = *std::move(value);
    }
    return ScriptArgs(std::move(read));
}

bool ScriptForm::AsksForNothing(const ScriptArgs& args) const {
    for (size_t i = 0; i < std::min(values.size(), args.Count()); ++i) {
        if (values[i].isAmount && args.Number(i) == 0) return true;
    }
    return false;
}

std::string ScriptForm::Text() const {
    std::string text;
    int depth = 0;
    for (const ScriptValue& value : values) {
        if (value.name.empty()) continue;
        if (value.depth > depth) text += " [";
        text += (text.empty() ? "" : ", ") + value.name + (value.kind == Kind::Rest ? " …" : "");
        depth = value.depth;
    }
    return text + std::string(static_cast<size_t>(depth), ']');
}

std::string ScriptForm::Example() const {
    std::vector<std::string> parts;
    for (const ScriptValue& value : values) {
        if (!value.name.empty()) parts.push_back(value.usual);
    }
    return Join(parts);
}

namespace ScriptValues {

ScriptValue Word(const char* english, const char* chinese, int number) {
    const std::string word = Quoted(english);
    return {.name = word, .kind = Kind::Word, .usual = word, .words = {{english, chinese, number}}};
}

ScriptValue OneOf(const char* name, std::vector<ScriptWord> words, unsigned choices) {
    ScriptValue value = AnyText(name, words.front().english.c_str(), choices);
    value.words = std::move(words);
    return value;
}

ScriptValue AnyText(const char* name, const char* usual, unsigned choices) {
    return {.name = name, .usual = Quoted(usual), .choices = choices};
}

ScriptValue Number(const char* name, double usual, double least, double most) {
    const std::string code = fmt::format("{}", usual);
    return {.name = name, .kind = Kind::Number, .usual = code, .least = least, .most = most};
}

ScriptValue Whole(const char* name, int usual, double least, double most) {
    ScriptValue value = Number(name, usual, least, most);
    value.kind = Kind::Whole;
    return value;
}

ScriptValue YesOrNo(const char* name, bool usual) {
    return {.name = name, .kind = Kind::YesOrNo, .usual = usual ? "true" : "false"};
}

ScriptValue Code(const char* name, const char* usual) {
    return {.name = name, .kind = Kind::Code, .usual = usual};
}

ScriptValue Rest(const char* usual) {
    return {.name = "VALUES", .kind = Kind::Rest, .usual = usual};
}

ScriptValue Ignored() {
    return {.kind = Kind::Rest};
}

ScriptValue AmountOf(ScriptValue number) {
    number.least = 0;
    number.isAmount = true;
    return number;
}

ScriptValue Seconds(double usual) {
    return AmountOf(Number("SECONDS", usual));
}

ScriptValue Count(int usual, double most) {
    return AmountOf(Whole("COUNT", usual, 0, most));
}

ScriptValue Alignment() {
    return OneOf("ALIGNMENT", {{"Good", "善良"}, {"Evil", "邪恶"}});
}

ScriptValue LevelKind() {
    return OneOf("KIND", {{"Attack", "攻击", 1}, {"Defence", "防御", 2}, {"ExtraBlood", "额外血量", 3}});
}

ScriptValue Unit(const char* usual) {
    return AnyText("UNIT", usual, kUnits);
}

ScriptValue Building(const char* usual) {
    return AnyText("BUILDING", usual, kBuildings);
}

ScriptValue Faction(const char* usual, const char* name) {
    return AnyText(name, usual, kSides);
}

ScriptValue Mark(const char* usual) {
    return AnyText("TAG", usual, kMarks);
}

ScriptValue Function(const char* usual) {
    return AnyText("FUNCTION", usual, kFunctions);
}

ScriptValue Object() {
    return Code("OBJECT", "Share.Host_InstanceID");
}

ScriptValue OrNone(ScriptValue value) {
    value.orNone = true;
    return value;
}

}  // namespace ScriptValues
}  // namespace fg
