#pragma once
#include <deque>

#include "engine/physics/Physics.h"
#include "world/objects/Ability.h"

namespace fg {

class Train_Cp;

/// The wagon behind the engine, the node "Wagon": it goes where the engine has gone, on every peer. With it come what
/// flies up from the chimney, "Smoke", and from the wheels where there are no rails, "OffTrack"; and what is heard of
/// it.
class TrainWagon_Cp final : public Ability {
  public:
    bool IsDriven() const override { return true; }
    float TickInterval() const override { return 0; }
    void OnBegin(const OSOInitContext&) override;
    void OnTick() override;

    /// Adds whom it touches.
    void Overlap(uint32_t layers, ColliderList& found) const;

  private:
    void ShowFumes(bool isSeen) const;
    void Puff(float way);
    /// So many tiles back on the engine's way.
    Vec3 Behind(float way) const;

    Node *wagon_ = nullptr, *smoke_ = nullptr, *offTrack_ = nullptr;
    const Train_Cp* train_ = nullptr;
    std::deque<Vec3> trail_;  ///< the newest place first
    float puffed_ = 0;        ///< tiles since it set out
};

}  // namespace fg
