#include "services/backend/MapStatsRequest.h"

#include "services/backend/ApiRequest.h"

namespace fg {
namespace {

Routine<bool> Send(const char* path, std::string modId, std::string key) {
    ApiRequest request;
    request.path = path;
    request.fields = {{"modID", std::move(modId)}, {"key", std::move(key)}};
    request.isInBackground = true;
    return ApiRequest::Run(std::move(request));
}

}  // namespace

Routine<bool> MapStatsRequest::SendAsPlayer(std::string modId, std::string key) {
    return Send("/Keldra_Halvex/MapStatistics_User", std::move(modId), std::move(key));
}

Routine<bool> MapStatsRequest::SendAsAuthor(std::string modId, std::string key) {
    return Send("/Keldra_Halvex/MapStatistics_Author", std::move(modId), std::move(key));
}

}  // namespace fg
