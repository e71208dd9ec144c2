#include "data/meta/records/MetaRecord.h"

#include <nlohmann/json.hpp>

#include "core/FGLog.h"
#include "engine/base/Outline.h"

namespace fg {
namespace {

class PackedWriter : public MetaPropertyReader {
  public:
    void Field(std::string_view, int& value) override { Add(value); }
    void Field(std::string_view, float& value) override { Add(value); }
    void Field(std::string_view, bool& value) override { Add(value); }
    void Field(std::string_view, std::string& value) override { Add(value); }
    void Field(std::string_view, int& value, std::span<const MetaWord>) override { Add(value); }

    nlohmann::json json = nlohmann::json::object();

  private:
    template <class T>
    void Add(const T& value) {
        json["a" + std::to_string(counter_++)] = value;
    }

    int counter_ = 0;
};

class PackedReader : public MetaPropertyReader {
  public:
    explicit PackedReader(const nlohmann::json& json) : json_(json) {}

    void Field(std::string_view, int& value) override { Take(value); }
    void Field(std::string_view, float& value) override { Take(value); }
    void Field(std::string_view, bool& value) override { Take(value); }
    void Field(std::string_view, std::string& value) override { Take(value); }
    void Field(std::string_view, int& value, std::span<const MetaWord>) override { Take(value); }

  private:
    template <class T>
    void Take(T& value) {
        auto found = json_.find("a" + std::to_string(counter_++));
        value = found == json_.end() ? T() : found->template get<T>();
    }

    const nlohmann::json& json_;
    int counter_ = 0;
};

}  // namespace

nlohmann::json MetaRecord::ToJson() {
    PackedWriter writer;
    Serialize(writer);
    return std::move(writer.json);
}

void MetaRecord::LoadFromJson(const nlohmann::json& json) {
    PackedReader reader(json);
    Serialize(reader);
}

std::optional<std::pair<float, float>> ReadMetaRange(const std::string& text) {
    float from = 0;
    float to = 0;
    const size_t dash = text.find('-');
    if (dash == std::string::npos) {
        if (ReadValue(text, from)) return {{from, from}};
    } else if (ReadValue(text.substr(0, dash), from) && ReadValue(text.substr(dash + 1), to) && from >= 0 && to >= 0) {
        return std::minmax(from, to);
    }
    return std::nullopt;
}

std::pair<float, float> ParseMetaRange(const std::string& text, const char* complaint, const std::string& metaID) {
    if (auto range = ReadMetaRange(text)) return *range;
    FGLog::LogError("{}{}, [MetaID]:{}", complaint, text, metaID);
    return {1, 1};
}

}  // namespace fg
