#include "services/backend/FileUploadTask.h"

#include <nlohmann/json.hpp>

#include "services/backend/ApiRequest.h"
#include "services/backend/BackendPostRunner.h"
#include "services/backend/BackendSettings.h"
#include "ui/framework/dialog/BusyCover.h"

namespace fg {

Routine<> FileUploadTask::Upload(std::string fileName, std::string bucket, std::string bytes) {
    std::string token;
    ApiRequest request;
    request.path = "/Common/Qiniu_GetUploadToken";
    request.fields = {{"fileName", fileName}, {"bucketName", bucket}};
    request.showsErrors = request.throwsErrors = true;
    request.onAnswer = [&token](const nlohmann::json& answer) { token = answer.at("data").get<std::string>(); };
    co_await ApiRequest::Run(std::move(request));

    std::exception_ptr problem;
    std::string code;
    {
        const BusyCover cover;
        try {
            co_await PostFile(BackendSettings::Get().upload, fileName, token, std::move(bytes));
            co_return;
        } catch (const NetworkRequestException& error) {
            problem = std::current_exception();
            code = std::to_string(error.DisplayCode());
        }
    }
    ShowNetworkError(code);
    std::rethrow_exception(problem);
}

}  // namespace fg
