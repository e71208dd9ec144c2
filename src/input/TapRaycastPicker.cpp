/*
 * Decides who gets a tap on the scene. When the tap gesture ends, OnTap sends a ray through the
 * pixel, and Find chooses a receiver by the triangles of its models. The distance to them then
 * helps to decide between commander, receiver and open tool. TapObject uses the same Find but
 * passes by the commander, the tool and the remembered tile.
 */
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

float DistanceTo(const MeshData& mesh, const Ray& ray) {
    const auto corner = [&](size_t index) { return mesh.vertices[mesh.indices[index]].position; };
    Vec2 place;
    float nearest = Physics::kUnlimited, distance = 0;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        if (glm::intersectRayTriangle(ray.origin, ray.direction, corner(i), corner(i + 1), corner(i + 2), place,
                                      distance))
            nearest = std::min(nearest, distance);
    }
    return nearest;
}

/// Not only to the box around it, whose empty corners lie before its neighbours.
float DistanceTo(const Node& thing, const Ray& ray) {
    std::vector<ModelView*> looks;
    thing.Collect(looks, true);
    float nearest = Physics::kUnlimited;
    for (ModelView* look : looks) {
        const Mat4 toModel = glm::inverse(look->GetNode().WorldMatrix());
        const Vec3 origin(toModel * Vec4(ray.origin, 1)), direction(toModel * Vec4(ray.direction, 0));
        // The inverse matrix also scales the direction. For a model enlarged twofold its length
        // becomes 0.5, so a triangle 3 units away in the model is 3 / 0.5 = 6 away in the world.
        const float scale = glm::length(direction);
        if (look->Data())
            nearest = std::min(nearest, DistanceTo(look->Data()->mesh, {origin, direction / scale}) / scale);
    }
    return nearest;
}

}  // namespace

TapRaycastPicker::TapRaycastPicker() {
    tap_.onUpdated.Add(this, [this](Gesture&) {
        if (tap_.Now() == Gesture::State::Ended) OnTap(tap_.Focus());
    });
    Gestures::Get().Add(tap_);
}

void TapRaycastPicker::Ignore(const Rect& place) {
    constexpr float kUntilOneLooks = 1;  // real seconds
    ignored_ = place;
    ignoredUntil_ = Clock::Get().RealNow() + kUntilOneLooks;
}

void TapRaycastPicker::OnTap(Vec2 pixel) {
    const Camera* camera = Camera::Main();
    if (!camera || (Clock::Get().RealNow() < ignoredUntil_ && ignored_.Contains(pixel))) return;
    // Set before anybody is told, so that whoever reacts to this tap can already read its tile. An
    // ignored tap leaves the former one.
    lastTile_ = FGCommonUtil::CellKey(PointerRayData::ScreenToGround(pixel));
    Ray ray = camera->RayThrough(pixel);
    const auto [receiver, distance] = Find(ray);
    // An open tool keeps the commander from taking taps on enemies, but not from taking those he
    // aims with.
    if (commander_ && (commander_->IsAiming() || (!tool_ && commander_->HasEnemyAt(ray, distance))))
        return commander_->OnTapRay(ray);

    if (receiver) receiver->OnTapPerformed();
    // Looked at only after the receiver has reacted, for its reaction may have set or cleared the
    // tool.
    if (tool_) {
        tool_->OnPointerRay(ray, receiver != nullptr);
        if (tool_) return;  // it hasn't closed
    }
    if (!receiver && commander_) commander_->OnTapRay(ray);
}

void TapRaycastPicker::TapObject(Vec2 pixel) {
    const Camera* camera = Camera::Main();
    IScreenTapReceiver* receiver = camera ? Find(camera->RayThrough(pixel)).receiver : nullptr;
    if (receiver) receiver->OnTapPerformed();
}

TapRaycastPicker::Tapped TapRaycastPicker::Find(const Ray& ray) {
    IScreenTapReceiver* nearest = nullptr;
    HitList hits;
    Physics::Get().RaycastAll(ray, Physics::kUnlimited, Layers::kAll, hits);
    Tapped seen{nullptr, Physics::kUnlimited};
    for (const Hit& hit : hits) {
        auto* receiver = hit.collider->GetNode().Get<IScreenTapReceiver>();
        if (!receiver || !receiver->IsCanRespondTapEvent()) continue;
        if (receiver->IsAlwaysOnTop()) return {receiver, Physics::kUnlimited};
        if (!nearest) nearest = receiver;
        // The search goes on although a model was hit, because a later hit may still be always on
        // top.
        if (seen.receiver) continue;
        const float distance = DistanceTo(hit.collider->GetNode(), ray);
        if (distance < Physics::kUnlimited) seen = {receiver, distance};
    }
    return seen.receiver ? seen : Tapped{nearest, Physics::kUnlimited};
}

}  // namespace fg
