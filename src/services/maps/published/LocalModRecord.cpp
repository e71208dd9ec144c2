/*
 * Compares the stored description of an installed map with the game's own or the published one to
 * tell whether it can be updated, played or ranked, and converts the date text of a description to
 * a time point and back. HasNewerVersion builds on LatestDesc and IsPlayable.
 */
#include "services/maps/published/LocalModRecord.h"

#include <cstdio>
#include <ctime>

#include "engine/files/Storage.h"
#include "services/StoragePaths.h"
#include "services/backend/RemoteTableCache.h"
#include "services/maps/BuiltInMaps.h"

namespace fg {

std::chrono::system_clock::time_point UpdateTime(const Proto_EGM_ModDesc& desc) {
    // 2024-05-01T13:45:30.1234567+08:00, or as many servers write it: 2024-05-01 13:45:30, 2024/5/1 13:45:30
    std::tm time{};
    float seconds = 0;
    char sign = '+';
    int hours = 0, minutes = 0;
    // sscanf counts the fields it has stored, so a date alone gives 3 and is enough; the rest
    // keeps its defaults. For 2024-05-01T13:45:30.1234567+08:00 the offset is 8 * 3600 = 28800
    // seconds, which makes 05:45:30 UTC; the fraction is dropped.
    const int found =
        std::sscanf(desc.lastupdatetime().c_str(), "%4d%*[-/]%2d%*[-/]%2d%*[T ]%2d:%2d:%10f%c%2d:%2d", &time.tm_year,
                    &time.tm_mon, &time.tm_mday, &time.tm_hour, &time.tm_min, &seconds, &sign, &hours, &minutes);
    if (found < 3) return {};
    time.tm_year -= 1900;
    time.tm_mon -= 1;
    time.tm_sec = static_cast<int>(seconds);
    const int offset = (hours * 60 + minutes) * (sign == '-' ? -60 : 60);
    return std::chrono::system_clock::from_time_t(timegm(&time) - offset);
}

void SetUpdateTime(Proto_EGM_ModDesc& desc, std::chrono::system_clock::time_point time) {
    const std::time_t seconds = std::chrono::system_clock::to_time_t(time);
    std::tm utc{};
    gmtime_r(&seconds, &utc);
    // What is left below a full second, in nanoseconds. Divided by 100 it fills seven digits:
    // 123456789 becomes .1234567.
    const auto part =
        std::chrono::duration_cast<std::chrono::nanoseconds>(time.time_since_epoch()).count() % 1'000'000'000;
    desc.set_lastupdatetime(fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}.{:07}+00:00", utc.tm_year + 1900,
                                        utc.tm_mon + 1, utc.tm_mday, utc.tm_hour, utc.tm_min, utc.tm_sec, part / 100));
}

std::optional<Proto_EGM_ModDesc> LocalModRecord::LatestDesc() const {
    if (desc.islocal()) return BuiltInMaps::ReadDesc(desc.mod_id());
    const Proto_EGM_ModDesc* published = RemoteTableCache::Get().TryGet(desc.mod_id());
    return published && RemoteTableCache::CanBeHad(*published) ? std::optional(*published) : std::nullopt;
}

bool LocalModRecord::HasNewerVersion() const {
    const std::optional<Proto_EGM_ModDesc> latest = LatestDesc();
    // A map without its land counts even at an equal version, so that UpdateMod can install it
    // again. True implies that LatestDesc has a value.
    return latest && (latest->version() > desc.version() || !IsPlayable());
}

bool LocalModRecord::IsPlayable() const {
    return Storage::Get().FileExists(folder + "/Mod" + StoragePaths::kEditorQuickSave);
}

bool LocalModRecord::IsGone() const {
    return !desc.islocal() && RemoteTableCache::Get().IsGone(desc.mod_id());
}

bool LocalModRecord::IsRanked() const {
    if (desc.islocal() || desc.ishaverank()) return true;
    // The stored description is as old as the download, so the published one may have become
    // ranked since. Its flag holds for this copy when both are of the same version.
    const Proto_EGM_ModDesc* published = RemoteTableCache::Get().TryGet(desc.mod_id());
    return published && published->version() == desc.version() && published->ishaverank();
}

}  // namespace fg
