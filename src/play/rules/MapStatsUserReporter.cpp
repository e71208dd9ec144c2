#include "play/rules/MapStatsUserReporter.h"

#include "engine/frame/Clock.h"
#include "engine/frame/Routine.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "services/AccountStore.h"
#include "services/StoragePaths.h"
#include "services/backend/ApiRequest.h"
#include "services/maps/MapProjectRecord.h"

namespace fg {
namespace {

Routine<> SendMapReport(std::string modID, std::string key) {
    ApiRequest request;
    request.path = "/Keldra_Halvex/MapStatistics_User";
    request.fields = {{"modID", modID}, {"key", key}};
    request.isInBackground = true;
    co_await ApiRequest::Run(std::move(request));
}

}  // namespace

bool MapStatsUserReporter::IsCounted(const SceneEnterArgs& args) {
    const bool isPublished = args.mapProject && args.mapProject->folder.starts_with(StoragePaths::kMarketFolder);
    return args.mode == EnterMode::LAN_GAME && isPublished && args.authorName != AccountStore::Get().NickName();
}

void MapStatsUserReporter::Tick() {
    constexpr double kInterval = 5;
    constexpr float kLong = 900;
    const auto* game = Mono_GamePlay_GlobalData::Current();
    if (!game || Clock::Get().RealNow() < nextCheck_) return;
    nextCheck_ = Clock::Get().RealNow() + kInterval;
    if (game->GameTimeSinceLevelLoad() >= kLong) Report("CountGameTotalTimePass", isTimeReported_);
    if (game->IsActive_AnA() && game->GameTimeForDisplay() >= kLong)
        Report("CountHellTimePass", isEndlessTimeReported_);
}

void MapStatsUserReporter::Finish(bool) {
    Report("CountFinishNormalGame", isFinishReported_);
}

void MapStatsUserReporter::Report(const char* key, bool& isReported) {
    if (std::exchange(isReported, true)) return;
    StartRoutine(this, SendMapReport(modID_, key));
}

}  // namespace fg
