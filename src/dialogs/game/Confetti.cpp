/*
 * Draws confetti without any simulation: OnEnable rolls the starting values of the strips once,
 * and Draw works out from a strip's age alone where it is and how it is turned. OnUpdate asks for
 * a new drawing every frame. Enabling the component again restarts it, and the fixed seed gives
 * the same strips each time.
 */
#include <random>

#include "core/Common.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiPainter.h"

namespace fg {

/// Strips of coloured paper, shot up from both lower corners, that flutter down over everything.
class Confetti final : public Graphic {
  public:
    void OnEnable() override {
        Graphic::OnEnable();
        begun_ = Clock::Get().RealNow();
        std::minstd_rand random(kSeed);  // its own: what is only seen must not change what happens
        const auto between = [&](float low, float high) {
            return std::uniform_real_distribution<float>(low, high)(random);
        };
        strips_.clear();
        for (int i = 0; i < kCount; ++i) {
            const bool isLeft = i % 2 == 0;
            const Vec2 speed(between(0.05f, 1.15f), between(0.9f, 2.1f));
            // Strips are dealt in turn to three shots that begin at 0, 0.9 and 1.8 seconds, each
            // spread over a quarter of a second. Strip 4 is in the second shot and starts between
            // 0.9 and 1.15 seconds.
            strips_.push_back({.begin = (i % kShots) * kBetweenShots + between(0, 0.25f),
                               .from = {isLeft ? -0.02f : 1.02f, between(-0.05f, 0.1f)},
                               .speed = isLeft ? speed : Vec2(-speed.x, speed.y),
                               .size = {between(13, 20), between(20, 34)},
                               .angle = between(0, 6.28f),
                               .spin = between(4, 9),
                               .color = kColors[random() % std::size(kColors)]});
        }
    }
    void OnUpdate() override { GetRect().MarkDrawing(); }

    void Draw(UiPainter& painter, Vec2 size) override {
        const Affine whole = painter.affine;
        // Subtracted as doubles and narrowed afterwards, so that a large clock value doesn't cost
        // precision.
        const auto now = static_cast<float>(Clock::Get().RealNow() - begun_);
        for (const Strip& strip : strips_) {
            const float age = now - strip.begin;
            if (age < 0) continue;
            // The distance flown under drag, per unit of speed. It grows like the age at first and
            // levels off at 1 / 1.9, about 0.53, so the fastest strip, at 2.1, climbs about 1.1
            // screen heights.
            const float way = (1 - std::exp(-kDrag * age)) / kDrag, turn = strip.angle + strip.spin * age;
            Vec2 at = (strip.from + strip.speed * way) * size;
            // The fall sets in gently, as age and way are nearly equal at first, and approaches
            // 150 units a second. After one second way is about 0.45 and the strip has dropped
            // some 83 units.
            at += Vec2(kSwing * std::sin(turn / 3), -kFall * (age - way));
            const float lean = strip.angle + age, seen = std::cos(turn);
            painter.affine = whole * Affine{{std::cos(lean), std::sin(lean)}, {-std::sin(lean), std::cos(lean)}, at};
            const float light = seen > 0 ? 1 : kBackLight;
            const Color color{strip.color.r * light, strip.color.g * light, strip.color.b * light, 1};
            // The cosine flips the strip about its width: below zero its darker back shows. The
            // height never shrinks under 0.12 of the full one, so a strip 30 high is still 3.6
            // high when seen edge-on.
            const Vec2 half = strip.size * Vec2(0.5f, 0.5f * std::max(std::abs(seen), kThinnest));
            painter.DrawShape({.radius = 2, .top = color, .bottom = color}, {-half.x, -half.y, 2 * half.x, 2 * half.y},
                              {1, 1, 1, 1});
        }
    }

  private:
    struct Strip {
        float begin;  ///< seconds
        Vec2 from;    ///< in parts of the screen
        Vec2 speed;
        Vec2 size;
        float angle, spin;
        Color color;
    };

    static constexpr int kSeed = 7, kCount = 210, kShots = 3;
    static constexpr float kBetweenShots = 0.9f;
    static constexpr float kDrag = 1.9f, kFall = 150, kSwing = 26;  // units of the canvas
    static constexpr float kBackLight = 0.72f, kThinnest = 0.12f;
    static constexpr Color kColors[] = {{1, 0.79f, 0.24f, 1},     {0.25f, 0.56f, 1, 1}, {1, 0.36f, 0.3f, 1},
                                        {0.49f, 0.87f, 0.44f, 1}, {1, 1, 1, 1},         {0.77f, 0.55f, 1, 1}};

    std::vector<Strip> strips_;
    double begun_ = 0;
};
REGISTER_COMPONENT(Confetti);

}  // namespace fg
