#include "app/Entries.h"

#include <cctype>

#include "app/flow/SceneSwitcher.h"
#include "engine/drive/Drive.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"

namespace fg {
namespace {

using Words = Drive::Words;

/// Over when the scene stands and its first frame has passed.
Routine<> EnterScene(std::string name) {
    if (!Templates::Get().Has("scenes/" + name)) throw DriveError("there is no scene " + name);
    Scenes::Get().Load(name);
    while (Scenes::Get().IsLoadRequested()) co_await NextFrame();
    co_await NextFrame();
}

/// `enter showcase widgets` is the scene assets/templates/scenes/showcase/Widgets.txt; to add a part, add that file.
Routine<> EnterShowcase(Words words) {
    if (words.empty()) return EnterScene("Showcase");
    std::string part = words[0];
    part[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(part[0])));
    return EnterScene("showcase/" + part);
}

/// The game as a player finds it.
Routine<> EnterStart(Words) {
    return EnterScene("Preload");
}

/// Over when the scene can be used, or when it can't and that is on the screen.
Routine<> Arrive() {
    while (SceneSwitcher::Get().IsBusy()) co_await NextFrame();
}

Routine<> EnterMenu(Words) {
    SceneSwitcher::Get().GoToWelcome();
    return Arrive();
}

struct Entry {
    const char* name;
    const char* usage;
    Routine<> (*enter)(Words words);  ///< is given the words after the name
};

constexpr Entry kEntries[] = {
    {"start", "start", EnterStart},
    {"menu", "menu", EnterMenu},
    {"showcase", "showcase [PART]", EnterShowcase},
};

Routine<> Enter(Words words) {
    std::string usages;
    for (const Entry& entry : kEntries) {
        if (!words.empty() && words[0] == entry.name) return entry.enter({words.begin() + 1, words.end()});
        usages += std::string("\n  enter ") + entry.usage;
    }
    throw DriveError("one can enter:" + usages);
}

}  // namespace

void AddEnterCommand() {
    Drive::Get().AddCommand("enter PLACE ...", Enter);
}

void EnterFirstScene() {
    Scenes::Get().Load("Preload");
}

}  // namespace fg
