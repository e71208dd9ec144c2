#pragma once
#include <chrono>
#include <string>

namespace engine {

std::string GameVersion();  ///< such as "1.4.2"

enum class Platform { Desktop, Android, IOS };
Platform CurrentPlatform();

/// How long this thread has worked: unlike a clock on the wall, it stands while the machine is busy with other things.
std::chrono::nanoseconds WorkTime();

/// Shows a page in the player's own browser. False, logged, for anything but http and https and when there is none.
bool OpenInBrowser(const std::string& address);

}  // namespace engine
