#pragma once
#include <random>

#include "engine/frame/Clock.h"
#include "engine/render/FlatRenderer.h"

namespace engine {

/// Smoke, sparks, dust, snow: many small pictures that come out of a node, along its y, and live for a moment of its
/// time (see GoesOnInPause). All that is said here may be changed at any time and goes for those that come next.
class ParticleEmitter : public FlatRenderer {
  public:
    float rateOverTime = 10;     ///< a second
    float rateOverDistance = 0;  ///< a tile that the node moves
    int burst = 0;               ///< at once when it begins
    float duration = 0;          ///< seconds until it stops by itself; 0 for never

    // A pair is from the least to the most.
    Vec2 life{0.8f, 1.2f};  ///< seconds
    Vec2 speed{0.5f, 1};    ///< tiles a second
    Vec2 size{0.1f, 0.2f};  ///< tiles
    float endSize = 0;      ///< times its size when its life ends
    float spread = 25;      ///< degrees away from y; 180 is everywhere
    float radius = 0.1f;    ///< of the ball in which they begin
    float rise = 0;         ///< tiles a second more each second; negative falls
    float drag = 0;         ///< how much of the speed goes each second
    float spin = 0;         ///< degrees a second, either way
    Color color;
    Color otherColor{0, 0, 0, 0};  ///< each begins somewhere between the two; transparent for `color` alone
    Color endColor{1, 1, 1, 0};
    bool isSoft = false;                     ///< dots that fade out towards their edges: smoke and light
    bool glows = false;                      ///< adds its light to what is behind it
    bool isInWorld = true;                   ///< else they move with the node
    std::shared_ptr<const Texture> picture;  ///< null for round dots

    void Play();   ///< from the beginning; happens by itself when it is enabled
    void Stop();   ///< no new ones; those that live go on
    void Clear();  ///< all gone at once
    bool IsPlaying() const { return isPlaying_; }
    /// Nothing to be seen and nothing to come.
    bool IsFinished() const { return !isPlaying_ && particles_.empty(); }
    size_t Count() const { return particles_.size(); }

    void OnEnable() override;
    void OnUpdate() override;
    void Draw(FlatBatch& batch, const View& view) override;
    Bounds WorldBounds() const override;
    static void DescribeFields(Fields& fields);

  private:
    struct Particle {
        Vec3 position, velocity;
        float age, life, size, angle, spin;
        Color color;
    };

    static uint32_t NextSeed();
    void Emit(float seconds);
    void Add(Vec3 at);
    void Move(float seconds);
    float Between(Vec2 range);
    Vec3 Somewhere();

    std::vector<Particle> particles_;
    std::minstd_rand random_{NextSeed()};  // its own: what is only seen must not change what happens
    Vec3 lastPosition_{0};
    float owed_ = 0;  // a part of the next particle
    float time_ = 0;
    TimeKind timeKind_ = TimeKind::Game;
    bool isPlaying_ = false;
    bool hasBegun_ = false;
};

}  // namespace engine
