/*
 * Runs the real program as a child process and drives it through two pipes: commands go to its
 * standard input, and answers come back as lines of JSON on its standard output. State sends a
 * request and reads one line, and Until repeats that until a condition holds or time runs out.
 * Error output goes to a file in a temporary folder, which the destructor removes after killing
 * the process. Waiting is measured by the program's own progress, so a busy machine doesn't fail a
 * test.
 */
#include "support/LiveProgram.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <thread>

#include "support/ReadAll.h"

namespace fg {
namespace {

constexpr double kPatience = 120;  // seconds

/// How much time has passed for a program between two of its states: frames that came late because the machine is busy
/// count for one.
double Passed(const nlohmann::json& before, const nlohmann::json& now) {
    constexpr double kLongestFrame = 0.05;
    const auto since = [&](const char* what) { return now[what].get<double>() - before[what].get<double>(); };
    // If 3 seconds passed but only 10 frames were made, this gives 10 * 0.05 = 0.5 seconds.
    return std::min(since("realTime"), since("frame") * kLongestFrame);
}

}  // namespace

LiveProgram::LiveProgram(const std::filesystem::path& data, bool hasWindow)
    : folder_((std::filesystem::temp_directory_path() / "farrowgate-live-XXXXXX").string()) {
    if (!mkdtemp(folder_.data())) return;
    data_ = data.empty() ? std::filesystem::path(folder_) / "data" : data;
    std::signal(SIGPIPE, SIG_IGN);  // it may have ended when it is told something
    int toProgram[2], fromProgram[2];
    // O_CLOEXEC closes the original pipe ends when the program starts, while the copies made by
    // dup2 stay open. Otherwise the program would hold a writing end of its own input and not
    // notice when the test closes it.
    if (pipe2(toProgram, O_CLOEXEC) != 0 || pipe2(fromProgram, O_CLOEXEC) != 0) return;
    const std::string complaints = folder_ + "/complaints";
    process_ = fork();
    if (process_ == 0) {
        dup2(toProgram[0], STDIN_FILENO);
        dup2(fromProgram[1], STDOUT_FILENO);
        if (!std::freopen(complaints.c_str(), "w", stderr)) _exit(127);
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        // The arguments end at the first null pointer, so without a window the list stops after
        // --headless.
        execl(FARROWGATE_PROGRAM, FARROWGATE_PROGRAM, "--lang", "en", "--data", data_.c_str(), "--drive", "-",
              hasWindow ? "--size" : "--headless", hasWindow ? "640x360" : nullptr, nullptr);
        _exit(127);
    }
    close(toProgram[0]);
    // With this end closed here, reading reports the end of the output once the program is gone.
    close(fromProgram[1]);
    commands_ = toProgram[1];
    output_ = fromProgram[0];
}

LiveProgram::~LiveProgram() {
    close(commands_);
    close(output_);
    if (process_ > 0) {
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }
    std::filesystem::remove_all(folder_);
}

void LiveProgram::Do(const std::string& commands) {
    const std::string lines = commands + "\n";
    [[maybe_unused]] ssize_t written = write(commands_, lines.data(), lines.size());
}

nlohmann::json LiveProgram::State() {
    Do("state");
    nlohmann::json state = nlohmann::json::parse(ReadLine(), nullptr, false);
    // Without a readable answer the result is a null value, which Until recognises because it
    // isn't an object.
    return state.is_discarded() ? nlohmann::json() : state;
}

nlohmann::json LiveProgram::Until(const std::function<bool(const nlohmann::json&)>& isWanted) {
    nlohmann::json state = State();
    for (double left = kPatience; left > 0 && state.is_object() && !isWanted(state);) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        const nlohmann::json before = std::exchange(state, State());
        if (state.is_object()) left -= Passed(before, state);
    }
    // This is also reached when patience or the program has ended, so the caller has to check the
    // state again.
    return state;
}

void LiveProgram::Freeze() const {
    kill(process_, SIGSTOP);
}

void LiveProgram::Sleep(std::chrono::seconds time) const {
    Freeze();
    std::this_thread::sleep_for(time);
    kill(process_, SIGCONT);
}

int LiveProgram::CloseTerminal() {
    kill(process_, SIGHUP);
    int status = 0;
    // The process is reaped here, and its number could be given to another one; -1 keeps the
    // destructor from killing that.
    waitpid(std::exchange(process_, -1), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

int LiveProgram::MegaBytes() const {
    std::ifstream status(fmt::format("/proc/{}/status", process_));
    std::string word;
    int kiloBytes = 0;
    // VmHWM is the largest amount of memory the process has had resident, in kilobytes, not the
    // current one.
    while (status >> word && word != "VmHWM:") {
    }
    status >> kiloBytes;
    return kiloBytes / 1024;
}

double LiveProgram::SecondsOfWork() const {
    std::ifstream status(fmt::format("/proc/{0}/task/{0}/stat", process_));
    std::string word;
    // Skips 13 fields to reach the user and system time, both in clock ticks. The path names the
    // main thread, so work of other threads doesn't count.
    for (int i = 0; i < 13; ++i) status >> word;
    double user = 0, system = 0;
    status >> user >> system;
    return (user + system) / static_cast<double>(sysconf(_SC_CLK_TCK));
}

std::string LiveProgram::Complaints() const {
    return ReadAll(folder_ + "/complaints");
}

/// Gives up on a program that hangs: it works and works, or it doesn't work any more.
std::string LiveProgram::ReadLine() {
    const double begin = SecondsOfWork();
    double worked = begin;
    int idle = 0;  // seconds
    size_t length;
    while ((length = buffer_.find('\n')) == std::string::npos) {
        pollfd state{output_, POLLIN, 0};
        if (poll(&state, 1, 1000) < 0) return {};
        if (!state.revents) {
            // Poll timed out after a second. Work in that second resets the idle count; more than
            // 120 idle seconds in a row, or more than 120 seconds of work in total, end the wait.
            const double before = std::exchange(worked, SecondsOfWork());
            idle = worked > before ? 0 : idle + 1;
            if (idle > kPatience || worked > begin + kPatience) return {};
            continue;
        }
        char part[4096];
        const ssize_t count = read(output_, part, sizeof(part));
        if (count <= 0) return {};
        buffer_.append(part, static_cast<size_t>(count));
    }
    std::string line = buffer_.substr(0, length);
    // What came after the line break stays in the buffer for the next call.
    buffer_.erase(0, length + 1);
    return line;
}

}  // namespace fg
