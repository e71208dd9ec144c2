#pragma once
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

namespace fg {

struct ProgramResult {
    int exitCode = -1;  ///< -1 when it was ended by a signal
    std::string output;
    std::string complaints;  ///< what it wrote to stderr

    /// What `state` has told, each time.
    std::vector<nlohmann::json> States() const;
};

/// Plays the real program headless and in fixed frames by these commands, with a data folder of its own that is removed
/// afterwards unless `options` names another.
ProgramResult PlayProgram(const std::string& commands, const std::vector<std::string>& options = {});

/// For players who have never built maps: leads to the list of theirs.
inline const std::string kMyMaps = R"(
    enter workspace
    tap Message/Core/OkBtn 30
    tap Group_EGM/Btn 30
)";

/// For programs whose editor is open.
inline const std::string kLeaveMap = R"(
    tap Btn_Menu 60
    tap Menu/Core/Bottom/Btn_Exit 10
)";
/// Leads into a trial of its map.
inline const std::string kTryMap = R"(
    tap Btn_Menu 10
    tap Btn_Test 10
    tap Confirm/Core/OkBtn 5
    tap Right/Btn_Join 20
    tap Btn_Ready
    tap GroupBtn/Btn_Start 5
    until 20 tree TopRightBar/Btn_Setting
)";

}  // namespace fg
