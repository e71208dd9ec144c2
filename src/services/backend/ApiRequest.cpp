#include "services/backend/ApiRequest.h"

#include <nlohmann/json.hpp>

#include "core/FGLog.h"
#include "core/LocalizedErrors.h"
#include "services/backend/BackendPostRunner.h"
#include "ui/dialogs/help/WikiDialog.h"
#include "ui/framework/dialog/BusyCover.h"

namespace fg {

Routine<ApiRequest::Outcome> ApiRequest::Run(ApiRequest request) {
    std::string code;
    std::exception_ptr problem;
    {
        const BusyCover cover(!request.isInBackground);
        try {
            const nlohmann::json answer = co_await BackendPostRunner::Send(request.path, request.fields);
            const auto denial = answer.find("logicError");
            if (denial == answer.end()) {
                if (request.onAnswer) request.onAnswer(answer);
                co_return Outcome::Done;
            }
            if (request.onLogicError) {
                request.onLogicError(denial->get<int>());
                co_return Outcome::Denied;
            }
            throw std::runtime_error("Error_32062 LogicError: " + denial->dump());
        } catch (const NetworkRequestException& error) {
            problem = std::current_exception();
            code = std::to_string(error.DisplayCode());
        } catch (const std::exception& error) {
            problem = std::current_exception();
            code = "Error_61219";
            FGLog::LogError(error.what());
        }
    }
    if (request.showsErrors) ShowNetworkError(code);
    if (request.throwsErrors) std::rethrow_exception(problem);
    co_return Outcome::Failed;
}

void ShowNetworkError(const std::string& code) {
    WikiDialog::Show(LocalizedErrors::WithCode("Manual/Error/NetworkAPI", code), WebPage::Error);
}

}  // namespace fg
