#pragma once
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/frame/Routine.h"
#include "engine/web/WebTransport.h"

namespace fg {

/// One call to the backend.
struct ApiRequest {
    std::string path = {};
    std::vector<WebField> fields = {};
    bool isInBackground = false;  ///< see TryOnline

    /// Reads the answer. What it throws is an error like any other; answers come from elsewhere, so let it.
    std::function<void(const nlohmann::json& answer)> onAnswer = {};
    /// The backend understood but won't do it, and says why by a number. Without this that is an error too.
    std::function<void(int code)> onLogicError = {};

    /// True when the backend has done it.
    static Routine<bool> Run(ApiRequest request);
};

/// Does something that needs the net. Nothing can be touched until it is over, and the player hears of what goes wrong;
/// in the background neither. False when it went wrong. What isn't the net's fault is shown as `otherError`.
Routine<bool> TryOnline(Routine<> work, bool isInBackground = false, std::string otherError = "Error_61219");

/// Tells the player that the net failed them, and where to get help.
void ShowNetworkError(const std::string& code);

}  // namespace fg
