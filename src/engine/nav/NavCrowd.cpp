#include "engine/nav/NavCrowd.h"

#include "engine/frame/WorkBudget.h"

namespace engine {
namespace {

constexpr float kLongestStep = 1.0f / 60;  ///< seconds; a longer frame is divided, so that a crowd moves alike in it
constexpr float kCellSize = 1;
constexpr int kMaxGridWidth = 256;

constexpr float kCornerPassed = 0.1f;
constexpr float kArrived = 0.05f;
constexpr float kStillArrived = 0.5f;  ///< so far beyond its radius it may be pushed without going back
constexpr float kTurnRadius = 0.5f;    ///< fast ones may accelerate more, or they would miss their corners
constexpr float kSameGoal = 3;

constexpr float kForesight = 1.5f;         ///< seconds
constexpr float kLongestForesight = 3.5f;  ///< units
constexpr float kArmsLength = 4;           ///< times the radius; in a jam enough others are that near
constexpr float kLookEvery = 0.045f;       ///< seconds
constexpr float kSameCourse = 0.7f;        ///< the cosine of the angle between two courses
constexpr float kSwerveSpeed = 6;          ///< radians a second
constexpr float kWallLook = 0.5f;          ///< units, twice

constexpr int kRounds = 2;               ///< of pushing apart
constexpr float kPushSpeed = 2;          ///< units a second
constexpr float kGapClosed = 0.5f;       ///< the share of a gap that may close in one step
constexpr float kOverlapCleared = 0.2f;  ///< the share of an overlap that goes in one step
constexpr float kOverlapLeft = 0.02f;    ///< units that do not matter
constexpr float kSettled = 0.5f;         ///< seconds
constexpr float kLooseDisc = 1.4f;       ///< times the radius of a disc without gaps
constexpr float kTouching = 0.1f;        ///< units
constexpr float kStillTouching = 0.5f;
constexpr float kReach = 5;        ///< units; whoever is held so near to its goal has found its place
constexpr float kProgress = 0.3f;  ///< of the speed that it wishes for
constexpr float kLeastPatience = 0.25f;
constexpr float kPatienceLost = 0.5f, kPatienceGained = 0.5f;  ///< a second

constexpr uint32_t kStraightenEvery = 16;  ///< steps
constexpr float kReplanSpread = 1;         ///< seconds over which a crowd looks for new ways after the ground changed
constexpr size_t kMostWishes = 200;
constexpr float kReplanPause = 0.5f;
constexpr size_t kStrayed = 4;  ///< polygons

float LengthSquared(Vec2 vector) {
    return glm::dot(vector, vector);
}

/// A wall was built over it, or somebody threw it there.
bool IsOffGround(const NavAgent& agent) {
    return LengthSquared(agent.spot.point - agent.position) > 1e-4f;
}

/// A turn by an angle, ready for many vectors.
struct Swerve {
    Swerve(float radians) : angle(radians), cosine(std::cos(radians)), sine(std::sin(radians)) {}
    Vec2 Turned(Vec2 vector) const {
        return {vector.x * cosine + vector.y * sine, vector.y * cosine - vector.x * sine};
    }
    float angle, cosine, sine;
};
const Swerve kSwerves[] = {0, 0.35f, -0.35f, 0.75f, -0.75f, 1.15f, -1.15f, 1.6f, -1.6f};

Vec2 Shortened(Vec2 vector, float longest) {
    float length = glm::length(vector);
    return length > longest ? vector * (longest / length) : vector;
}

size_t GoalKey(Vec2 goal) {
    IVec2 cell(glm::floor(goal / kSameGoal));
    return (static_cast<uint32_t>(cell.x) * 73u + static_cast<uint32_t>(cell.y) * 179u) % 1024;
}

float HardestAcceleration(const NavAgent& agent) {
    return std::max(agent.acceleration, agent.maxSpeed * agent.maxSpeed / kTurnRadius);
}

/// How near it has to come to a corner to be past it. One that was held up there has to come nearer than one at full
/// speed, or it would push against the wall.
float CornerReach(const NavAgent& agent) {
    constexpr float kLeast = 0.02f, kMoment = 0.04f;  // units, seconds
    return std::clamp(glm::length(agent.velocity) * kMoment, kLeast, kCornerPassed);
}

/// It crosses ground that has been built anew since.
bool IsBroken(const NavRoute& route, const NavMesh& mesh) {
    return std::any_of(route.steps.begin(), route.steps.end(),
                       [&](const NavRoute::Step& step) { return step.polygon && !mesh.HasPolygon(step.polygon); });
}

}  // namespace

int NavCrowd::Add(const NavAgentSettings& settings, const NavMesh* mesh, Vec2 position) {
    int id = Size();
    if (free_.empty()) {
        agents_.emplace_back();
    } else {
        id = free_.back();
        free_.pop_back();
    }
    uint32_t ticket = agents_[id].ticket + 1;  // an answer to whoever had this place before must not reach it
    agents_[id] = {};
    static_cast<NavAgentSettings&>(agents_[id]) = settings;
    agents_[id].ticket = ticket;
    agents_[id].steps = static_cast<uint32_t>(id);  // so that they take turns
    agents_[id].mesh = mesh;
    agents_[id].isInUse = true;
    Place(id, position);
    return id;
}

void NavCrowd::Remove(int id) {
    agents_[id].isInUse = false;
    agents_[id].route.Clear();
    free_.push_back(id);
}

void NavCrowd::Place(int id, Vec2 position) {
    NavAgent& agent = agents_[id];
    agent.position = position;
    agent.velocity = {};
    agent.spot = agent.mesh ? search_.FindNearest(*agent.mesh, position) : NavSearch::Spot{};
    agent.route.Clear();
    agent.look = -1;
    agent.wantsRoute = agent.hasGoal;
    ++agent.ticket;  // a route from the old place is of no use
}

bool NavCrowd::Push(int id, Vec2 step) {
    NavAgent& agent = agents_[id];
    if (!agent.spot || !agent.isWalking || IsOffGround(agent)) return false;
    agent.spot = search_.Move(*agent.mesh, agent.spot, agent.position + step, agent.route);
    agent.position = agent.spot.point;
    return true;
}

void NavCrowd::Go(int id, Vec2 goal) {
    NavAgent& agent = agents_[id];
    agent.goal = goal;
    agent.hasGoal = agent.hadGoal = agent.wantsRoute = true;
    agent.hasArrived = false;
}

void NavCrowd::Halt(int id) {
    NavAgent& agent = agents_[id];
    agent.hasGoal = agent.wantsRoute = agent.hasArrived = false;
    agent.route.Clear();
    ++agent.ticket;
}

void NavCrowd::CollectWishes(std::vector<int>& ids) {
    for (int i = 0; i < Size() && ids.size() < kMostWishes; ++i) {
        int id = nextWish_ = (nextWish_ + 1) % Size();
        NavAgent& agent = agents_[id];
        if (!agent.isInUse || !agent.hasGoal || !agent.mesh || !agent.isSeeking) continue;
        bool isDue = agent.replanAt > 0 && agent.replanAt <= now_;
        if (!agent.wantsRoute && !isDue) continue;
        agent.wantsRoute = false;
        agent.replanAt = 0;
        ++agent.ticket;
        ids.push_back(id);
    }
}

void NavCrowd::SetRoute(int id, uint32_t ticket, NavRoute&& route) {
    NavAgent& agent = agents_[id];
    if (!agent.isInUse || agent.ticket != ticket) return;
    if (IsBroken(route, *agent.mesh)) {
        agent.wantsRoute = true;
        return;
    }
    agent.route = std::move(route);
    agent.answered = ticket;
    agent.shortestRoute = agent.route.steps.size();
    agent.corner = agent.position;
    agent.afterCorner = 0;
    if (agent.route.IsEmpty()) return;
    uint32_t start = agent.route.steps.back().polygon;
    if (start != agent.spot.polygon) {  // it has walked on since the question
        search_.Move(*agent.mesh, {start, agent.spot.point}, agent.spot.point, agent.route);
    }
    agent.remaining = agent.route.Length(agent.position);
}

void NavCrowd::OnMeshRemoved(const NavMesh& mesh) {
    for (int id = 0; id < Size(); ++id) {
        if (agents_[id].mesh != &mesh) continue;
        agents_[id].mesh = nullptr;
        Place(id, agents_[id].position);
    }
}

void NavCrowd::OnGroundChanged(const NavMesh& mesh) {
    for (int id = 0; id < Size(); ++id) {
        NavAgent& agent = agents_[id];
        if (!agent.isInUse || agent.mesh != &mesh) continue;
        if (!agent.spot || !mesh.HasPolygon(agent.spot.polygon)) agent.spot = search_.FindNearest(mesh, agent.position);
        if (!agent.hasGoal) continue;
        bool isBroken = IsBroken(agent.route, mesh);
        if (!agent.isReplanning) {
            if (isBroken) agent.route.KeepCornersOnly(agent.position);
        } else if (isBroken) {
            agent.wantsRoute = true;
        } else if (agent.replanAt == 0) {
            agent.replanAt = now_ + kReplanSpread * static_cast<float>(id % 64 + 1) / 64;
        }
    }
}

void NavCrowd::Step(float seconds) {
    int parts = std::max(1, static_cast<int>(std::ceil(seconds / kLongestStep - 0.01f)));
    const WorkBudget budget;
    for (int i = 0; i < parts && seconds > 0 && !budget.IsSpent(); ++i) StepOnce(seconds / static_cast<float>(parts));
}

void NavCrowd::StepOnce(float seconds) {
    now_ += seconds;
    wishes_.resize(agents_.size());
    for (size_t i = 0; i < agents_.size(); ++i) {
        if (agents_[i].isInUse) wishes_[i] = WishedVelocity(agents_[i], seconds);
    }
    UpdateBodies();
    SortSights();

    for (Body& body : bodies_) {
        if (!body.Moves()) continue;
        NavAgent& agent = agents_[body.id];
        LookRound(body);
        Accelerate(agent, ChooseVelocity(body, agent, seconds), seconds);
        body.next = body.position + agent.velocity * seconds;
    }
    KeepApart(seconds);
    CountSettled();
    for (const Body& body : bodies_) {
        if (!body.Moves()) continue;
        Settle(body, agents_[body.id], seconds);
        LosePatience(body, agents_[body.id], seconds);
        Walk(agents_[body.id], body.next, seconds);
    }
    for (size_t i = 0; i < agents_.size(); ++i) {
        NavAgent& agent = agents_[i];
        if (!agent.isInUse || agent.isAvoiding || !agent.isWalking || agent.isLocked) continue;
        Accelerate(agent, wishes_[i], seconds);
        Walk(agent, agent.position + agent.velocity * seconds, seconds);
    }
}

Vec2 NavCrowd::WishedVelocity(NavAgent& agent, float seconds) {
    if (!agent.isWalking || agent.isLocked) {
        agent.velocity = {};
        return {};
    }
    if (!agent.hasGoal || agent.route.IsEmpty()) return {};

    if (++agent.steps % kStraightenEvery == 0) search_.Straighten(*agent.mesh, agent.spot, agent.route);
    auto& steps = agent.route.steps;
    float stride = std::max(kCornerPassed, agent.maxSpeed * seconds);
    while (steps.size() > 1 && !steps.back().polygon && glm::distance(steps.back().left, agent.position) < stride) {
        steps.pop_back();
    }
    Vec2 corner = agent.route.NextCorner(agent.position, CornerReach(agent));
    Vec2 way = corner - agent.position;
    float distance = glm::length(way);
    if (corner != agent.corner) {
        agent.corner = corner;
        agent.afterCorner = std::max(0.0f, agent.route.Length(agent.position) - distance);
    }
    agent.remaining = distance + agent.afterCorner;
    agent.hasArrived = agent.remaining < (agent.hasArrived ? kStillArrived + agent.radius : kArrived);
    if (agent.hasArrived || distance < 1e-5f) return {};
    float stopping = std::sqrt(2 * HardestAcceleration(agent) * agent.remaining);
    return way * (std::min({agent.maxSpeed, stopping, agent.remaining / seconds}) / distance);
}

void NavCrowd::UpdateBodies() {
    bodies_.resize(agents_.size());
    neighbours_.resize(agents_.size());
    for (int id = 0; id < Size(); ++id) {
        const NavAgent& agent = agents_[id];
        Body& body = bodies_[id];
        body.isPresent = agent.isInUse && agent.isAvoiding && agent.spot;
        if (!body.isPresent) continue;
        body.position = body.next = agent.position;
        body.velocity = agent.velocity;
        body.wish = wishes_[id];
        body.goal = agent.goal;
        body.radius = agent.radius;
        body.remaining = agent.remaining;
        body.patience = agent.patience;
        body.layers = agent.layers;
        body.avoidedLayers = agent.avoidedLayers;
        body.priority = agent.priority;
        body.id = id;
        body.isLocked = agent.isLocked || !agent.isWalking;
        body.hasGoal = agent.hasGoal && !agent.route.IsEmpty();
        body.hadGoal = agent.hadGoal;
        bool isAtWork = agent.isLocked && agent.hadGoal && agent.remaining < kReach;
        body.isSettled = agent.hasArrived || isAtWork || agent.settling >= kSettled;
        body.isBlocked = body.touchesSettled = false;
    }
}

void NavCrowd::SortSights() {
    Vec2 min(FLT_MAX), max(-FLT_MAX);
    size_t count = 0;
    for (const Body& body : bodies_) {
        if (!body.isPresent) continue;
        min = glm::min(min, body.position);
        max = glm::max(max, body.position);
        ++count;
    }
    sights_.resize(count);
    if (!count) return;

    gridOrigin_ = min;
    gridSize_ = glm::min(IVec2((max - min) / kCellSize) + 1, IVec2(kMaxGridWidth));
    cellStarts_.assign(static_cast<size_t>(gridSize_.x) * gridSize_.y + 1, 0);
    for (const Body& body : bodies_) {
        if (body.isPresent) ++cellStarts_[CellOf(body.position) + 1];
    }
    for (size_t i = 1; i < cellStarts_.size(); ++i) cellStarts_[i] += cellStarts_[i - 1];
    cellFilled_ = cellStarts_;
    for (const Body& body : bodies_) {
        if (!body.isPresent) continue;
        sights_[cellFilled_[CellOf(body.position)]++] = {body.position, body.layers, body.id};
    }
}

IVec2 NavCrowd::GridPlace(Vec2 position) const {
    return glm::clamp(IVec2(glm::floor((position - gridOrigin_) / kCellSize)), IVec2(0), gridSize_ - 1);
}

int NavCrowd::CellOf(Vec2 position) const {
    IVec2 place = GridPlace(position);
    return place.y * gridSize_.x + place.x;
}

/// Every kLookEvery seconds, each at another moment: notices who is near and decides how to get round them.
void NavCrowd::LookRound(const Body& body) {
    NavAgent& agent = agents_[body.id];
    const auto look = static_cast<int64_t>(now_ / kLookEvery + body.id % 8 / 8.0);
    if (std::exchange(agent.look, look) == look) return;
    const float reach = body.radius * 2 + std::min(glm::length(body.wish) * kForesight, kLongestForesight);
    const float arm = std::min(reach, body.radius * kArmsLength);
    FindNearest(body, arm);
    if (arm < reach && neighbours_[body.id].count < kMostNeighbours) FindNearest(body, reach);
    agent.wantedSwerve = ChooseSwerve(body, agent);
}

/// As far as it has to look: nobody beyond all whom it noticed last time can be among the nearest now.
float NavCrowd::ReachOfKnown(const Body& body, const Neighbours& known) const {
    if (known.count < kMostNeighbours) return FLT_MAX;
    float farthest = 0;
    for (int id : known.id) {
        const Body& other = bodies_[id];
        if (!other.isPresent || !(body.avoidedLayers & other.layers) || id == body.id) return FLT_MAX;
        farthest = std::max(farthest, glm::distance(other.position, body.position));
    }
    return farthest + 0.01f;  // the farthest one counts, too
}

void NavCrowd::FindNearest(const Body& body, float reach) {
    Neighbours& near = neighbours_[body.id];
    reach = std::min(reach, ReachOfKnown(body, near));
    const IVec2 first = GridPlace(body.position - reach), last = GridPlace(body.position + reach);
    near.count = 0;
    float distances[kMostNeighbours], farthest = reach * reach;
    for (int row = first.y; row <= last.y; ++row) {
        const int* cells = &cellStarts_[row * gridSize_.x];
        for (int k = cells[first.x], end = cells[last.x + 1]; k < end; ++k) {
            const Sight& other = sights_[k];
            const float distance = LengthSquared(other.position - body.position);
            if (distance >= farthest || !(body.avoidedLayers & other.layers) || other.id == body.id) continue;
            int at = near.count < kMostNeighbours ? near.count++ : kMostNeighbours - 1;
            for (; at > 0 && distances[at - 1] > distance; --at) {
                distances[at] = distances[at - 1];
                near.id[at] = near.id[at - 1];
            }
            distances[at] = distance;
            near.id[at] = other.id;
            if (near.count < kMostNeighbours) continue;
            farthest = distances[kMostNeighbours - 1];
            if (farthest == 0) return;  // a crowd is pressed into a corner, and nobody can be nearer
        }
    }
}

/// Both want to get to the same place.
bool NavCrowd::IsSameWay(const Body& body, const Body& other) {
    return other.hasGoal && IsSameGoal(body, other);
}

/// The other one wanted to get there too, and may have stopped since.
bool NavCrowd::IsSameGoal(const Body& body, const Body& other) {
    return body.hasGoal && other.hadGoal && LengthSquared(body.goal - other.goal) < kSameGoal * kSameGoal;
}

/// How much of an overlap the body has to clear: 0 to 1.
float NavCrowd::Yielding(const Body& body, const Body& other) {
    if (other.isLocked || !(other.avoidedLayers & body.layers)) return 1;
    if (body.priority != other.priority) return body.priority < other.priority ? 1 : 0;
    if (body.isSettled != other.isSettled && body.hasGoal && other.hasGoal) return body.isSettled ? 0.8f : 0.2f;
    if (body.isSettled && other.isSettled) return 0.5f;
    if (IsSameWay(body, other)) {
        if (body.remaining != other.remaining) return body.remaining > other.remaining ? 1 : 0;
        return body.id > other.id ? 1 : 0;
    }
    if (body.hasGoal != other.hasGoal) return body.hasGoal ? 0.2f : 0.8f;
    if (glm::dot(body.wish, other.wish) <= 0) return 0.5f;
    return glm::dot(other.position - body.position, body.wish + other.wish) > 0 ? 1 : 0;
}

/// Those of the neighbours that the body has to look out for.
int NavCrowd::FindThreats(const Body& body, Threat* threats) const {
    const Neighbours& neighbours = neighbours_[body.id];
    int count = 0;
    float speed = glm::length(body.wish);
    for (int i = 0; i < neighbours.count; ++i) {
        const Body& other = bodies_[neighbours.id[i]];
        bool isSeen = (other.avoidedLayers & body.layers) != 0;
        if (!other.isLocked && isSeen && other.priority < body.priority) continue;
        // Whoever goes the same way is followed, not overtaken, unless it is slow by nature.
        bool isFollowed = other.hasGoal && !other.isSettled &&
                          glm::dot(other.wish, body.wish) > kSameCourse * glm::length(other.wish) * speed;
        Vec2 way = other.position - body.position;
        float reach = (body.radius + other.radius) * std::min(body.patience, other.patience);
        float gap = LengthSquared(way) - reach * reach;
        // Two at the posts of a narrow gate: the one who is farther from their goal makes way, see Yielding.
        if (gap <= 0 && !other.isLocked && IsSameWay(body, other) && other.remaining > body.remaining) continue;
        threats[count++] = {way, isFollowed ? other.wish : other.velocity, gap};
    }
    return count;
}

/// 0 when nobody is in the way, 1 when somebody is touched at once.
float NavCrowd::Danger(const Threat* threats, int count, Vec2 velocity) {
    float soonest = kForesight;
    for (int i = 0; i < count; ++i) {
        const Threat& threat = threats[i];
        Vec2 closing = velocity - threat.velocity;
        float approach = glm::dot(threat.way, closing);
        if (approach <= 0) continue;
        if (threat.gap <= 0) return 1;
        float speed = LengthSquared(closing);
        float root = approach * approach - speed * threat.gap;
        if (root > 0) soonest = std::min(soonest, (approach - std::sqrt(root)) / speed);
    }
    return 1 - soonest / kForesight;
}

/// Off the wished way, in radians, so that nobody and no wall is met soon.
float NavCrowd::ChooseSwerve(const Body& body, const NavAgent& agent) const {
    if (body.wish == Vec2(0) || body.isSettled) return 0;
    Threat threats[kMostNeighbours];
    const int count = FindThreats(body, threats);
    const float danger = Danger(threats, count, body.wish);
    if (danger <= 0) return 0;
    const Vec2 ahead = glm::normalize(body.wish);
    float best = FLT_MAX, chosen = 0;
    for (const Swerve& swerve : kSwerves) {
        float cost = std::abs(swerve.angle) * 0.3f + std::abs(swerve.angle - agent.swerve) * 0.25f;
        if (cost >= best) continue;
        cost += 2 * (swerve.angle == 0 ? danger : Danger(threats, count, swerve.Turned(body.wish)));
        const Vec2 look = swerve.Turned(ahead) * kWallLook;
        const bool isWall = swerve.angle != 0 && !(agent.mesh->IsCellFree(body.position + look) &&
                                                   agent.mesh->IsCellFree(body.position + look * 2.0f));
        if (isWall) cost += 2;
        if (cost >= best) continue;
        best = cost;
        chosen = swerve.angle;
    }
    return chosen;
}

Vec2 NavCrowd::ChooseVelocity(const Body& body, NavAgent& agent, float seconds) const {
    if (body.isSettled) return {};
    if (body.wish == Vec2(0) || !neighbours_[body.id].count) {
        agent.swerve = 0;
        return body.wish;
    }
    agent.swerve += std::clamp(agent.wantedSwerve - agent.swerve, -kSwerveSpeed * seconds, kSwerveSpeed * seconds);
    return agent.swerve == 0 ? body.wish : Swerve(agent.swerve).Turned(body.wish);
}

void NavCrowd::Accelerate(NavAgent& agent, Vec2 wanted, float seconds) {
    agent.velocity += Shortened(wanted - agent.velocity, HardestAcceleration(agent) * seconds);
}

void NavCrowd::MeasureGaps() {
    for (const Body& body : bodies_) {
        if (!body.Moves()) continue;
        Neighbours& near = neighbours_[body.id];
        for (int k = 0; k < near.count; ++k) {
            const Body& other = bodies_[near.id[k]];
            if (!other.isPresent) {
                near.id[k--] = near.id[--near.count];
                continue;
            }
            Vec2 way = other.position - body.position;
            float distance = glm::length(way);
            bool isOneSpot = distance < 1e-4f;
            near.side[k] = isOneSpot ? Swerve(static_cast<float>(body.id)).Turned({1, 0}) : way / distance;
            near.gap[k] = distance - (body.radius + other.radius) * std::min(body.patience, other.patience);
        }
    }
}

/// Takes from each step what would bring it too near to somebody whom it has to give way to.
void NavCrowd::KeepApart(float seconds) {
    MeasureGaps();
    for (int round = 0; round < kRounds; ++round) {
        for (Body& body : bodies_) {
            if (!body.Moves()) continue;
            const Neighbours& near = neighbours_[body.id];
            for (int k = 0; k < near.count; ++k) {
                const Body& other = bodies_[near.id[k]];
                Vec2 closing = (body.next - body.position) - (other.next - other.position);
                float gap = near.gap[k];
                body.touchesSettled |= gap < (body.isSettled ? kStillTouching : kTouching) && other.isSettled &&
                                       IsSameGoal(body, other) && other.remaining < body.remaining;
                float allowed = gap > 0 ? gap * kGapClosed : std::min(0.0f, gap + kOverlapLeft) * kOverlapCleared;
                float excess = glm::dot(closing, near.side[k]) - allowed;
                if (excess <= 0) continue;
                body.next -= near.side[k] * (excess * Yielding(body, other));
                // Two with the same goal may take opposite ways to it, and meet where there is room for one.
                bool isFellow = IsSameGoal(body, other) && (other.hasGoal || other.isSettled) &&
                                glm::dot(body.wish, other.wish) >= 0;
                bool isInTheWay = !isFellow && glm::dot(near.side[k], body.wish) > 0;
                body.isBlocked |= isInTheWay && LengthSquared(other.position - body.goal) > kSameGoal * kSameGoal;
            }
        }
    }
    for (Body& body : bodies_) {
        if (!body.Moves()) continue;
        const NavAgent& agent = agents_[body.id];
        body.next =
            body.position + Shortened(body.next - body.position, std::max(agent.maxSpeed, kPushSpeed) * seconds);
    }
}

void NavCrowd::CountSettled() {
    settledAt_.fill(0);
    for (const Body& body : bodies_) settledAt_[GoalKey(body.goal)] += body.isPresent && body.isSettled;
}

/// A crowd round a common goal comes to rest from within, as a disc: whoever stands farther out than that goes on.
void NavCrowd::Settle(const Body& body, NavAgent& agent, float seconds) const {
    float disc = body.radius * std::sqrt(1.0f + static_cast<float>(settledAt_[GoalKey(body.goal)]));
    float gained = glm::dot(body.next - body.position, body.wish);
    bool isHeldUp = body.touchesSettled && body.remaining < disc * kLooseDisc + 2 * body.radius &&
                    gained < kProgress * LengthSquared(body.wish) * seconds;
    agent.settling = std::clamp(agent.settling + (isHeldUp ? seconds : -seconds), 0.0f, 2 * kSettled);
}

/// Whoever is held up by somebody who won't go makes itself thin in the end, or two could block each other for ever.
void NavCrowd::LosePatience(const Body& body, NavAgent& agent, float seconds) {
    float change = body.isBlocked ? -kPatienceLost : kPatienceGained;
    agent.patience = std::clamp(agent.patience + change * seconds, kLeastPatience, 1.0f);
}

void NavCrowd::Walk(NavAgent& agent, Vec2 next, float seconds) {
    if (!agent.spot) return;
    Vec2 before = agent.position;
    if (IsOffGround(agent)) {  // it comes back by the shortest way
        agent.position += Shortened(agent.spot.point - before, std::max(agent.maxSpeed, 1.0f) * seconds);
        return;
    }
    agent.spot = search_.Move(*agent.mesh, agent.spot, next, agent.route);
    agent.position = agent.spot.point;

    // Pushes from the side change the place, not the course.
    float speed = glm::length(agent.velocity);
    if (speed > 1e-4f) {
        float made = glm::dot(agent.position - before, agent.velocity) / (speed * seconds);
        agent.velocity *= std::clamp(made / speed, 0.0f, 1.0f);
    }
    size_t length = agent.route.steps.size();
    agent.shortestRoute = std::min(agent.shortestRoute, length);
    if (length > agent.shortestRoute + kStrayed && agent.isReplanning && agent.replanAt == 0) {
        agent.replanAt = now_ + kReplanPause;
        agent.shortestRoute = length;
    }
}

}  // namespace engine
