#include "input/TapRaycastPicker.h"

#include "data/meta/FGCommonUtil.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "input/PointerRayData.h"

namespace fg {

TapRaycastPicker::TapRaycastPicker() {
    tap_.onUpdated.Add(this, [this](Gesture&) {
        if (tap_.Now() == Gesture::State::Ended) OnTap(tap_.Focus());
    });
    Gestures::Get().Add(tap_);
}

void TapRaycastPicker::Ignore(const Rect& button) {
    constexpr float kUntilOneLooks = 1;  // real seconds
    ignored_ = button;
    ignoredUntil_ = Clock::Get().RealNow() + kUntilOneLooks;
}

void TapRaycastPicker::OnTap(Vec2 pixel) {
    const Camera* camera = Camera::Main();
    if (!camera || (Clock::Get().RealNow() < ignoredUntil_ && ignored_.Contains(pixel))) return;
    lastTile_ = FGCommonUtil::CellKey(PointerRayData::ScreenToGround(pixel));
    Ray ray = camera->RayThrough(pixel);
    if (commander_ && (commander_->IsAiming() || (!tool_ && commander_->HasEnemyAt(ray))))
        return commander_->OnTapRay(ray);

    IScreenTapReceiver* receiver = FindReceiver(ray);
    if (receiver) receiver->OnTapPerformed();
    if (tool_) {
        tool_->OnPointerRay(ray, receiver != nullptr);
        if (tool_) return;  // it hasn't closed
    }
    if (!receiver && commander_) commander_->OnTapRay(ray);
}

void TapRaycastPicker::TapObject(Vec2 pixel) {
    const Camera* camera = Camera::Main();
    IScreenTapReceiver* receiver = camera ? FindReceiver(camera->RayThrough(pixel)) : nullptr;
    if (receiver) receiver->OnTapPerformed();
}

IScreenTapReceiver* TapRaycastPicker::FindReceiver(const Ray& ray) {
    IScreenTapReceiver* nearest = nullptr;
    HitList hits;
    Physics::Get().RaycastAll(ray, Physics::kUnlimited, Layers::kAll, hits);
    for (const Hit& hit : hits) {
        auto* receiver = hit.collider->GetNode().Get<IScreenTapReceiver>();
        if (!receiver || !receiver->IsCanRespondTapEvent()) continue;
        if (receiver->IsAlwaysOnTop()) return receiver;
        if (!nearest) nearest = receiver;
    }
    return nearest;
}

}  // namespace fg
