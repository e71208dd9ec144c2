#include "engine/physics/Physics.h"

#include "engine/physics/RoundedBox.h"

namespace engine {
namespace {

constexpr float kSkin = 0.001f;  // neighbours that share an edge don't overlap

RoundedBox QueryBox(Vec3 center, Vec3 halfSize, const Quat& rotation) {
    return {.center = center, .axes = glm::mat3_cast(rotation), .half = glm::max(halfSize - kSkin, Vec3(0))};
}

/// Around its centre, seen from above.
float GroundReach(const RoundedBox& box) {
    Vec3 half = box.WorldBounds().HalfSize();
    return box.IsUpright() ? glm::length(Vec2(box.half.x, box.half.z)) : glm::length(Vec2(half.x, half.z));
}

void SortByDistance(HitList& hits) {
    std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) {
        return a.distance != b.distance ? a.distance < b.distance : a.collider->Id() < b.collider->Id();
    });
}

Vec2 OnGround(Vec3 point) {
    return {point.x, point.z};
}

}  // namespace

void Physics::Enter(Collider& collider) {
    if (collider.queue_ != Collider::kNowhere) return;
    collider.queue_ = static_cast<int>(queue_.size());
    queue_.push_back(&collider);
}

void Physics::Leave(Collider& collider) {
    if (collider.queue_ != Collider::kNowhere) queue_[collider.queue_] = nullptr;
    collider.queue_ = Collider::kNowhere;
    grid_.Remove(collider);
}

void Physics::Refresh() {
    for (Collider* collider : queue_) {
        if (!collider) continue;
        collider->queue_ = Collider::kNowhere;
        grid_.Place(*collider);
        Bounds bounds = collider->WorldBounds();
        everything_.Include(bounds.min);
        everything_.Include(bounds.max);
    }
    queue_.clear();
}

void Physics::OverlapCircle(Vec3 center, float radius, uint32_t layers, ColliderList& found) {
    Refresh();
    found.Clear();
    radius = std::max(radius, 0.0f);
    grid_.VisitNear(OnGround(center), radius, layers, [&](const ColliderGrid::Entry& entry, float distance2) {
        float sure = radius + entry.core;
        if (distance2 <= sure * sure || entry.collider->Form().IsNearOnGround(center, radius)) {
            found.Add(entry.collider);
        }
    });
}

void Physics::OverlapBox(Vec3 center, Vec3 halfSize, const Quat& rotation, uint32_t layers, ColliderList& found) {
    Refresh();
    found.Clear();
    RoundedBox box = QueryBox(center, halfSize, rotation);
    grid_.VisitNear(OnGround(center), GroundReach(box), layers, [&](const ColliderGrid::Entry& entry, float) {
        if (GapBetween(box, entry.collider->Form()).distance <= 0) found.Add(entry.collider);
    });
}

void Physics::SweepBox(Vec3 center, Vec3 halfSize, const Quat& rotation, Vec3 direction, float distance,
                       uint32_t layers, HitList& found) {
    Refresh();
    found.Clear();
    RoundedBox box = QueryBox(center, halfSize, rotation);
    direction = SafeNormalize(direction);
    distance = std::max(distance, 0.0f);
    Vec3 end = center + direction * distance;
    grid_.VisitAlong(OnGround(center), OnGround(end), GroundReach(box), layers, [&](const ColliderGrid::Entry& entry) {
        std::optional<float> hit = Sweep(box, direction, distance, entry.collider->Form());
        if (hit) found.Add({entry.collider, *hit});
    });
    SortByDistance(found);
}

template <class Visit>
void Physics::VisitRay(const Ray& ray, float distance, uint32_t layers, Visit visit) {
    Refresh();
    Ray fromMiddle{ray.origin - everything_.Center(), ray.direction};
    RaySpan span = ClipRay(fromMiddle, distance, everything_.HalfSize() + kSkin);
    if (!(span.start <= span.end)) return;
    Vec3 start = ray.At(span.start), end = ray.At(span.end);
    grid_.VisitAlong(OnGround(start), OnGround(end), 0, layers, [&](const ColliderGrid::Entry& entry) {
        std::optional<float> hit = CastRay(ray, distance, entry.collider->Form());
        if (hit) visit(Hit{entry.collider, *hit});
    });
}

std::optional<Hit> Physics::Raycast(const Ray& ray, float distance, uint32_t layers) {
    std::optional<Hit> nearest;
    VisitRay(ray, distance, layers, [&](const Hit& hit) {
        if (!nearest || hit.distance < nearest->distance) nearest = hit;
    });
    return nearest;
}

void Physics::RaycastAll(const Ray& ray, float distance, uint32_t layers, HitList& found) {
    found.Clear();
    VisitRay(ray, distance, layers, [&](const Hit& hit) { found.Add(hit); });
    SortByDistance(found);
}

bool Physics::Linecast(Vec3 from, Vec3 to, uint32_t layers) {
    return Raycast({from, SafeNormalize(to - from)}, glm::distance(from, to), layers).has_value();
}

}  // namespace engine
