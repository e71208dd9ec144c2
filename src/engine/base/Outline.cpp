/*
 * Turns indented text into a tree of items and, in a second step, the texts kept there into typed
 * values. ParseOutline cuts the text into lines, takes each apart with a LineReader and finds its
 * parent on a stack of open items. Mistakes in the structure throw OutlineError with file and
 * line, while the ReadValue functions answer with false and leave the message to their caller.
 * Vectors are read through SplitList, which also undoes the quotes that LineReader left inside
 * brackets.
 */
#include "engine/base/Outline.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

namespace engine {
namespace {

[[noreturn]] void Fail(std::string_view file, int line, std::string_view reason) {
    throw OutlineError(fmt::format("{}:{}: {}", file, line, reason));
}

// '\r' counts as space so that lines ending in "\r\n" read like those ending in "\n".
bool IsSpace(char c) {
    return c == ' ' || c == '\t' || c == '\r';
}

std::string_view Trim(std::string_view text) {
    while (!text.empty() && IsSpace(text.front())) text.remove_prefix(1);
    while (!text.empty() && IsSpace(text.back())) text.remove_suffix(1);
    return text;
}

/// Reads the quoted text that begins at `at` and leaves `at` behind its closing quote; false when it never closes.
bool ReadQuoted(std::string_view text, size_t& at, std::string& out) {
    // The first step skips the opening quote. Characters are appended to `out`, so callers hand
    // over an empty string.
    for (++at; at < text.size(); ++at) {
        char c = text[at];
        if (c == '"') {
            ++at;
            return true;
        }
        if (c == '\\' && at + 1 < text.size()) {
            c = text[++at];
            if (c == 'n') c = '\n';
            if (c == 't') c = '\t';
        }
        out += c;
    }
    return false;
}

/// Splits one line into words, values and name=value pairs.
class LineReader {
  public:
    LineReader(std::string_view text, std::string_view file, int line) : text_(text), file_(file), line_(line) {}

    /// False at the end of the line or at a comment.
    bool Next(std::string& name, std::string& value) {
        while (at_ < text_.size() && IsSpace(text_[at_])) ++at_;
        // A comment is recognised just where a new entry would begin, so a//b stays one word.
        if (at_ >= text_.size() || text_.substr(at_, 2) == "//") return false;
        name.clear();
        value.clear();
        if (text_[at_] != '"' && text_[at_] != '(' && text_[at_] != '[') {
            size_t end = at_;
            while (end < text_.size() && !IsSpace(text_[end]) && text_[end] != '=') ++end;
            value = text_.substr(at_, end - at_);
            at_ = end;
            // An empty name tells the caller that this was a plain word and not a name=value pair.
            if (at_ >= text_.size() || text_[at_] != '=') return true;
            ++at_;
            // What was read as a word turns out to be the name. The swap also leaves `value`
            // empty, as ReadOneValue needs it for a quoted text.
            name.swap(value);
            if (name.empty()) Fail(file_, line_, "a value without a name before '='");
            if (at_ >= text_.size() || IsSpace(text_[at_]))
                Fail(file_, line_, fmt::format("no value after '{}='", name));
        }
        ReadOneValue(value);
        return true;
    }

  private:
    void ReadOneValue(std::string& value) {
        if (text_[at_] == '"') {
            if (!ReadQuoted(text_, at_, value)) Fail(file_, line_, "a text without its closing quote");
            return;
        }
        // Anything but a quoted text runs to the first space outside brackets and quotes, so (2,
        // 2) is one value despite its space. It is kept raw, with inner quotes and escapes,
        // because SplitList still needs them to tell a comma in a text from one between entries.
        size_t start = at_;
        int depth = 0;
        bool quoted = false;
        for (; at_ < text_.size(); ++at_) {
            char c = text_[at_];
            if (quoted) {
                if (c == '\\') ++at_;
                if (c == '"') quoted = false;
                continue;
            }
            if (c == '"') quoted = true;
            if (depth == 0 && IsSpace(c)) break;
            if (c == '(' || c == '[') ++depth;
            if ((c == ')' || c == ']') && --depth < 0) Fail(file_, line_, "a closing bracket too many");
        }
        if (depth > 0 || quoted) Fail(file_, line_, "a bracket or quote that never closes");
        value = text_.substr(start, std::min(at_, text_.size()) - start);
    }

    std::string_view text_;
    std::string_view file_;
    int line_;
    size_t at_ = 0;
};

template <class Number>
bool ReadNumber(std::string_view text, Number& out) {
    text = Trim(text);
    // from_chars takes no leading plus sign.
    if (!text.empty() && text.front() == '+') text.remove_prefix(1);
    Number value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // A number that stops early is refused: "1.5" read as an int ends at the point. Overflow
    // arrives here as an error too.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    if constexpr (std::is_floating_point_v<Number>) {
        // from_chars accepts "inf" and "nan".
        if (!std::isfinite(value)) return false;
    }
    out = value;
    return true;
}

template <class Vector>
bool ReadVector(std::string_view text, Vector& out) {
    typename Vector::value_type single{};
    if (ReadNumber(text, single)) {
        out = Vector(single);
        return true;
    }
    std::vector<std::string> parts;
    if (!SplitList(text, parts) || parts.size() != static_cast<size_t>(Vector::length())) return false;
    Vector value;
    for (int i = 0; i < Vector::length(); ++i) {
        if (!ReadNumber(parts[i], value[i])) return false;
    }
    // Assigned after the last part has been read, so a failure leaves `out` as it was.
    out = value;
    return true;
}

}  // namespace

// Gives the first match, or null. The pointer leads into `fields` and is lost when that vector
// grows.
const std::string* OutlineItem::FindField(std::string_view name) const {
    for (const Field& field : fields) {
        if (field.name == name) return &field.value;
    }
    return nullptr;
}

const OutlineItem* OutlineItem::FindChild(std::string_view childWord) const {
    for (const OutlineItem& child : children) {
        if (child.word == childWord) return &child;
    }
    return nullptr;
}

std::vector<OutlineItem> ParseOutline(std::string_view text, std::string_view file) {
    struct Level {
        int indent;
        OutlineItem* item;
    };
    OutlineItem root;
    // The root's indent of -1 is below that of any line, so the stack never runs empty.
    std::vector<Level> open{{-1, &root}};
    int number = 0;
    while (!text.empty()) {
        ++number;
        size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));

        int indent = 0;
        while (indent < static_cast<int>(line.size()) && line[indent] == ' ') ++indent;
        if (indent < static_cast<int>(line.size()) && line[indent] == '\t') Fail(file, number, "indent with spaces");

        LineReader reader(line, file, number);
        std::string name, value;
        // Blank lines and comments leave before the stack is touched, so their indentation closes
        // no item. They still count in `number`.
        if (!reader.Next(name, value)) continue;
        while (open.back().indent >= indent) open.pop_back();

        OutlineItem* item = open.back().item;
        if (name.empty()) {
            // With items open at indents 0 and 4, a line at 2 closes the one at 4 and becomes a
            // child of the one at 0. Growing `children` may move its elements, but none of them is
            // on the stack here: the parent is on top, so its earlier children have been popped.
            item->children.push_back({value, {}, {}, {}, number});
            item = &item->children.back();
            open.push_back({indent, item});
        } else if (item == &root) {
            Fail(file, number, fmt::format("'{}=' belongs to no line above it", name));
        } else {
            // The item stays on top of the stack and no level is added, so several such lines in a
            // row reach the same item.
            item->fields.push_back({name, value, number});
        }
        while (reader.Next(name, value)) {
            if (name.empty()) {
                item->values.push_back(value);
            } else if (item->FindField(name)) {
                Fail(file, number, fmt::format("'{}' is given twice", name));
            } else {
                item->fields.push_back({name, value, number});
            }
        }
    }
    // A member isn't moved on return by itself; without std::move the whole tree would be copied.
    return std::move(root.children);
}

bool ReadValue(std::string_view text, bool& out) {
    text = Trim(text);
    if (text != "true" && text != "false") return false;
    out = text == "true";
    return true;
}

bool ReadValue(std::string_view text, int& out) {
    return ReadNumber(text, out);
}
bool ReadValue(std::string_view text, float& out) {
    return ReadNumber(text, out);
}
bool ReadValue(std::string_view text, double& out) {
    return ReadNumber(text, out);
}
bool ReadValue(std::string_view text, Vec2& out) {
    return ReadVector(text, out);
}
bool ReadValue(std::string_view text, Vec3& out) {
    return ReadVector(text, out);
}
bool ReadValue(std::string_view text, Vec4& out) {
    return ReadVector(text, out);
}
bool ReadValue(std::string_view text, IVec2& out) {
    return ReadVector(text, out);
}

// Taken as it is, without trimming, so spaces from a quoted text survive.
bool ReadValue(std::string_view text, std::string& out) {
    out = text;
    return true;
}

bool ReadValue(std::string_view text, Color& out) {
    text = Trim(text);
    if (text.empty() || text[0] != '#') return false;
    std::string digits;
    // For #fa0 the digits become ffaa00 and then ffaa00ff, which gives red 1, green 170 / 255,
    // blue 0 and alpha 1. Lengths that fit no form, such as #ff, fail at the check for 8 digits.
    const size_t times = text.size() < 6 ? 2 : 1;  // #fa0 is #ffaa00
    for (char digit : text.substr(1)) digits.append(times, digit);
    if (digits.size() == 6) digits += "ff";
    unsigned value = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (digits.size() != 8 || error != std::errc() || end != digits.data() + digits.size()) return false;
    auto part = [&](int shift) { return static_cast<float>((value >> shift) & 0xff) / 255.0f; };
    out = {part(24), part(16), part(8), part(0)};
    return true;
}

bool SplitList(std::string_view text, std::vector<std::string>& out) {
    text = Trim(text);
    if (text.size() < 2) return false;
    if (!(text.front() == '(' && text.back() == ')') && !(text.front() == '[' && text.back() == ']')) return false;
    text = text.substr(1, text.size() - 2);
    out.clear();
    // "()" is a valid list without entries; without this line it would give one empty entry.
    if (Trim(text).empty()) return true;

    // Commas count at depth 0 alone: (1, (2, 3)) gives "1" and "(2, 3)", which can be split again.
    int depth = 0;
    std::string part;
    bool wasQuoted = false;
    auto finish = [&] {
        out.emplace_back(wasQuoted ? part : std::string(Trim(part)));
        part.clear();
        wasQuoted = false;
    };
    for (size_t at = 0; at < text.size();) {
        char c = text[at];
        if (c == '"' && depth == 0) {
            // Drops the spaces between the comma and the quote. From here on wasQuoted keeps
            // finish() from trimming the text and lets spaces behind the closing quote fall away.
            part.clear();
            wasQuoted = true;
            if (!ReadQuoted(text, at, part)) return false;
            continue;
        }
        if (c == '(' || c == '[') ++depth;
        if (c == ')' || c == ']') --depth;
        if (c == ',' && depth == 0) {
            finish();
        } else if (!wasQuoted || !IsSpace(c)) {
            part += c;
        }
        ++at;
    }
    finish();
    return true;
}

}  // namespace engine
