/*
 * Turns text tables into records and notes what is wrong with its file and line, so reading goes
 * on after a mistake. A file is parsed into headings, and a heading picks the table by name; below
 * it stand single records or groups with levels. ReadRecord hands the lines that apply to a record
 * to LinesReader, whose Field calls come from the record's own Serialize. Tables, places and
 * mistakes add up over all files, which lets an id that is used twice be found across them.
 */
#include "data/meta/tables/MetaTableReader.h"

#include <fmt/format.h>

#include <set>

#include "data/meta/objects/PropertyTable.h"
#include "data/meta/records/MetaBalance.h"
#include "engine/base/Outline.h"
#include "engine/files/Assets.h"

namespace fg {
namespace {

// What a field is for: tower-defence maps, or games in which attack and defence levels are bought.
constexpr std::string_view kVariants[] = {"TD", "AnA"};
constexpr std::string_view kLevelPrefix = "Lv";

// Where a table comes among those of its kind.
constexpr std::string_view kPlace = "place";
// Room for the orders of one heading: with place=2 its records get 2001, 2002 and so on. More than
// 1000 would run into those of place=3.
constexpr int kMostOfATable = 1000;

/// Fills one record from its lines, the nearest one first.
class LinesReader : public MetaPropertyReader {
  public:
    std::vector<const OutlineItem*> lines;
    std::map<std::string, std::string, std::less<>> given;  ///< what the record's place in the table says

    // Filled by Take while the record is serialized; ReadRecord then rejects field names that
    // aren't in it.
    std::set<std::string, std::less<>> known;
    std::vector<std::pair<int, std::string>> mistakes;

    void Field(std::string_view name, int& value) override { Take(name, value, "a whole number"); }
    void Field(std::string_view name, float& value) override { Take(name, value, "a number"); }
    void Field(std::string_view name, bool& value) override { Take(name, value, "true or false"); }
    void Field(std::string_view name, std::string& value) override { Take(name, value, "a text"); }

    void Field(std::string_view name, int& value, std::span<const MetaWord> words) override {
        std::string word;
        Take(name, word, "a word");
        // Without a word the value stays as the record had it, unlike other fields, which Take
        // resets.
        if (word.empty()) return;
        std::string choices;
        for (const MetaWord& choice : words) {
            if (choice.word == word) value = choice.value;
            // The list is complete only when no word fits, which is the only case that prints it.
            choices += (choices.empty() ? "" : ", ") + std::string(choice.word);
            if (choice.word == word) return;
        }
        Complain("is none of: " + choices);
    }

  private:
    // Searches the lines from the nearest, then what the place in the table gives, and only then
    // drops a variant ending and starts over. maxBloodAnATD thus falls back to maxBloodAnA and
    // then to maxBlood. The full name in a heading therefore wins over the short one in the
    // record's own line.
    const std::string* Find(std::string_view name) {
        for (const OutlineItem* line : lines) {
            for (const OutlineItem::Field& field : line->fields) {
                if (field.name != name) continue;
                found_ = &field;
                return &field.value;
            }
        }
        auto found = given.find(name);
        if (found != given.end()) return &found->second;
        for (std::string_view variant : kVariants) {
            if (name.ends_with(variant)) return Find(name.substr(0, name.size() - variant.size()));
        }
        return nullptr;
    }

    template <class T>
    void Take(std::string_view name, T& value, const char* wanted) {
        // A field that nobody gives ends up as 0, false or empty, whatever the record's initial
        // value was. A field without a name gets the same and can't be set from a table.
        value = T();
        if (name.empty()) return;
        known.emplace(name);
        const std::string* text = Find(name);
        if (text && !ReadValue(*text, value)) {
            Complain(std::string("should be ") + wanted);
        }
    }

    void Complain(const std::string& reason) {
        mistakes.emplace_back(found_->line, fmt::format("{}={} {}", found_->name, found_->value, reason));
    }

    const OutlineItem::Field* found_ = nullptr;  // the latest
};

}  // namespace

std::string MetaTableReader::At(const OutlineItem& line) const {
    return fmt::format("{}:{}", file_, line.line);
}

std::string MetaTableReader::PlaceOf(const std::string& metaID) const {
    auto found = places_.find(metaID);
    return found == places_.end() ? std::string() : found->second;
}

void MetaTableReader::ReadAssets() {
    // The two files left out lie in the same folder but hold no record tables.
    for (const std::string& path : Assets::List("tables", "*.txt")) {
        if (path != kBalanceRules && path != PropertyTable::kFile)
            Read(Assets::Read(path).value_or(""), "assets/" + path);
    }
}

void MetaTableReader::Read(std::string_view text, const std::string& file) {
    file_ = file;
    std::vector<OutlineItem> headings;
    try {
        headings = ParseOutline(text, file);
    } catch (const OutlineError& error) {
        // The headings stay empty after this, so nothing of a file with a broken outline is read.
        mistakes.emplace_back(error.what());
    }
    for (const OutlineItem& heading : headings) {
        std::string names;
        bool isRead = false;
        tables.ForEachList([&](const char* name, auto& list) {
            names += (names.empty() ? "" : ", ") + std::string(name);
            // Leaves the lambda for this list only. The walk goes on through the others, so names
            // is complete for the message below.
            if (heading.word != name) return;
            ReadTable(heading, list);
            isRead = true;
        });
        if (!isRead) AddMistake(At(heading), fmt::format("'{}' is no table; there are {}", heading.word, names));
    }
}

template <class Record>
void MetaTableReader::ReadTable(const OutlineItem& heading, std::vector<Record>& list) {
    int place = 0;
    const std::string* text = heading.FindField(kPlace);
    if (text && !ReadValue(*text, place)) AddMistake(At(heading), fmt::format("place={} should be a number", *text));
    // Starts again at each heading; without a place the first record gets order 1.
    nextOrder_ = place * kMostOfATable;

    for (const OutlineItem& group : heading.children) {
        // A group without lines below it is itself one record, with level 0. Otherwise only the
        // lines below make records, and the group's fields are shared by them.
        if (group.children.empty()) ReadRecord({&group, &heading}, group.word, 0, list);
        for (const OutlineItem& line : group.children) {
            int level = 0;
            const bool isLevel = line.word.starts_with(kLevelPrefix) &&
                                 ReadValue(std::string_view(line.word).substr(kLevelPrefix.size()), level);
            // Turns down Lv0, as 0 stands for a record without levels.
            if (isLevel && level > 0) {
                ReadRecord({&line, &group, &heading}, group.word, level, list);
            } else {
                AddMistake(At(line), fmt::format("'{}' is no level of {}; write Lv1, Lv2, ...", line.word, group.word));
            }
        }
    }
}

template <class Record>
void MetaTableReader::ReadRecord(const Lines& lines, const std::string& group, int level, std::vector<Record>& list) {
    LinesReader reader;
    reader.lines = lines;
    // Lines are searched before these, so a field written there wins. Line Lv2 in group House
    // gives the id House_Lv2, the tag House and the level 2; a record without levels has the
    // group's word as its id.
    reader.given = {{"id", level ? group + "_" + lines[0]->word : group},
                    {"tag", group},
                    {"level", std::to_string(level)},
                    {"order", std::to_string(++nextOrder_)}};

    // The record stays in the list even if mistakes are found in it below.
    Record& record = list.emplace_back();
    record.Serialize(reader);

    for (const OutlineItem* line : lines) {
        for (const OutlineItem::Field& field : line->fields) {
            // Only the heading, the last of the lines, may have a place: ReadTable uses it, and no
            // record needs to ask for it.
            const bool isPlace = line == lines.back() && field.name == kPlace;
            if (!isPlace && !reader.known.contains(field.name)) {
                reader.mistakes.emplace_back(field.line, fmt::format("there is no field '{}' here", field.name));
            }
        }
        if (!line->values.empty()) {
            reader.mistakes.emplace_back(line->line,
                                         fmt::format("'{}' has no name; write name=value", line->values[0]));
        }
    }
    for (const auto& [line, reason] : reader.mistakes) {
        std::string mistake = fmt::format("{}:{}: {}", file_, line, reason);
        // What stands in a shared line is wrong for each record below it, but is told once.
        if (std::ranges::find(mistakes, mistake) == mistakes.end()) mistakes.push_back(std::move(mistake));
    }

    const std::string& id = reader.given["id"];
    // All tables share places_, and the first record with an id keeps it, so PlaceOf goes on
    // pointing there.
    auto [place, isNew] = places_.try_emplace(id, At(*lines[0]));
    if (!isNew) AddMistake(At(*lines[0]), fmt::format("{} stands already at {}", id, place->second));
}

}  // namespace fg
