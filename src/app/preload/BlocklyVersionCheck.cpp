#include "app/preload/BlocklyVersionCheck.h"

#include <charconv>

#include <nlohmann/json.hpp>

#include "core/FGLog.h"
#include "engine/files/Assets.h"
#include "engine/files/Storage.h"

namespace fg {
namespace {

constexpr const char *kFolder = "/Blockly", *kVersionFile = "/Blockly/Version.txt";

/// 0 when there are none, or nobody knows.
int InstalledVersion() {
    if (!Storage::Get().FileExists(kVersionFile)) return 0;
    const std::string text = Storage::Get().Read(kVersionFile).value_or("");
    int version = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), version);
    return error == std::errc() && end == text.data() + text.size() ? version : 0;
}

}  // namespace

Routine<> BlocklyVersionCheck::Run() {
    co_await NextFrame();
    Guarded("Error_76936", Update);
}

void BlocklyVersionCheck::Update() {
    if (!Assets::Exists(kVersionAsset)) return;
    const auto versions = nlohmann::json::parse(Assets::Read(kVersionAsset).value_or(""));
    const int shipped = versions.at("Version").at("Blockly").get<int>();
    if (shipped <= InstalledVersion()) return;
    const std::optional<std::string> pages = Assets::Read(kPagesAsset);
    if (!pages || !Storage::Get().Unpack(*pages, kFolder) ||
        !Storage::Get().Write(kVersionFile, std::to_string(shipped)))
        FGLog::LogError("Error_76936: the pages of the script editor could not be installed");
}

}  // namespace fg
