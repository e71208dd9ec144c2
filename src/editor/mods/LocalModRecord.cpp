/*
 * Reads the date of a map's last change from its description, and compares its version with the
 * one that comes with the game.
 */
#include "editor/mods/LocalModRecord.h"

#include <cstdio>
#include <ctime>

#include "editor/mods/BuiltInMaps.h"

namespace fg {

std::chrono::system_clock::time_point LocalModRecord::UpdateTime() const {
    // 2024-05-01T13:45:30.1234567+08:00
    std::tm time{};
    float seconds = 0;
    char sign = '+';
    int hours = 0, minutes = 0;
    const int found =
        std::sscanf(desc.lastupdatetime().c_str(), "%4d-%2d-%2dT%2d:%2d:%10f%c%2d:%2d", &time.tm_year, &time.tm_mon,
                    &time.tm_mday, &time.tm_hour, &time.tm_min, &seconds, &sign, &hours, &minutes);
    // A date alone is enough; it then means midnight UTC, as the other fields stay zero.
    if (found < 3) return {};
    time.tm_year -= 1900;
    time.tm_mon -= 1;
    time.tm_sec = static_cast<int>(seconds);
    // In seconds: +08:00 gives 28800, which is subtracted, so 13:45:30 there becomes 05:45:30 UTC.
    const int offset = (hours * 60 + minutes) * (sign == '-' ? -60 : 60);
    return std::chrono::system_clock::from_time_t(timegm(&time) - offset);
}

bool LocalModRecord::HasNewerVersion() const {
    if (!desc.islocal()) return false;
    std::optional<Proto_EGM_ModDesc> latest = BuiltInMaps::ReadDesc(desc.mod_id());
    return latest && latest->version() > desc.version();
}

}  // namespace fg
