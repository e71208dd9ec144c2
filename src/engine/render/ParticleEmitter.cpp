/*
 * Makes, moves and draws short-lived particles, all kept in one list. Each update first ages and
 * moves those that live, then adds new ones while it is playing, so a stopped emitter still lets
 * its last particles finish. Whole particles come from a running debt, owed_, which carries
 * fractions from one update to the next. Positions are in the world or relative to the node, as
 * isInWorld says, and adding, drawing and bounds must agree on which.
 */
#include "engine/render/ParticleEmitter.h"

#include "engine/frame/GoesOnInPause.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {
namespace {

// Limits both the living particles of one emitter and the debt in owed_.
constexpr size_t kMost = 2000;
// Particles are drawn nearer to the eye than they are, so that the ground doesn't cut them off: by these shares of a
// particle's size, and of the radius in which they begin, half of which lies below the ground.
constexpr float kNearerBySize = 0.6f, kNearerByRadius = 1.5f;

}  // namespace

void ParticleEmitter::OnEnable() {
    FlatRenderer::OnEnable();
    timeKind_ = TimeOf(GetNode());
    Clear();
    Play();
}

// Starts the time, the debt and the burst afresh but leaves living particles alone; OnEnable
// clears those itself.
void ParticleEmitter::Play() {
    isPlaying_ = true;
    hasBegun_ = false;
    time_ = owed_ = 0;
}

void ParticleEmitter::Stop() {
    isPlaying_ = false;
}

void ParticleEmitter::Clear() {
    particles_.clear();
}

/// Fresh explosions of one kind don't look alike.
uint32_t ParticleEmitter::NextSeed() {
    // Shared by all emitters: the first gets 7919, the second 15838.
    static uint32_t last = 0;
    return last += 7919;
}

float ParticleEmitter::Between(Vec2 range) {
    return std::uniform_real_distribution<float>(0, 1)(random_) * (range.y - range.x) + range.x;
}

/// In a ball of radius 1.
Vec3 ParticleEmitter::Somewhere() {
    Vec3 point;
    // Points of the cube outside the ball are thrown away, which keeps the rest even throughout
    // the ball. About half of them pass, so it takes two tries on average.
    do {
        point = {Between({-1, 1}), Between({-1, 1}), Between({-1, 1})};
    } while (glm::dot(point, point) > 1);
    return point;
}

void ParticleEmitter::OnUpdate() {
    float seconds = Clock::Get().DeltaIn(timeKind_);
    // Moved before new ones are added, so that a new particle is first drawn where it began.
    Move(seconds);
    if (!isPlaying_) return;
    Emit(seconds);
    time_ += seconds;
    if (duration > 0 && time_ >= duration) Stop();
}

void ParticleEmitter::Emit(float seconds) {
    Vec3 here = GetNode().Position();
    if (!hasBegun_) {  // only now, when whoever made it has put it somewhere
        hasBegun_ = true;
        lastPosition_ = here;
        for (int i = 0; i < burst; ++i) Add(here);
    }
    // With 10 a second, 0.25 seconds and a node at rest this is 2.5: two particles now, and 0.5
    // stays in owed_.
    float wanted = rateOverTime * seconds + rateOverDistance * glm::distance(here, lastPosition_);
    // An infinite or undefined rate is skipped, since it would spoil owed_ for good and can't be
    // turned into an int. Negative rates count as 0.
    if (std::isfinite(wanted)) owed_ = std::min(owed_ + std::max(wanted, 0.0f), static_cast<float>(kMost));
    int count = static_cast<int>(owed_);
    owed_ -= static_cast<float>(count);
    for (int i = 0; i < count; ++i) {
        // Spread along the way since the last update, so that a fast node leaves no clumps: two
        // particles lie at half the way and at its end.
        Add(glm::mix(lastPosition_, here, static_cast<float>(i + 1) / static_cast<float>(count)));
    }
    lastPosition_ = here;
}

void ParticleEmitter::Add(Vec3 at) {
    if (particles_.size() >= kMost) return;
    // The more of a random direction is mixed in, the wider they spread.
    Vec3 along = SafeNormalize(Vec3(0, 1, 0) * std::cos(std::min(spread, 90.0f) * kDegrees) +
                               SafeNormalize(Somewhere()) * std::sin(std::min(spread, 90.0f) * kDegrees));
    // From 90 degrees on the share of y is gone already; beyond that the direction is simply
    // random.
    if (spread > 90) along = SafeNormalize(Somewhere());
    Particle particle{};
    particle.position = Somewhere() * radius;
    particle.velocity = along * Between(speed);
    if (isInWorld) {
        particle.position += at;
        // Only here, as a particle that moves with its node is turned by ToWorld when it is drawn.
        // The offset needs no turn, because a ball looks the same from all sides.
        particle.velocity = GetNode().Rotation() * particle.velocity;
    }
    // Never 0, because Draw divides the age by it.
    particle.life = std::max(Between(life), 0.01f);
    particle.size = Between(size);
    particle.angle = spin != 0 ? Between({0, 360}) : 0;
    particle.spin = Between({-spin, spin});
    particle.color = otherColor.a > 0 ? Mix(color, otherColor, Between({0, 1})) : color;
    particles_.push_back(particle);
}

void ParticleEmitter::Move(float seconds) {
    // An exponential slows alike however the time is cut into frames: a drag of 1 leaves about 37%
    // after a second, in one step or in sixty.
    float kept = std::exp(-drag * seconds);
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity = particle.velocity * kept + Vec3(0, rise * seconds, 0);
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
}

void ParticleEmitter::Draw(FlatBatch& batch, const View& view) {
    if (particles_.empty()) return;
    picture ? batch.Use(picture, glows) : batch.Use(isSoft ? FlatBatch::Dot::Soft : FlatBatch::Dot::Crisp, glows);
    for (const Particle& particle : particles_) {
        // From 0 to below 1, as Move has erased those whose life is over; it blends both size and
        // colour.
        float age = particle.age / particle.life;
        Vec3 position = isInWorld ? particle.position : GetNode().ToWorld(particle.position);
        Vec2 extent(particle.size * glm::mix(1.0f, endSize, age));
        // A size of 0.2 and a radius of 0.1 bring it 0.2 * 0.6 + 0.1 * 1.5 = 0.27 nearer.
        position -= view.forward * (extent.y * kNearerBySize + radius * kNearerByRadius);
        batch.AddFacing(view, position, extent, PackColor(Mix(particle.color, endColor, age)), {0, 0, 1, 1},
                        particle.angle);
    }
}

Bounds ParticleEmitter::WorldBounds() const {
    Vec3 here = GetNode().Position();
    Bounds bounds{here, here};
    for (const Particle& particle : particles_)
        bounds.Include(isInWorld ? particle.position : here + particle.position);
    // The greatest size at birth, or at the end of life if particles grow: sizes up to 0.2 with an
    // endSize of 3 give a margin of 0.6.
    float largest = size.y * std::max(endSize, 1.0f);
    return {bounds.min - largest, bounds.max + largest};
}

void ParticleEmitter::DescribeFields(Fields& fields) {
    FlatRenderer::DescribeFields(fields);
    fields.Add("rateOverTime", &ParticleEmitter::rateOverTime);
    fields.Add("rateOverDistance", &ParticleEmitter::rateOverDistance);
    fields.Add("burst", &ParticleEmitter::burst);
    fields.Add("duration", &ParticleEmitter::duration);
    fields.Add("life", &ParticleEmitter::life);
    fields.Add("speed", &ParticleEmitter::speed);
    fields.Add("size", &ParticleEmitter::size);
    fields.Add("endSize", &ParticleEmitter::endSize);
    fields.Add("spread", &ParticleEmitter::spread);
    fields.Add("radius", &ParticleEmitter::radius);
    fields.Add("rise", &ParticleEmitter::rise);
    fields.Add("drag", &ParticleEmitter::drag);
    fields.Add("spin", &ParticleEmitter::spin);
    fields.Add("color", &ParticleEmitter::color);
    fields.Add("otherColor", &ParticleEmitter::otherColor);
    fields.Add("endColor", &ParticleEmitter::endColor);
    fields.Add("isSoft", &ParticleEmitter::isSoft);
    fields.Add("glows", &ParticleEmitter::glows);
    fields.Add("isInWorld", &ParticleEmitter::isInWorld);
    fields.Add("picture", &ParticleEmitter::picture);
}
REGISTER_COMPONENT(ParticleEmitter);

}  // namespace engine
