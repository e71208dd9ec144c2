#pragma once
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Service.h"
#include "engine/frame/Routine.h"

namespace engine {

class Node;

/// Why a command can't be carried out; it ends the program with exit code 1.
class DriveError : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
};

/// Plays the game from outside, for tests and for people who try things out: one command a line, each begun when the
/// one before has ended. The first that fails stops the program.
class Drive : public Service<Drive> {
  public:
    using Words = std::vector<std::string>;  ///< what follows the command; "quoted texts" are one word
    using Command = std::function<Routine<>(Words)>;
    using StatePart = std::function<void(nlohmann::json&)>;

    Drive();
    ~Drive();

    /// Reads commands from a file, or from the standard input for "-"; throws DriveError when there is no such file.
    void ReadFrom(const std::string& file);

    /// `usage` is the command's line for people, and begins with its name.
    void AddCommand(const std::string& usage, Command command);
    /// Adds to what `state` prints.
    void AddState(StatePart part) { stateParts_.push_back(std::move(part)); }
    /// Finds what `until … tree` looks for besides node paths: texts that can be seen.
    void AddVisibleText(std::function<std::string(const Node&)> textOf) { textOf_ = std::move(textOf); }

    /// Numbers that a command was given; throws DriveError for anything else.
    static float Number(const Words& words, size_t index);

    /// The one visible node whose path ends with `path`; throws DriveError when there is none or more than one.
    static Node& FindNode(const std::string& path);

  private:
    struct Input;

    Routine<> RunAll();
    std::string ListCommands() const;
    Routine<> Until(Words words);
    static Routine<> Shoot(Words words);
    void PrintTree(const Words& words) const;
    void PrintState() const;
    std::string Describe(const Node& node) const;
    void AppendTree(const Node& node, int depth, std::string& out) const;

    std::unique_ptr<Input> input_;
    std::map<std::string, std::pair<std::string, Command>> commands_;
    std::vector<StatePart> stateParts_;
    std::function<std::string(const Node&)> textOf_;
    Trackable owner_;
};

}  // namespace engine
