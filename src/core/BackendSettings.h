#pragma once
#include <string>
#include <utility>
#include <vector>

#include "core/Common.h"
#include "engine/base/Service.h"

namespace fg {

/// The servers that this build asks; see assets/settings/Backend.txt, which explains each. What is empty isn't there,
/// and whoever would ask it does without.
struct BackendSettings : Service<BackendSettings> {
    /// Reads Backend.txt in the player's folder, else the one that the game comes with. A mistake in it is logged.
    BackendSettings();

    std::string address;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string modTables, modFiles;
    std::string pictures, picturesEnd;
    std::string ranks;
    std::string likes, likesSecret;
    std::string cloudSaves;
    std::string upload;
    std::string textCheck, textCheckSecret;
    std::string help;
    std::vector<std::string> reviewers;

    /// Maps of other players can be had.
    bool HasMarket() const { return !address.empty() && !modTables.empty() && !modFiles.empty(); }
    bool CanPublish() const { return HasMarket() && !upload.empty(); }
    bool HasCloudSaves() const { return !address.empty() && !cloudSaves.empty() && !upload.empty(); }

  private:
    void Read(const std::string& text, const std::string& file);
};

}  // namespace fg
