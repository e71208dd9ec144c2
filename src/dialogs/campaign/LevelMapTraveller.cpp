#include "dialogs/campaign/LevelMapTraveller.h"

#include "core/AppConstants.h"
#include "engine/frame/Clock.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"
#include "render/scenery/Island.h"
#include "services/AccountStore.h"

namespace fg {
namespace {

constexpr float kStep = 0.25f;   // tiles between two points of the way
constexpr float kSpeed = 1.8f;   // tiles a second
constexpr float kBeside = 2.2f;  // tiles before the middle of a level, or the end

std::vector<Vec3> RoadOver(const std::vector<Island*>& islands) {
    std::vector<Vec3> road;
    for (const Island* island : islands) {
        for (float at = 0; at < island->RoadLength(); at += kStep) {
            const Vec3 point = island->OnRoad(at).position;
            // Over the bridge.
            while (!road.empty() && glm::distance(road.back(), point) > 2 * kStep)
                road.push_back(road.back() + glm::normalize(point - road.back()) * kStep);
            road.push_back(point);
        }
    }
    return road;
}

size_t NearestOn(const std::vector<Vec3>& road, Vec3 place) {
    auto nearest = std::min_element(road.begin(), road.end(),
                                    [&](Vec3 a, Vec3 b) { return glm::distance(a, place) < glm::distance(b, place); });
    return static_cast<size_t>(nearest - road.begin());
}

}  // namespace

void LevelMapTraveller::ShowHero() {
    auto& view = GetNode().GetOrAdd<ModelView>();
    view.SetModel(AccountStore::Get().HeroMetaId());
    view.SetTeamColor(AppConstants::kPlayersColor);
}

void LevelMapTraveller::Travel(const Node* from, const Node* to) {
    std::vector<Island*> islands;
    GetNode().Parent()->Collect(islands);
    const std::vector<Vec3> road = RoadOver(islands);
    if (road.empty()) return;
    auto placeBefore = [&](const Node* level) {
        const size_t place = level ? NearestOn(road, level->Position()) : road.size() - 1;
        const size_t before = static_cast<size_t>(kBeside / kStep);
        return place > before ? place - before : 0;
    };
    const size_t start = from ? placeBefore(from) : 0, end = placeBefore(to);
    way_.assign(std::make_reverse_iterator(road.begin() + static_cast<ptrdiff_t>(std::max(start, end)) + 1),
                std::make_reverse_iterator(road.begin() + static_cast<ptrdiff_t>(start)));

    GetNode().GetOrAdd<Animator>().Play("Move");
    GetNode().SetPosition(way_.back());
}

void LevelMapTraveller::OnUpdate() {
    if (way_.empty()) return;
    float left = kSpeed * Clock::Get().Delta();
    Vec3 place = GetNode().Position();
    while (!way_.empty() && left > 0) {
        const Vec3 way = way_.back() - place;
        const float length = glm::length(way);
        if (length > 0.001f) GetNode().SetYaw(std::atan2(way.x, way.z) / kDegrees);
        place = length > left ? place + way * (left / length) : way_.back();
        if (length <= left) way_.pop_back();
        left -= length;
    }
    GetNode().SetPosition(place);
    if (way_.empty()) Arrive();
}

void LevelMapTraveller::Arrive() {
    GetNode().GetOrAdd<Animator>().Play("Idle");
    GetNode().SetRotation(FromEuler({-50, 180, 0}));  // leans back, to be seen from above
}
REGISTER_COMPONENT(LevelMapTraveller);

}  // namespace fg
