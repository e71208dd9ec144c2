#pragma once
#include <cstdint>
#include <vector>

#include "engine/nav/NavMesh.h"
#include "engine/nav/NavRoute.h"
#include "engine/nav/NavSearch.h"

namespace engine {

/// What the owner of an agent may change at any time.
struct NavAgentSettings {
    float maxSpeed = 1;
    float acceleration = 20;
    float radius = 0.5f;
    uint32_t layers = 1;
    uint32_t avoidedLayers = ~0u;
    int priority = 0;          ///< the lower one makes way
    bool isWalking = true;     ///< false: it stays where it is put
    bool isAvoiding = true;    ///< false: it sees nobody and nobody sees it
    bool isLocked = false;     ///< it can't be pushed and others walk round it
    bool isSeeking = true;     ///< false: it gets no new routes
    bool isReplanning = true;  ///< gets a new one by itself when the ground changes
};

/// Somebody who walks on a mesh or stands in others' way.
struct NavAgent : NavAgentSettings {
    const NavMesh* mesh = nullptr;
    Vec2 position{0};
    Vec2 velocity{0};
    Vec2 goal{0};
    Vec2 corner{0};       ///< what it is heading for
    float remaining = 0;  ///< of the way to the goal
    bool hasGoal = false;
    bool hadGoal = false;     ///< `goal` and `remaining` tell where it wanted to get and how near it came
    bool hasArrived = false;  ///< at the goal, or as near as it can get

    // For the crowd alone
    NavSearch::Spot spot;
    NavRoute route;
    size_t shortestRoute = 0;
    float afterCorner = 0;  ///< way from the corner to the goal
    float swerve = 0;       ///< radians off its way to get round somebody
    float wantedSwerve = 0;
    int64_t look = -1;   ///< the number of its last look round
    float settling = 0;  ///< seconds that it has been held up by the crowd round its goal
    float patience = 1;  ///< a share of its radius; shrinks while somebody is in the way who won't go
    double replanAt = 0;
    uint32_t ticket = 0, answered = 0;  ///< of the last question for a route, and of the route that it has
    uint32_t steps = 0;
    bool wantsRoute = false;
    bool isInUse = false;
};

/// Moves all agents at once. They walk round each other; where there is no room, whoever has the shorter way left goes
/// first, so a crowd flows through a gate instead of wedging in it. Nobody leaves the ground.
class NavCrowd {
  public:
    int Add(const NavAgentSettings& settings, const NavMesh* mesh, Vec2 position);
    void Remove(int id);
    NavAgent& At(int id) { return agents_[id]; }
    const NavAgent& At(int id) const { return agents_[id]; }
    int Size() const { return static_cast<int>(agents_.size()); }

    /// Puts it elsewhere; its way there is forgotten, its goal isn't.
    void Place(int id, Vec2 position);
    /// Shoves it over the ground, as far as that goes; it keeps its way. False when it isn't walking there.
    bool Push(int id, Vec2 step);
    /// It wants a route from now on: see CollectWishes.
    void Go(int id, Vec2 goal);
    void Halt(int id);

    /// Those that need a route, not too many at once. Answer each with SetRoute and the ticket that it has now; an old
    /// one does nothing.
    void CollectWishes(std::vector<int>& ids);
    void SetRoute(int id, uint32_t ticket, NavRoute&& route);

    void Step(float seconds);
    /// After tiles of a mesh were placed.
    void OnGroundChanged(const NavMesh& mesh);
    void OnMeshRemoved(const NavMesh& mesh);

  private:
    static constexpr int kMostNeighbours = 10;

    /// What others see of an agent in one step.
    struct Body {
        Vec2 position, next, velocity, wish, goal;
        float radius, remaining, patience;
        uint32_t layers, avoidedLayers;
        int priority, id;
        bool isPresent = false;  ///< somebody who has to be avoided
        bool isLocked, hasGoal, hadGoal;
        bool isSettled;       ///< it is as near to its goal as the others there let it
        bool touchesSettled;  ///< one who is nearer
        bool isBlocked;       ///< by somebody who won't go
        bool Moves() const { return isPresent && !isLocked; }
    };
    /// Of a body what the search for neighbours asks of many.
    struct Sight {
        Vec2 position;
        uint32_t layers;
        int id;
    };
    /// Those it noticed when it last looked round; some may have gone since.
    struct Neighbours {
        int count = 0;
        int id[kMostNeighbours];
        Vec2 side[kMostNeighbours];  ///< the direction to it
        float gap[kMostNeighbours];  ///< between the two; below 0 they overlap
    };

    struct Threat {
        Vec2 way, velocity;
        float gap;  ///< squared distance less the squared one at which they touch
    };

    void StepOnce(float seconds);
    Vec2 WishedVelocity(NavAgent& agent, float seconds);
    void UpdateBodies();
    void SortSights();
    IVec2 GridPlace(Vec2 position) const;
    int CellOf(Vec2 position) const;
    void LookRound(const Body& body);
    float ReachOfKnown(const Body& body, const Neighbours& known) const;
    void FindNearest(const Body& body, float reach);
    static bool IsSameWay(const Body& body, const Body& other);
    static bool IsSameGoal(const Body& body, const Body& other);
    static float Yielding(const Body& body, const Body& other);
    int FindThreats(const Body& body, Threat* threats) const;
    static float Danger(const Threat* threats, int count, Vec2 velocity);
    float ChooseSwerve(const Body& body, const NavAgent& agent) const;
    Vec2 ChooseVelocity(const Body& body, NavAgent& agent, float seconds) const;
    static void Accelerate(NavAgent& agent, Vec2 wanted, float seconds);
    void MeasureGaps();
    void KeepApart(float seconds);
    void CountSettled();
    void Settle(const Body& body, NavAgent& agent, float seconds) const;
    static void LosePatience(const Body& body, NavAgent& agent, float seconds);
    void Walk(NavAgent& agent, Vec2 next, float seconds);

    std::vector<NavAgent> agents_;
    std::vector<int> free_;
    std::vector<Vec2> wishes_;
    std::vector<Body> bodies_;            ///< by id
    std::vector<Neighbours> neighbours_;  ///< by id
    std::vector<Sight> sights_;           ///< of those that are present, by place
    std::array<int, 1024> settledAt_{};   ///< by goal, so that one knows how large the crowd there is
    std::vector<int> cellStarts_, cellFilled_;
    Vec2 gridOrigin_{0};
    IVec2 gridSize_{0};
    NavSearch search_{NavSearch::kForSteps};
    int nextWish_ = 0;
    double now_ = 0;
};

}  // namespace engine
