#include "services/backend/ApiRequest.h"

#include <nlohmann/json.hpp>

#include "core/FGLog.h"
#include "core/LocalizedErrors.h"
#include "services/backend/BackendPostRunner.h"
#include "ui/help/WikiDialog.h"
#include "ui/popups/BusyCover.h"

namespace fg {
namespace {

Routine<> Ask(const ApiRequest& request, bool& isDenied) {
    const nlohmann::json answer = co_await BackendPostRunner::Send(request.path, request.fields);
    const auto denial = answer.find("logicError");
    isDenied = denial != answer.end();
    if (isDenied) {
        if (!request.onLogicError) throw std::runtime_error("Error_32062 LogicError: " + denial->dump());
        request.onLogicError(denial->get<int>());
    } else if (request.onAnswer) {
        request.onAnswer(answer);
    }
}

}  // namespace

Routine<bool> ApiRequest::Run(ApiRequest request) {
    bool isDenied = false;
    const bool isAnswered = co_await TryOnline(Ask(request, isDenied), request.isInBackground);
    co_return isAnswered && !isDenied;
}

Routine<bool> TryOnline(Routine<> work, bool isInBackground, std::string otherError) {
    std::string code;
    {
        const BusyCover cover(!isInBackground);
        try {
            co_await work;
            co_return true;
        } catch (const NetworkRequestException& error) {
            code = std::to_string(error.DisplayCode());
        } catch (const std::exception& error) {
            FGLog::LogError(error.what());
            code = otherError;
        }
    }
    if (!isInBackground) ShowNetworkError(code);
    co_return false;
}

void ShowNetworkError(const std::string& code) {
    WikiDialog::Show(LocalizedErrors::WithCode("Manual/Error/NetworkAPI", code), WebPage::Error);
}

}  // namespace fg
