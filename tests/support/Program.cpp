/*
 * Runs the program as a child process with its commands in a temporary folder, waits for it and
 * gathers its exit code and output, from which the reported states can be parsed.
 */
#include "support/Program.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "support/ReadAll.h"

namespace fg {

std::vector<nlohmann::json> ProgramResult::States() const {
    std::vector<nlohmann::json> states;
    std::istringstream lines(output);
    for (std::string line; std::getline(lines, line);) {
        // Other output may stand between the states; a line that starts with a brace must be valid
        // JSON, else parse throws.
        if (line.starts_with("{")) states.push_back(nlohmann::json::parse(line));
    }
    return states;
}

ProgramResult PlayProgram(const std::string& commands, const std::vector<std::string>& options) {
    std::string folder = (std::filesystem::temp_directory_path() / "farrowgate-play-XXXXXX").string();
    if (!mkdtemp(folder.data())) return {};
    std::ofstream(folder + "/commands") << commands;

    std::vector<std::string> words{
        FARROWGATE_PROGRAM, "--headless",        "--fast", "--seed", "1", "--lang", "en", "--data", folder + "/data",
        "--drive",          folder + "/commands"};
    words.insert(words.end(), options.begin(), options.end());
    std::vector<char*> arguments;
    // These point into `words`, which must not change from here until execv.
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    pid_t child = fork();
    if (child == 0) {
        if (!std::freopen((folder + "/output").c_str(), "w", stdout)) _exit(127);
        if (!std::freopen((folder + "/complaints").c_str(), "w", stderr)) _exit(127);
        execv(arguments[0], arguments.data());
        // _exit leaves the buffers copied from the parent unflushed. An exit code of 127 can thus
        // mean that the program never started.
        _exit(127);
    }
    int status = 0;
    waitpid(child, &status, 0);
    ProgramResult result{WIFEXITED(status) ? WEXITSTATUS(status) : -1, ReadAll(folder + "/output"),
                         ReadAll(folder + "/complaints")};
    // Only after both files have been read into the result.
    std::filesystem::remove_all(folder);
    return result;
}

}  // namespace fg
