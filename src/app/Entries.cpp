#include "app/Entries.h"

#include <cctype>

#include "core/Common.h"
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

struct Entry {
    const char* name;
    const char* usage;
    Routine<> (*enter)(Words words);  ///< is given the words after the name
};

constexpr Entry kEntries[] = {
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
    Scenes::Get().Load("Showcase");
}

}  // namespace fg
