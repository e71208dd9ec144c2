#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Small named values in a readable file of the storage. Every call goes to the disk: read at start, set on change.
/// A value that is missing or of another type gives the fallback. A damaged file is kept aside and a new one begun with
/// what could be read of it. The setters return false when the value could not be saved, which is logged.
class Entries {
  public:
    explicit Entries(std::string path = "/Entries.json") : path_(std::move(path)) {}

    bool Has(std::string_view key) const;
    bool Delete(std::string_view key);

    bool GetBool(std::string_view key, bool fallback = false) const;
    int32_t GetInt(std::string_view key, int32_t fallback = 0) const;
    std::string GetText(std::string_view key, const std::string& fallback = {}) const;
    std::vector<std::string> GetTexts(std::string_view key, const std::vector<std::string>& fallback = {}) const;
    std::string GetBytes(std::string_view key) const;

    bool SetBool(std::string_view key, bool value);
    bool SetInt(std::string_view key, int32_t value);
    bool SetText(std::string_view key, const std::string& value);
    bool SetTexts(std::string_view key, const std::vector<std::string>& value);
    bool SetBytes(std::string_view key, std::string_view value);

  private:
    std::string path_;
};

}  // namespace engine
