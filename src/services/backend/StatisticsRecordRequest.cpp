/*
 * Posts two background records for a device, one marked as a download and one as new, then sets a
 * mark in the stored entries so that later calls return early. Each record's id joins the channel
 * tag, the event and the local quarter of an hour.
 */
#include "services/backend/StatisticsRecordRequest.h"

#include <ctime>

#include "core/BackendSettings.h"
#include "engine/files/Entries.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/RemoteFlagGate.h"

namespace fg {
namespace {

constexpr const char* kMark = "Key_NewDeviceMark_v2";

/// The quarter of an hour, as 3_7_14_2 for 14:37 on the seventh of March.
std::string TimeBucket() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // tm_mon counts from 0, hence the 1 added; the minutes divided by 15 give 0 to 3.
    return fmt::format("{}_{}_{}_{}", local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min / 15);
}

// Takes the request by value, so that the coroutine owns it after Send has returned.
Routine<> Run(ApiRequest request) {
    co_await ApiRequest::Run(std::move(request));
}

void Send(const char* event) {
    ApiRequest request;
    request.path = "/Common/Statistics_AddRecord";
    request.fields = {{"table", "track_keldra"}, {"id", ChannelManager::Get().ChannelTag() + event + TimeBucket()}};
    request.isInBackground = true;
    StartRoutine(&RemoteFlagGate::Get(), Run(std::move(request)));
}

}  // namespace

void StatisticsRecordRequest::SendNewDeviceOnce() {
    if (BackendSettings::Get().address.empty() || !AccountStore::Get().HasAgreed()) return;
    Entries entries;
    if (entries.GetBool(kMark)) return;
    Send("_Download_");
    Send("_New_");
    // Set once both requests are started, without waiting for their answers.
    entries.SetBool(kMark, true);
}

}  // namespace fg
