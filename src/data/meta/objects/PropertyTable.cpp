/*
 * Turns the text of the property table into a list of lines, each with a ready setter, and later
 * writes them into the tables of an OSOPropertyReader. Words and values are checked while the text
 * is parsed, so a wrong one throws before anything is applied. Applying goes through the lines in
 * the order of the text and leaves out those meant for another mode.
 */
#include "data/meta/objects/PropertyTable.h"

#include <fmt/format.h>

#include "engine/base/Outline.h"
#include "engine/files/Assets.h"

namespace fg {
namespace {

using Holds = PropertyTable::Holds;

constexpr std::pair<std::string_view, Holds> kBlocks[] = {
    {"Game", Holds::Game}, {"Map", Holds::Map}, {"Levels", Holds::Levels}, {"Things", Holds::Things}};

constexpr std::pair<std::string_view, MapMode> kModes[] = {{"Defence", MapMode::Defence}, {"TD", MapMode::TD}};

constexpr std::pair<std::string_view, float ResourceAmounts::*> kResources[] = {
    {"gold", &ResourceAmounts::gold}, {"wood", &ResourceAmounts::wood},   {"stone", &ResourceAmounts::stone},
    {"iron", &ResourceAmounts::iron}, {"power", &ResourceAmounts::power}, {"population", &ResourceAmounts::population},
    {"life", &ResourceAmounts::life}, {"honor", &ResourceAmounts::honor}};

[[noreturn]] void Fail(int line, const std::string& word) {
    throw OutlineError(fmt::format("assets/{}:{}: '{}' isn't understood", PropertyTable::kFile, line, word));
}

template <class Value, size_t kSize>
Value FindWord(const std::pair<std::string_view, Value> (&words)[kSize], const std::string& word, int line) {
    for (const auto& [known, value] : words) {
        if (known == word) return value;
    }
    Fail(line, word);
}

// A resource that isn't named keeps the default of ResourceAmounts. The name is looked up before
// its value is read, so an unknown name is what gets reported.
ResourceAmounts ReadAmounts(const OutlineItem& item) {
    ResourceAmounts amounts;
    for (const OutlineItem::Field& field : item.fields) {
        if (!ReadValue(field.value, amounts.*FindWord(kResources, field.name, field.line)))
            Fail(field.line, field.value);
    }
    return amounts;
}

template <class Value>
PropertyTable::Setter SetterFor(typename Value::Type value) {
    // The key comes in only when the setter runs, because the value is read before anything knows
    // which table it goes to. The template argument fixes the type under which it is stored.
    return [value](ShareBB_Table& table, const HashedName& key) {
        table.GetOrCreate(PropertyKey<Value>(key.text)).SetValue(value);
    };
}

PropertyTable::Setter ReadSetter(const OutlineItem& item) {
    if (item.values.empty() && !item.fields.empty()) return SetterFor<ShareBB_Resource>(ReadAmounts(item));
    // Either fields alone, which make a resource, or exactly one value. Both together, two values
    // or nothing at all are refused.
    if (item.values.size() != 1 || !item.fields.empty()) Fail(item.line, item.word);
    const std::string& text = item.values[0];
    bool isTrue = false;
    int whole = 0;
    float number = 0;
    // The order decides the type: whole numbers are tried before fractions, so 5 becomes an Int
    // and not a Float. What none of the three reads is kept as text.
    if (ReadValue(text, isTrue)) return SetterFor<ShareBB_Bool>(isTrue);
    if (ReadValue(text, whole)) return SetterFor<ShareBB_Int>(whole);
    if (ReadValue(text, number)) return SetterFor<ShareBB_Float>(number);
    return SetterFor<ShareBB_String>(text);
}

}  // namespace

PropertyTable::PropertyTable(std::string_view text) {
    for (const OutlineItem& block : ParseOutline(text, kFile)) ReadBlock(block);
}

PropertyTable PropertyTable::OfTheGame() {
    return PropertyTable(Assets::Read(kFile).value_or(""));
}

void PropertyTable::ReadBlock(const OutlineItem& block) {
    // Serves as a pattern: names and mode hold for the whole block, and each property below fills
    // in its key and setter before a copy is stored.
    Line line{.holds = FindWord(kBlocks, block.word, block.line), .names = block.values};
    for (const OutlineItem::Field& field : block.fields) {
        if (field.name != "mode") Fail(field.line, field.name);
        line.mode = FindWord(kModes, field.value, field.line);
    }
    const bool needsNames = line.holds == Holds::Levels || line.holds == Holds::Things;
    // Refuses both mistakes at once: Things without names gives true == true, and Game with a name
    // gives false == false.
    if (needsNames == line.names.empty()) Fail(block.line, block.word);
    for (const OutlineItem& property : block.children) {
        line.key = property.word;
        line.set = ReadSetter(property);
        line.line = property.line;
        lines_.push_back(line);
    }
}

void PropertyTable::Apply(OSOPropertyReader& properties, MapMode mode) const {
    for (const Line& line : lines_) {
        if (line.mode && *line.mode != mode) continue;
        const HashedName key(line.key);
        // A Map line gives way to a number that the reader already finds under its key, while a
        // Game line overwrites it.
        const bool isKept = line.holds == Holds::Map && properties.TryGet<float>(line.key, "", "");  // all are numbers
        if (line.names.empty() && !isKept) line.set(properties.globalTable, key);
        // Matters only for Levels and Things; the other blocks have no names, so the loop below
        // does nothing for them.
        FGBlackboardRegistry& tables = line.holds == Holds::Levels ? properties.tagTables : properties.metaTables;
        for (const std::string& name : line.names) line.set(tables.GetOrCreate(name), key);
    }
}

}  // namespace fg
