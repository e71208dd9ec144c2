#pragma once
#include <sys/types.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <nlohmann/json.hpp>
#include <string>

namespace fg {

/// The real program, headless and in real time, played while it runs: for tests in which several meet. Ends with this
/// object.
class LiveProgram {
  public:
    /// Stores everything in that folder, else in one of its own that goes with it. With a window, it is one that nobody
    /// sees.
    explicit LiveProgram(const std::filesystem::path& data = {}, bool hasWindow = false);
    ~LiveProgram();
    LiveProgram(const LiveProgram&) = delete;
    LiveProgram& operator=(const LiveProgram&) = delete;

    /// Lines for --drive. They are done one after the other, as soon as it can.
    void Do(const std::string& commands);
    /// What the command `state` says once all earlier ones are done; null when the program has ended or doesn't answer.
    nlohmann::json State();
    /// Asks for the state until it is as wanted, a long time; gives the last one.
    nlohmann::json Until(const std::function<bool(const nlohmann::json&)>& isWanted);
    /// As if its line had died: nothing comes from it any more.
    void Freeze() const;
    /// As if the lid of its laptop were closed for so long.
    void Sleep(std::chrono::seconds time) const;
    /// As if the terminal had been closed in which it was started. Gives its exit code, -1 when it didn't end by
    /// itself.
    int CloseTerminal();
    /// Where it stores everything.
    const std::filesystem::path& DataFolder() const { return data_; }
    /// The most memory that it has taken so far.
    int MegaBytes() const;
    /// How long its main thread has worked: other programs on the machine don't lengthen that.
    double SecondsOfWork() const;
    /// What it has written to stderr.
    std::string Complaints() const;

  private:
    std::string ReadLine();

    std::string folder_;
    std::filesystem::path data_;
    pid_t process_ = -1;
    int commands_ = -1;
    int output_ = -1;
    std::string buffer_;
};

}  // namespace fg
