#pragma once
#include <array>
#include <vector>

#include "engine/net/NetComponent.h"

namespace engine {

/// Keeps a moving object at the same place in the world on all peers. The server moves it; the others see the same
/// way a moment later, at the same pace, however unevenly the news of it come. Stands in the template, on the root:
///
///     + NetTransform
class NetTransform final : public NetComponent {
  public:
    static constexpr int kUpdatesASecond = 20;    ///< real ones, as long as few move
    static constexpr int kBytesASecond = 40'000;  ///< for all to one guest; the more move, the fewer updates each has
    static constexpr int kStepsAUnit = 256;       ///< precision of positions
    static constexpr int kStepsATurn = 1024;      ///< precision of angles
    static constexpr float kFastest = 60;         ///< units a second; what was faster has jumped

    void OnStartServer() override;
    void OnLateUpdate() override;

    /// Pitch, yaw and roll in the world, in degrees; a yaw that was set comes back exactly.
    static Vec3 EulerOf(const Node& node);

    // For NetSession: when the places were as they are told, in milliseconds of the server
    static uint64_t TellMoment();
    static void HearMoment(uint64_t moment);

  private:
    using Steps = std::array<int32_t, 6>;  ///< position and Euler angles

    /// Where it was at some moment of the server.
    struct Stop {
        double moment = 0;
        Steps steps{};
    };

    /// Sent as differences.
    class Place final : public SyncedState {
      public:
        explicit Place(NetTransform* transform) : SyncedState(transform, WrittenBy::Server), transform_(*transform) {}
        bool Set(const Steps& steps) {
            if (steps == now_) return false;
            now_ = steps;
            return MarkChanged();
        }

      private:
        void WriteAll(WireWriter& writer) const override;
        void ReadAll(WireReader& reader) override;
        void WriteChanges(WireWriter& writer) const override;
        void ReadChanges(WireReader& reader) override;
        void ForgetChanges() override { sent_ = now_; }
        void Reset() override;

        NetTransform& transform_;
        Steps now_{};
        Steps sent_{};
    };

    Steps Measure() const;
    void Hear(const Steps& steps);
    void Follow();

    Place place_{this};
    std::vector<Stop> way_;  // that was told; it is between the first two
};

}  // namespace engine
