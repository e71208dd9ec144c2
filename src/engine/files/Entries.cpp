/*
 * Keeps values as one JSON object in a storage file, without a cache: a getter loads the file and
 * picks one value, a setter loads it, changes one value and writes it all again. Load also
 * repairs: it moves a damaged file aside and saves the lines that still parse as a new one. Save
 * and ReadLines belong together, as the rescue depends on one value per line.
 */
#include "engine/files/Entries.h"

#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/files/Storage.h"
#include "engine/os/Hash.h"

namespace engine {

using nlohmann::json;

namespace {

constexpr const char* kHex = "hex";  // bytes are {"hex": "00ff"}, as JSON has only text

std::string Dump(const json& value) {
    // The -1 keeps a value on a single line, which ReadLines needs. Invalid UTF-8 is replaced
    // instead of throwing, so raw bytes don't survive as text and go through SetBytes.
    return value.dump(-1, ' ', false, json::error_handler_t::replace);
}

/// Each value has a line of its own, so that damage costs only those that it has hit.
bool Save(const std::string& path, const json& values) {
    // Two values a and b give four lines: `{`, `    "a": 1,`, `    "b": true` and `}`.
    std::string lines;
    for (const auto& [key, value] : values.items())
        lines += (lines.empty() ? "    " : ",\n    ") + Dump(key) + ": " + Dump(value);
    return Storage::Get().Write(path, "{\n" + lines + "\n}\n");
}

json ReadLines(const std::string& damaged) {
    json values = json::object();
    std::istringstream lines(damaged);
    for (std::string line; std::getline(lines, line);) {
        if (line.ends_with(',')) line.pop_back();
        // `    "a": 1,` loses its comma and parses as `{    "a": 1}`. The outer braces and damaged
        // lines don't parse and are skipped; an empty line adds nothing.
        const json value = json::parse("{" + line + "}", nullptr, false);
        if (value.is_object()) values.update(value);
    }
    return values;
}

/// Nothing when the file can neither be read nor be moved out of the way.
std::optional<json> Load(const std::string& path) {
    Storage& storage = Storage::Get();
    if (!storage.FileExists(path)) return json::object();
    // A file that exists but can't be read counts as damaged, as empty text is no JSON.
    const std::string text = storage.Read(path).value_or("");
    json values = json::parse(text, nullptr, false);
    if (values.is_object()) return values;
    // If the damaged file stays where it is, no values are returned, so that no setter writes over
    // it.
    if (!storage.KeepAside(path)) return std::nullopt;
    values = ReadLines(text);
    // The result is ignored: the rescued values are of use even when they can't be saved now.
    if (!values.empty()) Save(path, values);
    return values;
}

json Find(const std::string& path, std::string_view key) {
    auto values = Load(path);
    if (!values) return {};
    auto found = values->find(key);
    // A missing key gives a JSON null, which fails the type tests of the getters and so leads to
    // their fallback.
    return found == values->end() ? json() : std::move(*found);
}

bool Set(const std::string& path, std::string_view key, json value) {
    auto values = Load(path);
    if (!values) return false;
    (*values)[std::string(key)] = std::move(value);
    return Save(path, *values);
}

}  // namespace

bool Entries::Has(std::string_view key) const {
    auto values = Load(path_);
    return values && values->contains(key);
}

bool Entries::Delete(std::string_view key) {
    auto values = Load(path_);
    if (!values) return false;
    // A key that isn't there counts as deleted, without a write.
    return values->erase(std::string(key)) == 0 || Save(path_, *values);
}

bool Entries::GetBool(std::string_view key, bool fallback) const {
    json value = Find(path_, key);
    return value.is_boolean() ? value.get<bool>() : fallback;
}

int32_t Entries::GetInt(std::string_view key, int32_t fallback) const {
    json value = Find(path_, key);
    if (!value.is_number_integer()) return fallback;
    // The parser holds numbers from zero up as unsigned, so each kind is checked in its own type:
    // 18446744073709551615 read as signed would be -1 and seem to fit. 3000000000 gives the
    // fallback.
    bool fits = value.is_number_unsigned() ? std::in_range<int32_t>(value.get<uint64_t>())
                                           : std::in_range<int32_t>(value.get<int64_t>());
    return fits ? value.get<int32_t>() : fallback;
}

std::string Entries::GetText(std::string_view key, const std::string& fallback) const {
    json value = Find(path_, key);
    return value.is_string() ? value.get<std::string>() : fallback;
}

std::vector<std::string> Entries::GetTexts(std::string_view key, const std::vector<std::string>& fallback) const {
    json value = Find(path_, key);
    // One item that isn't text rejects the whole list. An empty list passes and is returned, not
    // the fallback.
    bool texts =
        value.is_array() && std::all_of(value.begin(), value.end(), [](auto& item) { return item.is_string(); });
    return texts ? value.get<std::vector<std::string>>() : fallback;
}

std::string Entries::GetBytes(std::string_view key) const {
    json value = Find(path_, key);
    // Missing, malformed and truly empty bytes all come back as an empty string; Has tells whether
    // the key exists.
    if (!value.is_object() || !value.contains(kHex) || !value[kHex].is_string()) return {};
    return FromHex(value[kHex].get<std::string>()).value_or("");
}

bool Entries::SetBool(std::string_view key, bool value) {
    return Set(path_, key, value);
}
bool Entries::SetInt(std::string_view key, int32_t value) {
    return Set(path_, key, value);
}
bool Entries::SetText(std::string_view key, const std::string& value) {
    return Set(path_, key, value);
}
bool Entries::SetTexts(std::string_view key, const std::vector<std::string>& value) {
    return Set(path_, key, value);
}
bool Entries::SetBytes(std::string_view key, std::string_view value) {
    // The inner braces make a key and its value, and so an object; a single pair would make an
    // array of two texts.
    return Set(path_, key, {{kHex, ToHex(value)}});
}

}  // namespace engine
