#pragma once
#include <deque>

#include "core/events/FGTickCenter.h"
#include "data/schema/OSOInitDTO.h"
#include "world/units/Unit_AI_Target.h"

class Proto_OSO_Arrival_SaveRoot;

namespace fg {

/// A component of the templates that can announce somebody, by Arrivals::Bring.
class IHerald {
  public:
    virtual ~IHerald() = default;
};

/// Somebody who has been called, and isn't there yet.
struct Arrival {
    OSOCreateBatchRecord unit;  ///< without a kind, only the herald comes
    float seconds = 0;          ///< of game time until it comes, or its herald does
    std::string herald{};       ///< the template of what stands there first, until it calls Arrivals::Bring
    Unit_AI_Target master{};    ///< whom the unit accompanies
};

/// Whoever is on the way: saved with the game, so that all still come after loading, each once. On the server.
///
///     Services().arrivals.Expect({.unit = {.position = here, .metaID = "Goblin_Skinny"}, .seconds = 1});
class Arrivals final : public Trackable, public IFGTickable {
  public:
    explicit Arrivals(OSOServices& services);

    /// Nobody more when as many are on the way as any device could move.
    void Expect(Arrival arrival);
    /// For heralds: it is time. Gives whom they have announced; null when there is nobody.
    OSOHost* Bring(const Node& herald);

    /// For the scene's start, when all objects stand: goes on with what was saved.
    void Load();
    bool Tick() override;

  private:
    struct Expected {
        Arrival arrival;
        bool hasBegun = false;
        Ref<Node> herald{};

        bool IsOver() const { return hasBegun && !herald; }
    };

    void Begin(Expected& next);
    OSOHost* Create(const Arrival& arrival);
    Proto_OSO_Arrival_SaveRoot ToMessage() const;

    OSOServices& services_;
    std::deque<Expected> expected_;  ///< who comes may call others
};

}  // namespace fg
