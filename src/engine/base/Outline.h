#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// What is wrong in a readable asset; the text names file and line.
class OutlineError : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
};

/// One line of an outline with the lines that are indented below it.
///
/// All readable assets (templates, models, themes, sounds, tables) are written so:
///
///     // a comment
///     Tower "Archer tower" size=(2, 2) color=#8fb339
///         Roof height=1.5
///             material=wood           a line that begins with name=value belongs to the line above it
///
/// Values: bare words, "texts" with \n \" \\ and \t, (tuples), [lists]. They are kept as text and read by their user.
struct OutlineItem {
    struct Field {
        std::string name;
        std::string value;
        int line = 0;
    };

    std::string word;                 ///< the first word of the line
    std::vector<std::string> values;  ///< what follows it without a name
    std::vector<Field> fields;
    std::vector<OutlineItem> children;
    int line = 0;

    const std::string* FindField(std::string_view name) const;
    const OutlineItem* FindChild(std::string_view word) const;
};

/// The lines without indentation. Throws OutlineError with file and line.
std::vector<OutlineItem> ParseOutline(std::string_view text, std::string_view file);

/// Reads a value as a type: false when the text isn't one. Numbers must use the whole text and be finite.
bool ReadValue(std::string_view text, bool& out);  ///< true, false
bool ReadValue(std::string_view text, int& out);
bool ReadValue(std::string_view text, float& out);
bool ReadValue(std::string_view text, double& out);
bool ReadValue(std::string_view text, std::string& out);
bool ReadValue(std::string_view text, Vec2& out);  ///< (x, y), or one number for both
bool ReadValue(std::string_view text, Vec3& out);  ///< (x, y, z), or one number for all
bool ReadValue(std::string_view text, Vec4& out);
bool ReadValue(std::string_view text, IVec2& out);
bool ReadValue(std::string_view text, Color& out);  ///< #rrggbb, #rrggbbaa, or a digit for each part

/// The entries of "(a, b)" or "[a, b]", split at the outermost commas; false when the text is neither.
bool SplitList(std::string_view text, std::vector<std::string>& out);

template <class Item>
bool ReadValue(std::string_view text, std::vector<Item>& out) {
    std::vector<std::string> parts;
    if (!SplitList(text, parts)) return false;
    std::vector<Item> items(parts.size());
    for (size_t i = 0; i < parts.size(); ++i) {
        if (!ReadValue(parts[i], items[i])) return false;
    }
    out = std::move(items);
    return true;
}

}  // namespace engine
