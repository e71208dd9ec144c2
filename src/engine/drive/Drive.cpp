/*
 * Carries out text commands, from a file or the standard input, while the game runs. ReadFrom
 * opens the input and starts RunAll, which parses each line as an outline item, looks up its first
 * word and awaits that command's routine before it takes the next line. Commands report trouble by
 * throwing; RunAll catches it in one place, prints the line to stderr and asks the engine to quit
 * with code 1. What `tree` and `state` find goes to stdout.
 */
#include "engine/drive/Drive.h"

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/app/Engine.h"
#include "engine/base/Outline.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Patience.h"
#include "engine/graphics/Image.h"
#include "engine/model/ModelPictures.h"
#include "engine/objects/Node.h"
#include "engine/objects/Scenes.h"

namespace engine {

/// Lines of a file descriptor. The game goes on while none has come, but a fast one would run away from whoever drives
/// it and stands still instead.
struct Drive::Input {
    // Takes over the descriptor and closes it at the end, except for the standard input, which
    // wasn't opened here. A copy would close it twice, so there is none.
    explicit Input(int descriptor) : file(descriptor) {}
    ~Input() {
        if (file != STDIN_FILENO) close(file);
    }
    Input(const Input&) = delete;
    Input& operator=(const Input&) = delete;

    bool TakeLine(std::string& line) {
        size_t end;
        while ((end = buffer.find('\n')) == std::string::npos && Fill()) {
        }
        if (end == std::string::npos) {
            // The last line of a file is a command even without a newline behind it.
            if (!isAtEnd || buffer.empty()) return false;
            end = buffer.size();
        }
        line = buffer.substr(0, end);
        buffer.erase(0, end + 1);
        ++lineNumber;
        return true;
    }
    bool IsOver() const { return isAtEnd && buffer.empty(); }

    /// False when nothing has come.
    bool Fill() {
        pollfd state{file, POLLIN, 0};
        // A timeout of 0 returns at once and lets the frame go on; -1, for a fast game, blocks
        // here until input comes.
        if (isAtEnd || poll(&state, 1, Engine::Get().Settings().isFast ? -1 : 0) <= 0) return false;
        char part[4096];
        ssize_t length = read(file, part, sizeof(part));
        // An error while reading ends the input just as the end of the file does.
        if (length <= 0) isAtEnd = true;
        if (length > 0) buffer.append(part, static_cast<size_t>(length));
        return length > 0;
    }

    int file;
    std::string buffer;
    int lineNumber = 0;
    bool isAtEnd = false;
};

namespace {

/// Long frames count for what they move the game.
Routine<> Wait(double seconds) {
    // For 0 seconds or less it ends without passing a frame.
    for (double passed = 0; passed < seconds;) {
        co_await NextFrame();
        passed += std::min(Clock::Get().RealDelta(), Clock::kLongestDelta);
    }
}

// Gives work that needs no frames the shape of a Command, which has to return a routine.
Routine<> Now(std::function<void()> work) {
    work();
    co_return;
}

bool EndsWithPath(const std::string& path, const std::string& tail) {
    if (path.size() < tail.size() || path.compare(path.size() - tail.size(), tail.size(), tail) != 0) return false;
    // The match must begin at a whole part of the path: "World/Tower" ends with "Tower" but not
    // with "wer".
    return path.size() == tail.size() || path[path.size() - tail.size() - 1] == '/';
}

/// Options, "name=value", come after everything else.
Drive::Words WordsOf(const OutlineItem& line) {
    Drive::Words words = line.values;
    for (const OutlineItem::Field& field : line.fields) words.push_back(field.name + "=" + field.value);
    return words;
}

void CollectByTail(Node& node, const std::string& tail, std::vector<Node*>& found) {
    // An inactive node hides everything below it, so its children aren't visited.
    if (!node.IsActive()) return;
    if (EndsWithPath(node.Path(), tail)) found.push_back(&node);
    for (Node* child : node.Children()) CollectByTail(*child, tail, found);
}

}  // namespace

Drive::Drive() {
    AddCommand("wait SECONDS", [](Words words) { return Wait(Number(words, 0)); });
    AddCommand("until SECONDS tree \"PATTERN\"", [this](Words words) { return Until(std::move(words)); });
    AddCommand("tree [PATH]", [this](Words words) { return Now([this, words] { PrintTree(words); }); });
    AddCommand("state", [this](Words) { return Now([this] { PrintState(); }); });
    AddCommand("shot FILE.png", Shoot);
    AddCommand("quit", [](Words) { return Now([] { Engine::Get().RequestQuit(); }); });
    AddState([](nlohmann::json& state) {
        const Clock& clock = Clock::Get();
        state["scene"] = Scenes::Get().ActiveName();
        state["time"] = clock.Now();
        state["realTime"] = clock.RealNow();
        state["frame"] = clock.Frame();
        state["timeScale"] = clock.TimeScale();
    });
}

// Defined here because the unique_ptr needs the complete Input to delete it.
Drive::~Drive() = default;

void Drive::ReadFrom(const std::string& file) {
    int descriptor = file == "-" ? STDIN_FILENO : open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) throw DriveError("can't read " + file);
    // Must come before the routine starts, since RunAll uses input_ without a check.
    input_ = std::make_unique<Input>(descriptor);
    StartRoutine(owner_, RunAll());
}

void Drive::AddCommand(const std::string& usage, Command command) {
    // The name reaches to the first space, or is the whole usage when there is none, as for
    // "state". A second command of the same name replaces the first.
    commands_[usage.substr(0, usage.find(' '))] = {usage, std::move(command)};
}

Routine<> Drive::RunAll() {
    std::string line;
    while (!Engine::Get().IsQuitRequested()) {
        if (!input_->TakeLine(line)) {
            // No line may mean that the input has ended or that it is still to come; in the second
            // case the next frame asks again.
            if (input_->IsOver()) co_return;
            co_await NextFrame();
            continue;
        }
        try {
            std::vector<OutlineItem> items = ParseOutline(line, "line");
            // A blank line or a comment gives no item.
            if (items.empty()) continue;
            auto command = commands_.find(items[0].word);
            if (command == commands_.end()) throw DriveError("no such command; there are:" + ListCommands());
            co_await command->second.second(WordsOf(items[0]));
        } catch (const std::exception& error) {
            std::fprintf(stderr, "drive: line %d: %s: %s\n", input_->lineNumber, line.c_str(), error.what());
            // There is no break: the loop's own condition sees the request and takes no further
            // line.
            Engine::Get().RequestQuit(1);
        }
    }
}

std::string Drive::ListCommands() const {
    std::string list;
    for (const auto& [name, command] : commands_) list += "\n  " + command.first;
    return list;
}

float Drive::Number(const Words& words, size_t index) {
    float number = 0;
    if (index >= words.size()) throw DriveError("a number is missing");
    if (!ReadValue(words[index], number)) throw DriveError("'" + words[index] + "' is no number");
    return number;
}

Node& Drive::FindNode(const std::string& path) {
    std::vector<Node*> found;
    for (Node* root : Scenes::Get().Roots()) CollectByTail(*root, path, found);
    if (found.empty()) throw DriveError("no visible node is called so; tree lists them");
    // Names the first two matches, so that the user can tell them apart with a longer path.
    if (found.size() > 1) throw DriveError("both " + found[0]->Path() + " and " + found[1]->Path() + " are called so");
    return *found[0];
}

Routine<> Drive::Until(Words words) {
    // A quoted pattern with spaces has arrived as one word, so three words are exact.
    if (words.size() != 3 || words[1] != "tree") throw DriveError("until SECONDS tree \"PATTERN\"");
    Patience patience(Number(words, 0));
    while (true) {
        std::string tree;
        for (const Node* root : Scenes::Get().Roots()) AppendTree(*root, 0, tree);
        // A plain substring search in the text that `tree` would print, built anew for each frame.
        // It comes before the check of the time, so a match in the last frame still counts.
        if (tree.find(words[2]) != std::string::npos) co_return;
        if (patience.IsOver()) throw DriveError("it did not come");
        co_await NextFrame();
    }
}

Routine<> Drive::Shoot(Words words) {
    if (words.size() != 1) throw DriveError("shot FILE.png");
    // Comes first, so that the frame awaited next can already show the finished model pictures.
    if (ModelPictures::Exists()) ModelPictures::Get().WaitForAll();
    co_await NextFrame();
    co_await FrameEnd();
    std::optional<Image> picture = Engine::Get().TakePicture();
    if (!picture) throw DriveError("this machine can't draw");
    std::ofstream file(words[0], std::ios::binary);
    file << picture->EncodePng();
    // A stream that failed to open or to write stays failed, so this one check covers both.
    if (!file.flush()) throw DriveError("can't write " + words[0]);
}

std::string Drive::Describe(const Node& node) const {
    // textOf_ is empty until AddVisibleText is called; until then nodes show their path alone.
    std::string text = textOf_ ? textOf_(node) : "";
    return text.empty() ? node.Path() : node.Path() + " \"" + text + "\"";
}

void Drive::AppendTree(const Node& node, int depth, std::string& out) const {
    if (!node.IsActive()) return;
    out.append(static_cast<size_t>(depth) * 2, ' ') += Describe(node) + "\n";
    for (const Node* child : node.Children()) AppendTree(*child, depth + 1, out);
}

void Drive::PrintTree(const Words& words) const {
    std::string out;
    if (words.empty()) {
        for (const Node* root : Scenes::Get().Roots()) AppendTree(*root, 0, out);
    } else {
        // FindNode throws for a missing or ambiguous path before anything is printed.
        AppendTree(FindNode(words[0]), 0, out);
    }
    std::fputs(out.c_str(), stdout);
    // Output into a pipe is buffered, and whoever drives the game may wait for this answer before
    // sending more.
    std::fflush(stdout);
}

void Drive::PrintState() const {
    nlohmann::json state;
    // The parts fill one object in the order they were added, so a later one can overwrite an
    // earlier key.
    for (const StatePart& part : stateParts_) part(state);
    // -1 keeps the state on one line. By default dump throws on text that isn't UTF-8; here such
    // bytes are replaced.
    std::printf("%s\n", state.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace).c_str());
    std::fflush(stdout);
}

}  // namespace engine
