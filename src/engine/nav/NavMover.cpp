/*
 * Ties a node to an agent in Navigation's crowd. Settings live in the component and are copied to
 * the agent after each change. BeforeStep carries moves that others made on the node over to the
 * agent, and AfterStep brings the agent's new place and heading back to the node. Both rely on
 * `written_`, the last place known to both sides, to tell the component's own moves from foreign
 * ones. Orders and pushes run BeforeStep first, so they start from where the node really is.
 */
#include "engine/nav/NavMover.h"

#include "engine/nav/Navigation.h"
#include "engine/objects/ComponentType.h"

namespace engine {
namespace {

constexpr float kSameDestination = 0.01f;
constexpr float kMoved = 0.001f;      ///< less is rounding, more was done by somebody
constexpr float kSlowestTurn = 0.1f;  ///< units a second; whoever is only pushed about doesn't turn

}  // namespace

NavAgent* NavMover::Agent() const {
    return agent_ == kNoAgent ? nullptr : &Navigation::Get().Crowd().At(agent_);
}

void NavMover::OnEnable() {
    if (!Navigation::Exists()) return;
    isLocked = false;
    // Infinitely far from any real destination, so IsSentTo is false and the first MoveTo goes
    // through.
    destination_ = Vec3(-INFINITY);
    written_ = GetNode().Position();
    agent_ = Navigation::Get().Crowd().Add(*this, Navigation::Get().FindMesh(graph_), {written_.x, written_.z});
    Navigation::Get().AddMover(*this);
}

void NavMover::OnDisable() {
    if (agent_ == kNoAgent || !Navigation::Exists()) return;
    Navigation::Get().RemoveMover(*this);
    Navigation::Get().Crowd().Remove(agent_);
    agent_ = kNoAgent;
}

void NavMover::ApplySettings() {
    // Assigns only the settings part of the agent; its place, route and velocity stay.
    if (NavAgent* agent = Agent()) static_cast<NavAgentSettings&>(*agent) = *this;
}

// --- Orders

void NavMover::MoveTo(Vec3 destination) {
    // Repeating an order does nothing, so it can be given every frame without starting the search
    // over. After Stop the same destination counts as new.
    if (agent_ == kNoAgent || IsSentTo(destination)) return;
    destination_ = destination;
    isLocked = false;
    ApplySettings();
    BeforeStep();
    Navigation::Get().Crowd().Go(agent_, {destination.x, destination.z});
    if (isSearchingAtOnce_ && isSeeking) Navigation::Get().FindRouteNow(agent_);
}

void NavMover::Stop(bool hold) {
    destination_ = Vec3(-INFINITY);
    isLocked = hold;
    ApplySettings();
    if (agent_ != kNoAgent) Navigation::Get().Crowd().Halt(agent_);
}

void NavMover::Push(Vec3 step) {
    if (agent_ == kNoAgent) return;
    BeforeStep();
    // The node follows at once instead of waiting for AfterStep.
    if (Navigation::Get().Crowd().Push(agent_, {step.x, step.z})) PlaceNode(*Agent());
}

// --- State

bool NavMover::IsSentTo(Vec3 destination) const {
    return glm::distance(destination, destination_) <= kSameDestination;
}

bool NavMover::HasArrived() const {
    const NavAgent* agent = Agent();
    return agent && agent->hasArrived;
}

Vec3 NavMover::Velocity() const {
    const NavAgent* agent = Agent();
    return agent ? Vec3(agent->velocity.x, 0, agent->velocity.y) : Vec3(0);
}

Vec3 NavMover::SteeringTarget() const {
    const NavAgent* agent = Agent();
    bool hasWay = agent && agent->mesh && !agent->route.IsEmpty();
    return hasWay ? Vec3(agent->corner.x, agent->mesh->Height(), agent->corner.y) : GetNode().Position();
}

float NavMover::RemainingDistance() const {
    const NavAgent* agent = Agent();
    return agent && !agent->route.IsEmpty() ? agent->remaining : 0;
}

std::optional<Vec3> NavMover::WayEnd() const {
    const NavAgent* agent = Agent();
    // Having a route isn't enough: while `wantsRoute` is set or the answered ticket isn't the
    // current one, the end may not belong to the latest order.
    bool hasWay = agent && !agent->route.IsEmpty() && !agent->wantsRoute && agent->answered == agent->ticket;
    if (!hasWay) return std::nullopt;
    return Vec3(agent->route.end.x, agent->mesh->Height(), agent->route.end.y);
}

// --- Settings

void NavMover::SetWalking(bool isOn) {
    isWalking = isOn;
    ApplySettings();
}

void NavMover::SetAvoiding(bool isOn) {
    isAvoiding = isOn;
    ApplySettings();
}

void NavMover::SetSeeking(bool isOn) {
    isSeeking = isOn;
    ApplySettings();
}

void NavMover::SetGraph(std::string name) {
    if (graph_ == name) return;
    graph_ = std::move(name);
    NavAgent* agent = Agent();
    if (!agent) return;
    // BeforeStep looks the graph up by name only while this is null.
    agent->mesh = nullptr;  // the next step finds the new one
    Navigation::Get().Crowd().Place(agent_, agent->position);
}

void NavMover::SetMaxSpeed(float unitsPerSecond) {
    maxSpeed = std::max(0.0f, unitsPerSecond);
    ApplySettings();
}

void NavMover::SetRadius(float newRadius) {
    radius = std::max(0.0f, newRadius);
    ApplySettings();
}

void NavMover::SetLayers(uint32_t own, uint32_t avoided) {
    layers = own;
    avoidedLayers = avoided;
    ApplySettings();
}

void NavMover::SetPriority(int newPriority) {
    priority = newPriority;
    ApplySettings();
}

void NavMover::SetReplanning(bool isOn) {
    isReplanning = isOn;
    ApplySettings();
}

// --- Steps

void NavMover::BeforeStep() {
    NavCrowd& crowd = Navigation::Get().Crowd();
    NavAgent& agent = crowd.At(agent_);
    if (!agent.mesh) {
        agent.mesh = Navigation::Get().FindMesh(graph_);
        if (!agent.mesh) return;
        // Makes the distance below infinite, so the node's place reaches the crowd on the new mesh
        // even if it hasn't moved.
        written_ = Vec3(INFINITY);
    }
    Vec3 place = GetNode().Position();
    // `written_` stays as it is for tiny moves, so a slow drift adds up until it counts.
    if (glm::distance(place, written_) < kMoved) return;
    written_ = place;
    crowd.Place(agent_, {place.x, place.z});
}

void NavMover::AfterStep(float seconds) {
    const NavAgent& agent = *Agent();
    if (!agent.mesh || !agent.spot || !agent.isWalking || agent.isLocked) return;
    PlaceNode(agent);
    if (turnSpeed_ <= 0 || glm::length(agent.velocity) < kSlowestTurn) return;
    float yaw = GetNode().Yaw();
    // Yaw 0 looks along z and 90 along x, hence x comes first.
    float wanted = std::atan2(agent.velocity.x, agent.velocity.y) / kDegrees;
    // Takes the shorter way round: from 350 to 10 it is 20, not -340. At 90 degrees a second, a
    // step of 0.1 seconds turns by 9 at most.
    float turn = std::remainder(wanted - yaw, 360.0f), most = turnSpeed_ * seconds;
    if (std::abs(turn) > 0.1f) GetNode().SetYaw(yaw + std::clamp(turn, -most, most));
}

void NavMover::PlaceNode(const NavAgent& agent) {
    const Vec3 place(agent.position.x, agent.mesh->Height(), agent.position.y);
    // Remembered in the same step, so the next BeforeStep doesn't take this for somebody else's
    // move.
    if (place != written_) GetNode().SetPosition(written_ = place);
}

void NavMover::DescribeFields(Fields& fields) {
    fields.Add("graph", &NavMover::graph_);
    fields.Add("turnSpeed", &NavMover::turnSpeed_);
    // A pointer to an inherited member has the base's type, so the cast makes it one of NavMover.
    fields.Add("speed", static_cast<float NavMover::*>(&NavAgentSettings::maxSpeed));
    fields.Add("acceleration", static_cast<float NavMover::*>(&NavAgentSettings::acceleration));
    fields.Add("radius", static_cast<float NavMover::*>(&NavAgentSettings::radius));
}

REGISTER_COMPONENT(NavMover);

}  // namespace engine
