#include "input/TapRaycastPicker.h"

#include <glm/gtx/intersect.hpp>

#include "data/meta/FGCommonUtil.h"
#include "engine/frame/Clock.h"
#include "engine/model/ModelView.h"
#include "engine/objects/Node.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "input/PointerRayData.h"

namespace fg {
namespace {

bool IsHit(const MeshData& mesh, const Ray& ray) {
    const auto corner = [&](size_t index) { return mesh.vertices[mesh.indices[index]].position; };
    Vec2 place;
    float distance = 0;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        if (glm::intersectRayTriangle(ray.origin, ray.direction, corner(i), corner(i + 1), corner(i + 2), place,
                                      distance))
            return true;
    }
    return false;
}

/// Not only the box around it, whose empty corners lie before its neighbours.
bool IsSeenAt(const Node& thing, const Ray& ray) {
    std::vector<ModelView*> looks;
    thing.Collect(looks, true);
    return std::ranges::any_of(looks, [&](ModelView* look) {
        const Mat4 toModel = glm::inverse(look->GetNode().WorldMatrix());
        const Vec3 origin(toModel * Vec4(ray.origin, 1)), direction(toModel * Vec4(ray.direction, 0));
        return look->Data() && IsHit(look->Data()->mesh, {origin, SafeNormalize(direction)});
    });
}

}  // namespace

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
    IScreenTapReceiver *nearest = nullptr, *seen = nullptr;
    HitList hits;
    Physics::Get().RaycastAll(ray, Physics::kUnlimited, Layers::kAll, hits);
    for (const Hit& hit : hits) {
        auto* receiver = hit.collider->GetNode().Get<IScreenTapReceiver>();
        if (!receiver || !receiver->IsCanRespondTapEvent()) continue;
        if (receiver->IsAlwaysOnTop()) return receiver;
        if (!nearest) nearest = receiver;
        if (!seen && IsSeenAt(hit.collider->GetNode(), ray)) seen = receiver;
    }
    return seen ? seen : nearest;
}

}  // namespace fg
