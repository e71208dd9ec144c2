#pragma once
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOComponentNet.h"
#include "world/tracks/TrackWalker.h"

namespace fg {

class OSO_CP_Blood;
class TrainCollision_Cp;

/// A train runs along the rails, stops at stations, vanishes into caves, and slides on where the rails end. The host of
/// the game drives it; all peers know what it does.
class Train_Cp final : public OSOComponent {
  public:
    enum class State : uint8_t {
        None,  ///< it hasn't started yet
        OnTrack,
        OffTrack,
        AtStation,
        InCave
    };
    State Now() const { return state_; }
    Vec3 Heading() const { return heading_; }  ///< on the host

    bool IsDriven() const override;
    float TickInterval() const override { return 0; }
    void OnBegin(const OSOInitContext& context) override;
    void OnTick() override;
    void OnDead(DeadReason) override { walker_.Leave(); }
    void OnEnd() override { walker_.Leave(); }
    std::string SaveKey() const override { return "s6"; }
    std::string SaveData() const override;

  private:
    struct Saved {
        State state = State::None;
        TrackWalker::Spot spot;
        Vec3 heading{0};
        float rest = 0;
        bool isTold = false;
        bool IsPossible() const;
        template <class Wire>
        void Serialize(Wire& wire) {
            wire(state, spot, heading, rest, isTold);
        }
    };

    void Start();
    bool GoOn(const Saved& saved);
    void Run(float seconds);
    void OnTile();
    IVec2 Tile() const;
    void Wait(float seconds);
    void Arrive();
    void Derail(Vec3 heading);
    void Slide(float seconds);
    void Sink(float seconds);
    void Rest(float seconds);
    void Splash(Vec3 place);
    void TellScripts(OSOHost* building) const;
    void OnState(State before, State now);

    OSOSynced<State> state_{this, State::None, &Train_Cp::OnState};
    OSORemote<Vec3> splash_{this, &Train_Cp::Splash};
    TrackWalker walker_{{.nose = 0.7f, .tail = 2, .onRails = true}};
    Vec3 heading_{0, 0, 1};
    IVec2 tile_{0};
    float rest_ = 0;  // of its stop at a station, in seconds
    bool isTold_ = false;
    float waited_ = 0;     // seconds, for a free piece
    float untilLoss_ = 0;  // seconds, off the rails
    std::string saved_;
    OSO_CP_Blood* blood_ = nullptr;
    TrainCollision_Cp* body_ = nullptr;
};

}  // namespace fg
