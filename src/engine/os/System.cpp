#include "engine/os/System.h"

#include <SDL_platform.h>
#include <spawn.h>
#include <sys/wait.h>

#include <ctime>
#include <thread>

namespace engine {

namespace {

bool IsWebAddress(std::string_view address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) return false;
    return std::all_of(address.begin(), address.end(), [](unsigned char c) { return c > ' ' && c != 0x7F; });
}

/// The browser must neither hold our sockets open nor end with our terminal.
int StartDetached(char* const arguments[], pid_t& process) {
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addclosefrom_np(&files, 3);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    int error = posix_spawnp(&process, arguments[0], &files, &attributes, arguments, environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    return error;
}

}  // namespace

std::string GameVersion() {
    return FARROWGATE_VERSION;
}

Platform CurrentPlatform() {
    const std::string_view name = SDL_GetPlatform();
    return name == "iOS" ? Platform::IOS : name == "Android" ? Platform::Android : Platform::Desktop;
}

std::chrono::nanoseconds WorkTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

bool OpenInBrowser(const std::string& address) {
    if (!IsWebAddress(address)) {
        Log::Error("\"{}\" is no address for the browser", address);
        return false;
    }
    std::string program = "xdg-open";
    std::string page = address;
    char* const arguments[] = {program.data(), page.data(), nullptr};
    pid_t process = 0;
    if (int error = StartDetached(arguments, process); error != 0) {
        Log::Error("the browser can't be opened: {}", std::strerror(error));
        return false;
    }
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return true;
}

}  // namespace engine
