#pragma once
#include <array>

#include "engine/net/NetComponent.h"

namespace engine {

/// Keeps a moving object at the same place in the world on all peers. Its owner moves it, or the server when nobody
/// owns it; on the others it glides there. Stands in the template, on the root:
///
///     + NetTransform
class NetTransform final : public NetComponent {
  public:
    static constexpr int kUpdatesASecond = 20;    ///< real ones, as long as few move
    static constexpr int kBytesASecond = 40'000;  ///< for all to one guest; the more move, the fewer updates each has
    static constexpr int kStepsAUnit = 256;       ///< precision of positions
    static constexpr int kStepsATurn = 1024;      ///< precision of angles
    static constexpr float kLongestGlide = 3;     ///< units; what moved further within one update jumps

    void OnStartServer() override;
    void OnStartClient() override;
    void OnLateUpdate() override;

    /// Pitch, yaw and roll in the world, in degrees; a yaw that was set comes back exactly.
    static Vec3 EulerOf(const Node& node);

  private:
    /// Position and Euler angles in whole steps; sent as differences.
    class Place final : public SyncedState {
      public:
        using Steps = std::array<int32_t, 6>;

        explicit Place(NetTransform* transform) : SyncedState(transform, WrittenBy::Owner) {}
        bool Set(const Steps& steps) {
            if (steps == now_) return false;
            now_ = steps;
            return MarkChanged();
        }
        const Steps& Get() const { return now_; }
        bool TakeArrival() { return std::exchange(hasArrived_, false); }

      private:
        void WriteAll(WireWriter& writer) const override;
        void ReadAll(WireReader& reader) override;
        void WriteChanges(WireWriter& writer) const override;
        void ReadChanges(WireReader& reader) override;
        void ForgetChanges() override { sent_ = now_; }
        void Reset() override { now_ = sent_ = {}, hasArrived_ = false; }

        Steps now_{};
        Steps sent_{};
        bool hasArrived_ = false;
    };

    void FindMover();
    Place::Steps Measure() const;
    void Glide(float seconds);
    void BeginGlide();

    Place place_{this};
    bool isMovedHere_ = true;
    float glideLeft_ = 0;  // seconds until it should be there
    double lastArrival_ = 0;
    float gap_ = 1.0f / kUpdatesASecond;  // between arrivals, in real seconds, smoothed
};

}  // namespace engine
