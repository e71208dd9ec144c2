#include "world/units/trains/TrainWagon_Cp.h"

#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/units/trains/Train_Cp.h"

namespace fg {
namespace {
constexpr float kTrailStep = 0.05f, kGap = 1.25f, kAxle = 0.35f;  // tiles
constexpr size_t kMostSteps = 60;
}  // namespace

REGISTER_ABILITY(TrainWagon_Cp);

void TrainWagon_Cp::OnBegin(const OSOInitContext&) {
    wagon_ = Root().Find("Wagon");
    smoke_ = Root().Find("Smoke");
    offTrack_ = Root().Find("OffTrack");
    train_ = Host().GetComponent<Train_Cp>();
    trail_.clear();
    puffed_ = 0;
    for (size_t i = 0; i < kMostSteps; ++i)
        trail_.push_back(Root().Position() - Root().Forward() * (kTrailStep * static_cast<float>(i)));
    OnTick();
}

void TrainWagon_Cp::ShowFumes(bool isSeen) const {
    if (smoke_) smoke_->SetActive(isSeen);
    if (offTrack_) offTrack_->SetActive(isSeen && train_->Now() == Train_Cp::State::OffTrack);
}

void TrainWagon_Cp::OnTick() {
    ShowFumes(Host().IsShown());
    if (!wagon_) return;
    const Vec3 here = Root().Position();
    if (const float way = glm::distance(trail_.front(), here); way >= kTrailStep) {
        Puff(way);
        trail_.push_front(here);
        trail_.pop_back();
    }
    const Vec3 front = Behind(kGap - kAxle), back = Behind(kGap + kAxle);
    wagon_->SetPosition((front + back) * 0.5f);
    if (glm::distance(front, back) > 0.01f) wagon_->SetRotation(LookRotation(front - back));
}

/// With every half turn of its wheels; it whistles as it sets out.
void TrainWagon_Cp::Puff(float way) {
    constexpr float kHalfTurn = 1.2f;
    if (puffed_ == 0) FxSpawner::PlaySoundAt("Audio_Train_Whistle", Root().Position());
    const float before = std::exchange(puffed_, puffed_ + way);
    const bool isOnRails = train_->Now() != Train_Cp::State::OffTrack;
    if (isOnRails && std::floor(before / kHalfTurn) != std::floor(puffed_ / kHalfTurn))
        FxSpawner::PlaySoundAt("Audio_Train_Puff", Root().Position());
}

Vec3 TrainWagon_Cp::Behind(float way) const {
    Vec3 last = Root().Position();
    for (const Vec3& point : trail_) {
        const float step = glm::distance(last, point);
        if (step >= way) return step > 0 ? glm::mix(last, point, way / step) : point;
        way -= step;
        last = point;
    }
    return last;
}

void TrainWagon_Cp::Overlap(uint32_t layers, ColliderList& found) const {
    constexpr Vec3 kHalfSize{0.3f, 0.4f, 0.55f};
    if (!wagon_) return;
    Physics::Get().OverlapBox(wagon_->Position() + Vec3(0, kHalfSize.y, 0), kHalfSize, wagon_->Rotation(), layers,
                              found);
}

}  // namespace fg
