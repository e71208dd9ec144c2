#include "services/backend/FileUploadTask.h"

#include <nlohmann/json.hpp>

#include "core/BackendSettings.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/BackendPostRunner.h"

namespace fg {

Routine<bool> FileUploadTask::Upload(std::string fileName, std::string bucket, std::string bytes) {
    std::string token;
    ApiRequest request;
    request.path = "/Common/Qiniu_GetUploadToken";
    request.fields = {{"fileName", fileName}, {"bucketName", bucket}};
    request.onAnswer = [&token](const nlohmann::json& answer) { token = answer.at("data").get<std::string>(); };
    bool isDone = co_await ApiRequest::Run(std::move(request));
    if (isDone) {
        isDone = co_await TryOnline(PostFile(BackendSettings::Get().upload, fileName, token, std::move(bytes)));
    }
    co_return isDone;
}

}  // namespace fg
