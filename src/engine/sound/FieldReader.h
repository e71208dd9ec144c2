/*
 * Turns the named fields of one outline item into checked values, and reports a bad one by
 * throwing OutlineError with its place. Each reading method looks its field up through Find, which
 * also notes the name as known. ExpectNoOthers compares the item's fields with these names, so it
 * has to follow all the reads. A missing field leaves the caller's value as it was, which lets
 * defaults be set beforehand.
 */
#pragma once
#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Outline.h"
#include "engine/sound/Pitch.h"

namespace engine {

/// Reads the fields of one line and fails with file and line.
class FieldReader {
  public:
    // Both the item and the text behind the file name are only referred to, so they must outlive
    // the reader.
    FieldReader(const OutlineItem& item, std::string_view file) : item_(item), file_(file) {}

    [[noreturn]] void Fail(int line, const std::string& reason) const {
        throw OutlineError(fmt::format("{}:{}: {}", file_, line, reason));
    }

    /// False when the line doesn't have it. Takes only values within the range, both of a pair.
    template <class Value>
    bool Read(const char* name, Value& out, float low, float high) {
        const OutlineItem::Field* field = Find(name);
        if (!field) return false;
        if (!ReadValue(field->value, out) || !InRange(out, low, high)) {
            Fail(field->line, fmt::format("{}={}: from {} to {} is possible", name, field->value, low, high));
        }
        return true;
    }

    /// In hertz, from and to.
    void ReadPitch(Vec2& out) {
        const OutlineItem::Field* field = Find("pitch");
        if (!field) return;
        std::vector<std::string> parts;
        // A single value stands for both ends: 440 becomes from 440 to 440. A list must have
        // exactly two parts.
        if (!SplitList(field->value, parts)) parts = {field->value, field->value};
        bool good = parts.size() == 2;
        for (int i = 0; good && i < 2; ++i) {
            int key = ReadKey(parts[i]);
            // Notes are tried first and may be mixed with hertz in one pair. Only a plain number
            // is held to the range from 10 to 20000.
            if (key >= 0) {
                out[i] = KeyToHertz(key);
            } else {
                good = ReadValue(parts[i], out[i]) && InRange(out[i], 10, 20000);
            }
        }
        if (!good) Fail(field->line, fmt::format("pitch={} is neither hertz nor a note", field->value));
    }

    /// A note by its name.
    void ReadNote(const char* name, int& out) {
        const OutlineItem::Field* field = Find(name);
        if (!field) return;
        out = ReadKey(field->value);
        if (out < 0) Fail(field->line, fmt::format("{}={} is no note", name, field->value));
    }

    /// Call it last: whatever hasn't been read is a mistake.
    void ExpectNoOthers() const {
        for (const auto& field : item_.fields) {
            if (std::find(known_.begin(), known_.end(), field.name) == known_.end()) {
                Fail(field.line, fmt::format("{} has no '{}'", item_.word, field.name));
            }
        }
    }

  private:
    const OutlineItem::Field* Find(std::string_view name) {
        // Noted even when the field is absent, which does no harm. Only the view is kept, so the
        // name's text must live until ExpectNoOthers; literals do. Of fields with the same name
        // the first one counts.
        known_.push_back(name);
        for (const auto& field : item_.fields) {
            if (field.name == name) return &field;
        }
        return nullptr;
    }
    // Both ends belong to the range, and NaN fails the comparison.
    static bool InRange(float value, float low, float high) { return value >= low && value <= high; }
    static bool InRange(int value, float low, float high) { return InRange(static_cast<float>(value), low, high); }
    static bool InRange(Vec2 value, float low, float high) {
        return InRange(value.x, low, high) && InRange(value.y, low, high);
    }

    const OutlineItem& item_;
    std::string_view file_;
    std::vector<std::string_view> known_;
};

}  // namespace engine
