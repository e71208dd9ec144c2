#pragma once
#include <memory>
#include <vector>

#include "engine/physics/Body.h"

namespace engine {

class ColliderGrid;

/// The world of the running bodies. Of the other colliders it knows only those that a body could touch in this step,
/// so that the many that move without weight cost it nothing.
class Simulation {
  public:
    Simulation();
    ~Simulation();

    void Add(Body& body);
    void Remove(Body& body);
    void Renew(Body& body);  ///< takes in what was changed about it
    const std::vector<Body*>& Bodies() const { return bodies_; }

    void SetCollides(int layerA, int layerB, bool collides);
    uint32_t CollidingLayers(int layer) const { return layers_[layer]; }

    /// The grid shows where the colliders are now.
    void Step(float seconds, const ColliderGrid& grid);

  private:
    struct Obstacle;
    struct World;

    void Prepare(Body& body, float seconds);
    void PlaceObstaclesAround(const Body& body, float seconds, const ColliderGrid& grid);
    void DropObstacles();
    void WakeAround(const Obstacle& obstacle);

    std::vector<Body*> bodies_;  // in the order in which they were enabled
    std::unique_ptr<World> world_;
    uint32_t layers_[32];  // for each the mask of those it collides with
    uint32_t step_ = 0;
};

}  // namespace engine
