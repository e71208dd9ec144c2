#pragma once
#include <initializer_list>
#include <limits>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "script/manual/ScriptArgs.h"

namespace fg {

/// One that scripts may write in English or Chinese.
struct ScriptWord {
    std::string english, chinese;
    int number = 0;  ///< by which the game knows it; 0 when that is the English word
};

/// Something that a command or function of scripts takes. It is said once, with the words of ScriptValues below: what
/// fits, how manual and advice call it, and what a block offers all come from it.
struct ScriptValue {
    static constexpr double kNoLimit = std::numeric_limits<double>::infinity();

    enum class Kind { Word, Text, Number, Whole, YesOrNo, Code, Rest };
    /// What a text can name. Sides, marks and functions may come later, so that any text can be one.
    enum Choice : unsigned { kUnits = 1, kBuildings = 2, kSides = 4, kMarks = 8, kFunctions = 16 };
    /// As the manual calls them.
    static constexpr std::pair<Choice, const char*> kChoices[] = {
        {kUnits, "UNIT"}, {kBuildings, "BUILDING"}, {kSides, "FACTION"}, {kMarks, "TAG"}, {kFunctions, "FUNCTION"}};

    std::string name;  ///< in the manual: SECONDS; empty for what it doesn't tell
    Kind kind = Kind::Text;
    std::string usual;  ///< in examples and new blocks, as a script writes it
    std::vector<ScriptWord> words;
    unsigned choices = 0;  ///< besides the words
    double least = -kNoLimit, most = kNoLimit;
    bool orNone = false;    ///< what nobody knows is as good as an empty text
    bool isAmount = false;  ///< of 0 there is nothing to do
    int depth = 0;          ///< in so many parts that may be left out, see Maybe

    bool IsNumber() const { return kind == Kind::Number || kind == Kind::Whole; }
    /// As the game knows it: things by their ids, words by their numbers or in English. Nothing when it doesn't fit.
    std::optional<LuaValue> Read(const ScriptArgs& args, size_t index) const;
    /// What it can be, where its name doesn't tell: "7 … 18", "Ground, Boss, UNIT".
    std::string Range() const;
};

/// All that a command or function takes at once, in turn.
struct ScriptForm {
    ScriptForm() = default;
    ScriptForm(ScriptValue value) : values{std::move(value)} {}
    ScriptForm(std::initializer_list<ScriptForm> parts);

    /// What a script has given, as the game knows it. Nothing when it doesn't fit, or is too much or too little.
    std::optional<ScriptArgs> Read(const ScriptArgs& args) const;
    /// Nobody is to come, or no time to pass. Of what was read.
    bool AsksForNothing(const ScriptArgs& args) const;
    std::string Text() const;     ///< "Delay", SECONDS
    std::string Example() const;  ///< "Delay", 30

    std::vector<ScriptValue> values;
};

/// Forms are put together of these. Most are told what a script might write there:
///
///     {Word("Delay", "延迟"), Seconds(30)}
///     {Unit("Goblin_Spear"), Count(8), Maybe(Mark("raider"))}
namespace ScriptValues {
using enum ScriptValue::Choice;

ScriptValue Word(const char* english, const char* chinese = "", int number = 0);
ScriptValue OneOf(const char* name, std::vector<ScriptWord> words, unsigned choices = 0);
ScriptValue AnyText(const char* name, const char* usual, unsigned choices = 0);
ScriptValue Number(const char* name, double usual, double least = -ScriptValue::kNoLimit,
                   double most = ScriptValue::kNoLimit);
ScriptValue Whole(const char* name, int usual, double least = -ScriptValue::kNoLimit,
                  double most = ScriptValue::kNoLimit);
ScriptValue YesOrNo(const char* name, bool usual);
ScriptValue Code(const char* name, const char* usual);  ///< what only Lua can say
ScriptValue Rest(const char* usual);                    ///< all that follow, of any kind
ScriptValue Ignored();                                  ///< what else is given doesn't matter

ScriptValue AmountOf(ScriptValue number);  ///< 0 or more
ScriptValue Seconds(double usual);
ScriptValue Count(int usual, double most = ScriptValue::kNoLimit);
ScriptValue Alignment();  ///< good or evil
ScriptValue LevelKind();  ///< see Struct_AnA_Info::Raise
ScriptValue Unit(const char* usual);
ScriptValue Building(const char* usual);
ScriptValue Faction(const char* usual, const char* name = "FACTION");
ScriptValue Mark(const char* usual);
ScriptValue Function(const char* usual);
ScriptValue Object();  ///< one thing, by its id

ScriptValue OrNone(ScriptValue value);
/// These are given together, or left out.
template <class... Parts>
ScriptForm Maybe(Parts... parts) {
    ScriptForm form{ScriptForm(std::move(parts))...};
    for (ScriptValue& value : form.values) ++value.depth;
    return form;
}

}  // namespace ScriptValues
}  // namespace fg
