#include "world/towers/water/WaterPanelDrift_Cp.h"

#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// At once, so that the next raft, which may come with the same message, finds the piece taken.
void WaterPanelDrift_Cp::OnBegin(const OSOInitContext& context) {
    if (const std::string* saved = context.SavedData(SaveKey())) saved_ = *saved;
    if (IsDriven() && saved_.empty()) Embark();
}

/// Map makers may still move it; there it only stands.
std::string WaterPanelDrift_Cp::SaveData() const {
    if (Services().IsEdited() || !walker_.Piece()) return saved_;
    WireWriter writer;
    writer(walker_.Where());
    return writer.Take();
}

/// It may reach from one piece into the next, and no other raft shall take either.
void WaterPanelDrift_Cp::OnAllObjectsLoaded() {
    if (IsDriven() && !saved_.empty()) Embark();
}

bool WaterPanelDrift_Cp::IsDriven() const {
    return Container().IsMasterClient();
}

void WaterPanelDrift_Cp::OnTick() {
    constexpr float kSpeed = 1;  // tiles a second
    const float seconds = Clock::Get().Delta();
    if (Host().IsDead() || isAnchored_ || (rest_ -= seconds) > 0) return;
    // Saved channels lie only now; one that was taken away may come back.
    if (!walker_.Piece() && !Embark()) return Rest();
    if (seconds <= 0) return;  // else it would take the next piece, where its player wants another one meanwhile
    const TrackWalker::Step step = walker_.Go(kSpeed * seconds);
    Root().SetPosition(walker_.Place());
    piece_ = walker_.Where().piece;
    if (step == TrackWalker::Step::Goes) return;
    walker_.TurnBack();
    Rest();
}

bool WaterPanelDrift_Cp::Embark() {
    TrackWalker::Spot spot;
    const bool hasEmbarked = (ReadWire(saved_, spot) && walker_.Resume(Services().channels, Host(), spot)) ||
                             walker_.Begin(Services().channels, Host(), Root().Position(), Root().Forward());
    if (hasEmbarked) saved_.clear();
    return hasEmbarked;
}

void WaterPanelDrift_Cp::Rest() {
    rest_ = Random::Get().Range(0.5f, 1.5f);
}

/// The host's walker takes its pieces itself.
void WaterPanelDrift_Cp::OnPiece(IVec2 before, IVec2 now) {
    if (IsDriven()) return;
    TrackLayer::Piece* left = Services().channels.WithMiddle(before);
    if (left && left->taken == &Host()) left->taken = nullptr;
    if (TrackLayer::Piece* entered = Services().channels.WithMiddle(now)) entered->taken = &Host();
}

void WaterPanelDrift_Cp::Leave() {
    walker_.Leave();
    OnPiece(piece_, kNoPiece);
}

}  // namespace fg
