#include "core/BackendSettings.h"

#include "engine/base/Log.h"
#include "engine/base/Outline.h"
#include "engine/files/Assets.h"
#include "engine/files/Storage.h"

namespace fg {
namespace {

constexpr const char *kOwnFile = "/Backend.txt", *kAsset = "settings/Backend.txt";

struct AddressField {
    const char* word;
    std::string BackendSettings::* value;
};

constexpr AddressField kFields[] = {
    {"address", &BackendSettings::address},
    {"modTables", &BackendSettings::modTables},
    {"modFiles", &BackendSettings::modFiles},
    {"pictures", &BackendSettings::pictures},
    {"picturesEnd", &BackendSettings::picturesEnd},
    {"ranks", &BackendSettings::ranks},
    {"likes", &BackendSettings::likes},
    {"likesSecret", &BackendSettings::likesSecret},
    {"cloudSaves", &BackendSettings::cloudSaves},
    {"upload", &BackendSettings::upload},
    {"textCheck", &BackendSettings::textCheck},
    {"textCheckSecret", &BackendSettings::textCheckSecret},
    {"help", &BackendSettings::help},
};

OutlineError Unreadable(const OutlineItem& item, const std::string& file) {
    return OutlineError(fmt::format("{}:{}: '{}' isn't understood", file, item.line, item.word));
}

}  // namespace

BackendSettings::BackendSettings() {
    const bool isOwn = Storage::Get().FileExists(kOwnFile);
    const std::optional<std::string> text = isOwn ? Storage::Get().Read(kOwnFile) : Assets::Read(kAsset);
    if (text) Guarded("settings of the servers", [&] { Read(*text, isOwn ? kOwnFile : kAsset); });
}

void BackendSettings::Read(const std::string& text, const std::string& file) {
    for (const OutlineItem& item : ParseOutline(text, file)) {
        const auto* field = std::find_if(std::begin(kFields), std::end(kFields),
                                         [&](const AddressField& one) { return item.word == one.word; });
        if (field != std::end(kFields) && item.values.size() == 1) {
            this->*field->value = item.values[0];
        } else if (item.word == "Header" && item.values.size() == 2) {
            headers.emplace_back(item.values[0], item.values[1]);
        } else if (item.word != "reviewers" || item.values.size() != 1 || !ReadValue(item.values[0], reviewers)) {
            throw Unreadable(item, file);
        }
    }
}

}  // namespace fg
