#include "world/units/trains/Train_Cp.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "render/FxSpawner.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"
#include "world/units/ActorAnimation.h"
#include "world/units/trains/ITrainStop.h"
#include "world/units/trains/TrainCollision_Cp.h"

namespace fg {
namespace {

constexpr float kStop = 3, kToldAfter = 1.5f;  // seconds at a station

Vec3 AnyDirection() {
    return SafeNormalize({Random::Get().Range(-1, 1), 0, Random::Get().Range(-1, 1)});
}

}  // namespace

bool Train_Cp::IsDriven() const {
    return Container().IsMasterClient();
}

void Train_Cp::OnBegin(const OSOInitContext& context) {
    blood_ = Host().TryGetComponent<OSO_CP_Blood>();
    if (const std::string* saved = context.SavedData(SaveKey())) saved_ = *saved;
}

std::string Train_Cp::SaveData() const {
    if (state_ == State::None) return saved_;
    WireWriter writer;
    writer(Saved{state_, walker_.Where(), heading_, rest_, isTold_});
    return writer.Take();
}

void Train_Cp::OnTick() {
    if (Host().IsDead()) return;
    const float seconds = Clock::Get().Delta();
    switch (state_) {
        case State::None:
            return Start();  // all rails lie now, saved ones too
        case State::OnTrack:
            return Run(seconds);
        case State::OffTrack:
            return Slide(seconds);
        case State::AtStation:
            return Rest(seconds);
        case State::InCave:
            return;
    }
}

/// It rocks on its way, and stops with a jerk.
void Train_Cp::OnState(State, State now) {
    auto* animation = IsDriven() ? Root().Get<ActorAnimation>() : nullptr;
    if (animation) animation->Play(now == State::AtStation ? ActorTrigger::Skill : ActorTrigger::Move);
}

void Train_Cp::Start() {
    body_ = Host().TryGetComponent<TrainCollision_Cp>();
    tile_ = FGCommonUtil::CellKey(Root().Position());
    WireReader reader(saved_);  // older games have saved more
    const auto saved = reader.Get<Saved>();
    if (!reader.HasFailed() && saved.IsPossible() && GoOn(saved)) return;
    if (!walker_.Begin(Services().rails, Host(), Root().Position(), Root().Forward())) return Derail(AnyDirection());
    state_ = State::OnTrack;
}

/// What a damaged save or a map from elsewhere says may be anything.
bool Train_Cp::Saved::IsPossible() const {
    constexpr float kUnit = 1.01f;
    return glm::length(heading) < kUnit && rest <= kStop;
}

bool Train_Cp::GoOn(const Saved& saved) {
    const bool isOnRails = saved.state == State::OnTrack || saved.state == State::AtStation;
    if (!isOnRails && saved.state != State::OffTrack) return false;
    if (isOnRails && !walker_.Resume(Services().rails, Host(), saved.spot)) return false;
    heading_ = saved.heading;
    rest_ = saved.rest;
    isTold_ = saved.isTold;
    if (isOnRails) tile_ = Tile();
    state_ = saved.state;
    return true;
}

// --- On the rails

/// Nothing stops a train altogether, or those behind it would wait for ever.
void Train_Cp::Run(float seconds) {
    constexpr float kSlowest = 0.3f;
    const float speed = Host().Property(Properties::kMoveSpeed).value_or(6);
    const TrackWalker::Step step = walker_.Go(speed * std::max(Host().Buffs().speedFactor, kSlowest) * seconds);
    heading_ = walker_.Heading();
    Root().SetPosition(walker_.Place());
    Root().SetYaw(walker_.Yaw());
    if (step == TrackWalker::Step::Waits) return Wait(seconds);
    waited_ = 0;
    if (step == TrackWalker::Step::AtEnd) return Arrive();
    OnTile();
}

/// Stations stop it in the middle of their tile.
IVec2 Train_Cp::Tile() const {
    return FGCommonUtil::CellKey(walker_.Place() - heading_ * 0.5f);
}

void Train_Cp::OnTile() {
    const IVec2 tile = Tile();
    if (tile == std::exchange(tile_, tile)) return;
    const OSOHost* station = Services().rails.StopAt(tile);
    if (!station || !station->Property(Properties::kTrainEntersStation).value_or(true)) return;
    if (!Host().Property(Properties::kTrainEntersStation).value_or(false)) return;
    rest_ = kStop;
    isTold_ = false;
    state_ = State::AtStation;
}

void Train_Cp::Rest(float seconds) {
    rest_ -= seconds;
    if (!isTold_ && rest_ < kStop - kToldAfter) {
        isTold_ = true;
        TellScripts(Services().rails.StopAt(tile_));
    }
    if (rest_ <= 0 && !Host().IsDead()) state_ = State::OnTrack;
}

/// Those who go the same way keep their distance; all others crash into each other.
void Train_Cp::Wait(float seconds) {
    constexpr float kLongest = 8, kNoseToNose = 1.6f, kNoseToWagon = 3.2f;
    const OSOHost* other = walker_.Blocker();
    const auto* train = other ? other->TryGetComponent<Train_Cp>() : nullptr;
    if (!train) return;
    waited_ += seconds;
    const bool isOncoming = glm::dot(train->heading_, heading_) < -0.5f;
    const bool isHostile =
        GameFacade::Find<InfluenceManager>()->IsHostile(Container().ShiLi_Side(), other->Container().ShiLi_Side());
    const float gap = glm::distance(train->Root().Position(), Root().Position());
    const bool isMet = isOncoming ? gap < kNoseToNose : isHostile && gap < kNoseToWagon;
    if ((isMet || waited_ > kLongest) && body_) body_->CrashInto(*other->Target());
}

/// Caves have only one end: whoever comes to the other one is inside.
void Train_Cp::Arrive() {
    const TrackLayer::Piece* piece = walker_.Piece();
    if (!piece || piece->ends & walker_.Where().to) return Derail(heading_);
    state_ = State::InCave;
    TellScripts(piece->thing.Get());
    if (!Host().IsDead()) Host().RequestDead(DeadReason::Arrived);
}

void Train_Cp::TellScripts(OSOHost* building) const {
    if (!building) return;
    building->ForEachComponent<ITrainStop>([&](ITrainStop& stop) { stop.OnTrainEnter(Container()); });
}

// --- Off the rails

void Train_Cp::Derail(Vec3 heading) {
    walker_.Leave();
    heading_ = heading;
    if (glm::length(heading) > 0) Root().SetYaw(std::atan2(heading.x, heading.z) / kDegrees);
    state_ = State::OffTrack;
}

void Train_Cp::Slide(float seconds) {
    constexpr float kSpeed = 12, kLossEvery = 0.5f, kLoss = 0.1f;
    const TileInfo* tile = Services().terrain.Grid().TryGetTile(FGCommonUtil::CellKey(Root().Position()));
    if (!tile || tile->IsWater()) return Sink(seconds);
    if (tile->IsHill() || tile->IsTree()) return Host().RequestDead(DeadReason::Beaten);
    Root().SetPosition(Root().Position() + heading_ * (kSpeed * seconds));
    untilLoss_ -= seconds;
    if (untilLoss_ > 0 || !blood_) return;
    untilLoss_ += kLossEvery;
    const float loss = std::ceil(static_cast<float>(blood_->MaxBlood()) * kLoss);
    blood_->ChangeBlood(-static_cast<int>(loss), BloodChangeReason::Buff);
}

void Train_Cp::Sink(float seconds) {
    constexpr float kSpeed = 5, kDrift = 2, kBottom = -5;
    const Vec3 before = Root().Position();
    const Vec3 place = before + (heading_ * kDrift - Vec3(0, kSpeed, 0)) * seconds;
    Root().SetPosition(place);
    if (before.y > FxSpawner::kSeaLevel && place.y <= FxSpawner::kSeaLevel) splash_(place);
    if (place.y <= kBottom) Host().RequestDead(DeadReason::Drowned);
}

void Train_Cp::Splash(Vec3 place) {
    FxSpawner::Splash(place);
}

}  // namespace fg
