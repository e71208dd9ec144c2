#pragma once
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/frame/Routine.h"
#include "engine/web/WebTransport.h"

namespace fg {

/// One call to the backend, and how it behaves towards the player.
struct ApiRequest {
    std::string path = {};
    std::vector<WebField> fields = {};
    bool isInBackground = false;  ///< else nothing can be touched until it is over
    bool showsErrors = false;
    bool throwsErrors = false;  ///< once they were shown

    /// Reads the answer. What it throws is an error like any other; answers come from elsewhere, so let it.
    std::function<void(const nlohmann::json& answer)> onAnswer = {};
    /// The backend understood but won't do it, and says why by a number. Without this that is an error too.
    std::function<void(int code)> onLogicError = {};

    enum class Outcome { Failed, Denied, Done };
    static Routine<Outcome> Run(ApiRequest request);
};

/// Tells the player that the net failed them, and where to get help.
void ShowNetworkError(const std::string& code);

}  // namespace fg
