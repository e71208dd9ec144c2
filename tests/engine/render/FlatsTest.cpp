/*
 * Checks sprites, marks on the ground, particles, lines and trails. Where the look matters, a test
 * puts nodes on a Stage, takes a picture and reads single colours by their place in the world.
 * Where time matters, it moves the Stage's world on by frames of a chosen length and asks the
 * component for its count, state or bounds. The batch test needs no Stage and feeds a FlatBatch by
 * hand.
 */
#include <gtest/gtest.h>

#include "engine/render/GroundShape.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Stage.h"
#include "engine/render/TrailRenderer.h"

namespace engine {
namespace {

SpriteRenderer& ShowSprite(const Color& color, Vec3 position, int order, Node* parent = nullptr) {
    Node& node = Node::Make("Sprite", parent);
    node.SetPosition(position);
    SpriteRenderer& sprite = node.Add<SpriteRenderer>();
    sprite.color = color;
    sprite.SetSortingOrder(order);
    return sprite;
}

TEST(Flats, AreDrawnByOrderThenFromFarToNear) {
    Stage stage;
    // The camera looks towards greater z, so the sprite at 1 is nearer than the one at 3. It is
    // made first, so drawing in the order of making would leave green on top.
    ShowSprite({1, 0, 0, 1}, {0, 0, 1}, 0);
    ShowSprite({0, 1, 0, 1}, {0, 0, 3}, 0);
    Image image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {0, 0, 0}), 0xff0000u) << "the nearer one covers the farther";
    ShowSprite({0, 0, 1, 1}, {0, 0, 5}, 1);
    image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {0, 0, 0}), 0x0000ffu) << "unless the farther has the higher order";

    Node& group = Node::Make("Group");
    // The sprite's own -5 and its distance would both put it below the blue one; the group's 2
    // against blue's 1 brings it to the top.
    group.Add<SortingGroup>().order = 2;
    ShowSprite({1, 1, 1, 1}, {0, 0, 9}, -5, &group);
    image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {0, 0, 0}), 0xffffffu) << "and groups decide before both";
}

TEST(Flats, MarksLieStablyOnTheGround) {
    Stage stage;
    stage.camera.GetNode().SetPosition({0, 30, -25});
    stage.camera.GetNode().SetLocalEuler({50, 0, 0});
    MeshRenderer& ground = Stage::Show(Stage::Square({0, 1, 0, 1}), {0, 0, 0});
    // The turned square lies flat in the plane of the mark. Their corners differ, so their depths
    // at a pixel need not round alike, and a plain depth test could let either of them win.
    ground.GetNode().SetLocalEuler({90, 0, 0});
    ground.GetNode().SetLocalScale({60, 61, 1});
    GroundShape& mark = Node::Make("Mark").Add<GroundShape>();
    mark.shape = GroundShape::Shape::Rectangle;
    mark.size = {59, 60};
    mark.color = {1, 0, 0, 1};
    Image image = stage.TakePicture();
    int covered = 0;
    // The ground has no red, so a single pixel in which it shows through brings the count below
    // 3200.
    for (int i = 0; i < 80 * 40; ++i) covered += image.At(i % 80, i / 80)[0] == 255;
    EXPECT_EQ(covered, 80 * 40);
}

TEST(Flats, SmokeFireTrailsAndMarksAreDrawnInOneGo) {
    FlatBatch batch;
    const std::array<Vec3, 4> corners{};
    for (int i = 0; i < 3; ++i) {
        // The six calls of Use alternate between nullptr and the soft dot, and the flag changes on
        // the way; none of this may begin a new run.
        batch.Use(nullptr, i == 1);
        batch.AddQuad(corners, ~0u);
        batch.Use(FlatBatch::Dot::Soft, i == 2);
        batch.AddQuad(corners, ~0u);
    }
    EXPECT_EQ(batch.Runs().size(), 1u);
}

TEST(Particles, ComeByTimeAndByDistanceAndEnd) {
    Stage stage;
    ParticleEmitter& emitter = Node::Make("Smoke").Add<ParticleEmitter>();
    emitter.rateOverTime = 20;
    emitter.life = {1, 1};
    // Five frames of 0.1 s at 20 a second make 10 particles. The sixth frame begins at 0.5 s,
    // before the end at 0.55 s, so the move by 2 still adds 2 * 3 = 6.
    emitter.duration = 0.55f;
    for (int i = 0; i < 5; ++i) stage.world.Frame(0.1f);
    EXPECT_EQ(emitter.Count(), 10u);
    emitter.rateOverTime = 0;
    emitter.rateOverDistance = 3;
    emitter.GetNode().SetPosition({2, 0, 0});
    stage.world.Frame(0.1f);
    EXPECT_EQ(emitter.Count(), 16u);
    EXPECT_FALSE(emitter.IsPlaying()) << "its time is over";
    EXPECT_FALSE(emitter.IsFinished());
    // These 1.2 s outlast the life of one second, so the last particles are gone too, which is
    // what finished means beyond no longer playing.
    for (int i = 0; i < 12; ++i) stage.world.Frame(0.1f);
    EXPECT_TRUE(emitter.IsFinished());
}

TEST(ParticleEmitter, BurstsWhereItWasPut) {
    Stage stage;
    ParticleEmitter& emitter = Node::Make("Bang").Add<ParticleEmitter>();
    emitter.burst = 5;
    emitter.rateOverTime = 0;
    // If the way from the origin to x = 20 counted as a move, it would add 200 particles to the
    // burst.
    emitter.rateOverDistance = 10;
    emitter.GetNode().SetPosition({20, 0, 0});
    stage.world.Frame(0.01f);
    EXPECT_EQ(emitter.Count(), 5u);
    EXPECT_GT(emitter.WorldBounds().min.x, 15);
}

TEST(Line, GoesThroughItsPointsInTheWorldOrWithItsNode) {
    Stage stage;
    LineRenderer& line = Node::Make("Line").Add<LineRenderer>();
    line.GetNode().SetPosition({0, 1, 0});
    line.points = {{-2, 0, 0}, {2, 0, 0}, {2, -1, 0}};
    line.width = 0.4f;
    line.color = {1, 0, 0, 1};
    line.endColor = {0, 0, 1, 1};
    Image image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {0, 1, 0}), 0u);
    EXPECT_GT(stage.ColorAt(image, {-1.9f, 0, 0}), 0xd00000u);
    EXPECT_LT(stage.ColorAt(image, {2, -0.9f, 0}), 0x300000u) << "its colour changes on the way";
    // This is midway between the last point and the first, which nothing joins while the line is
    // open.
    EXPECT_EQ(stage.ColorAt(image, {0, -0.5f, 0}), 0u);

    line.isInWorld = false;
    line.isClosed = true;
    image = stage.TakePicture();
    // Closing adds a stretch of about 4.12 to the length of 5. At 1.5 of 9.12 an even blend still
    // has 84% red, or 213, which is above 0xd0 (208); at 1.5 of 5 it would have 70%.
    EXPECT_GT(stage.ColorAt(image, {-0.5f, 1, 0}), 0xd00000u);
    EXPECT_NE(stage.ColorAt(image, {0, 0.5f, 0}), 0u) << "from the last point to the first";
}

TEST(Line, DashesGoRoundItsCornersAndOn) {
    Stage stage;
    LineRenderer& line = Node::Make("Line").Add<LineRenderer>();
    line.points = {{-2, 0, 0}, {1.5f, 0, 0}, {1.5f, -2, 0}};
    line.width = 0.4f;
    line.dash = 1;
    const auto isThere = [&](const Image& image, Vec3 place) { return stage.ColorAt(image, place) != 0; };
    Image image = stage.TakePicture();
    // Dashes cover the lengths 0-1, 2-3 and 4-5, and the corner is at 3.5. So x = -1.5 is at 0.5
    // and drawn, x = -0.5 is at 1.5 and a gap, and 0.9 below the corner is at 4.4 and drawn.
    EXPECT_TRUE(isThere(image, {-1.5f, 0, 0}) && isThere(image, {0.5f, 0, 0}));
    EXPECT_FALSE(isThere(image, {-0.5f, 0, 0}) || isThere(image, {1.5f, -0.25f, 0})) << "the gaps";
    EXPECT_TRUE(isThere(image, {1.5f, -0.9f, 0}));

    line.flow = 1;
    stage.world.Frame(1);
    image = stage.TakePicture();
    // After one second at a flow of 1 the pattern has moved by one dash, so gaps and dashes have
    // changed places.
    EXPECT_TRUE(isThere(image, {-0.5f, 0, 0}) && isThere(image, {1.5f, -0.2f, 0}));
    EXPECT_FALSE(isThere(image, {-1.5f, 0, 0}));
}

TEST(Trail, ForgetsItsWayWhenCleared) {
    Stage stage;
    TrailRenderer& trail = Node::Make("Arrow").Add<TrailRenderer>();
    for (float x : {0.0f, 1.0f, 2.0f}) {
        trail.GetNode().SetPosition({x, 0, 0});
        stage.world.Frame(0.05f);
    }
    EXPECT_LT(trail.WorldBounds().min.x, 0.1f);
    trail.GetNode().SetPosition({9, 0, 0});
    // No frame runs between the move and the check, so Clear itself has to drop the old points and
    // begin at the new place.
    trail.Clear();
    EXPECT_GT(trail.WorldBounds().min.x, 8);
}

}  // namespace
}  // namespace engine
