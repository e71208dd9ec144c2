#pragma once
#include <map>
#include <string>

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/physics/Physics.h"

namespace engine {

/// Objects, scenes, templates and physics without the rest of the engine; templates are given as text. A frame has
/// one physics step.
struct World {
    std::map<std::string, std::string> texts;
    Clock clock;
    Random random{1};
    Templates templates{[this](const std::string& name) -> std::optional<std::string> {
        auto found = texts.find(name);
        return found == texts.end() ? std::nullopt : std::optional(found->second);
    }};
    Scenes scenes;
    Physics physics;
    ObjectLoop loop;

    ~World() { loop.Quit(); }

    void Frame(float seconds = 0.1f) {
        clock.Advance(seconds);
        loop.RunFixedUpdates();
        physics.Step(0.02f);
        loop.RunStarts();
        loop.RunUpdates();
        loop.RunLateUpdates();
        loop.RunDestruction();
        scenes.RunRequestedLoad();
    }
};

}  // namespace engine
