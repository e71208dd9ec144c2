/*
 * Checks what the renderer draws and what it costs. The first test counts the batches that the
 * camera would get, without drawing. Most others put squares on a Stage, take a picture and
 * compare single pixels, often a second time after a feature is switched off, to show that this
 * feature made the difference. The quality test needs no Stage and feeds a QualityChoice with
 * made-up picture times.
 */
#include "engine/render/Renderer.h"

#include <gtest/gtest.h>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/Stage.h"

namespace engine {
namespace {

const Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kWhite{1, 1, 1, 1};

/// What the camera sees: how many draw calls, and how many copies in all.
std::pair<size_t, size_t> CountVisible(Stage& stage, uint32_t layers = Layers::kAll) {
    std::vector<MeshBatches::Visible> batches;
    std::vector<ModelInstance> instances;
    // No picture is drawn here, so the batches have to be brought up to date by hand before they
    // are collected; otherwise changes made since the last count could be missing.
    stage.renderer.Meshes().Update();
    stage.renderer.Meshes().Collect(stage.camera.GetView(), {.layers = layers}, batches, instances);
    size_t copies = 0;
    for (const MeshBatches::Visible& batch : batches) copies += batch.count;
    return {batches.size(), copies};
}

TEST(Renderer, ThingsOfOneKindCostOneDrawCall) {
    Stage stage;
    using Count = std::pair<size_t, size_t>;
    auto red = Stage::Square(kRed), green = Stage::Square(kGreen);
    std::vector<MeshRenderer*> shown;
    // Odd numbers are red and even ones green. They stand behind one another and share the
    // material from Stage::Show, so the two meshes are what makes two draw calls.
    for (int i = 0; i < 100; ++i) shown.push_back(&Stage::Show(i % 2 ? red : green, {0, 0, static_cast<float>(i)}));
    EXPECT_EQ(CountVisible(stage), Count(2, 100));

    shown[1]->GetNode().SetPosition({50, 0, 0});  // out of sight
    shown[3]->GetNode().SetActive(false);
    // The pointer shown[5] must not be used from here on.
    shown[5]->GetNode().DestroyNow();
    shown[7]->GetNode().SetLayer(3);
    // Three of the 100 are gone from sight, and the mask leaves out layer 3 with a fourth: 96.
    // With all layers the fourth is back: 97.
    EXPECT_EQ(CountVisible(stage, ~(1u << 3)), Count(2, 96));
    EXPECT_EQ(CountVisible(stage), Count(2, 97));

    // OwnMaterial has to give this one thing a material apart from the shared one; otherwise all
    // the others would turn green with it.
    shown[9]->OwnMaterial().SetColor(kGreen);
    EXPECT_EQ(CountVisible(stage), Count(3, 97)) << "a look of its own costs a call of its own";
    EXPECT_EQ(shown[11]->GetMaterial()->GetColor(), Color()) << "and changes nobody else's";
}

TEST(Renderer, NearerThingsHideFartherOnes) {
    Stage stage;
    Stage::Show(Stage::Square(kRed), {0, 0, 5});
    Stage::Show(Stage::Square(kGreen), {0.5f, 0, 0});
    Stage::Show(Stage::Square(kWhite, 1), {-2, 0, 0}).SetTeamColor(kRed);
    Image image = stage.TakePicture();
    // Red covers x from -0.5 to 0.5 and green from 0 to 1, so only red is at -0.25, while at 0.25
    // both are and the nearer green wins.
    EXPECT_EQ(stage.ColorAt(image, {-0.25f, 0, 0}), 0xff0000u);
    EXPECT_EQ(stage.ColorAt(image, {0.25f, 0, 0}), 0x00ff00u);
    EXPECT_EQ(stage.ColorAt(image, {-2, 0, 0}), 0xff0000u);
    EXPECT_EQ(stage.ColorAt(image, {0, 1, 0}), 0u);
}

TEST(Renderer, APictureBecomesSmallerWithAllThatItShows) {
    Stage stage;
    // Each strip is 0.1 tiles or one pixel wide, and they stand two pixels apart, so red and black
    // columns alternate over the whole picture.
    for (float x = -3.95f; x < 4; x += 0.2f)
        Stage::Show(Stage::Square(kRed), {x, 0, 0}).GetNode().SetLocalScale({0.1f, 9, 1});
    ASSERT_TRUE(stage.window.StartGraphics());
    RenderTarget picture(stage.window.Size()), small({10, 5});
    stage.renderer.DrawScreen(&picture);
    picture.ScaleTo(small);
    const Image image = small.Read();
    // Each small pixel stands for 8 x 8 large ones with four red columns and four black ones: 255
    // / 2 is about 128.
    for (int x = 0; x < 10; ++x) EXPECT_NEAR(image.At(x, 2)[0], 128, 3) << "half of the lines at " << x;
}

TEST(Renderer, GhostsHideTheirOwnInside) {
    Stage stage;
    MeshData data = Stage::Square(kGreen)->Data();
    // The red square lies one tile behind the green one in the same mesh, so it is the inside that
    // a ghost must not show.
    data.Append(Stage::Square(kRed)->Data(), glm::translate(Mat4(1), Vec3(0, 0, 1)));
    for (bool isGhost : {false, true}) {
        MeshRenderer& shown = Stage::Show(std::make_shared<Mesh>(data), {isGhost ? 1 : -1, 0, 0});
        shown.OwnMaterial().blend = DrawState::Blend::Alpha;
        shown.OwnMaterial().isGhost = isGhost;
        shown.OwnMaterial().SetColor({1, 1, 1, 0.5f});
    }
    Image image = stage.TakePicture();
    // The shift leaves just the red byte: through the plain half-transparent thing the red square
    // shines, through the ghost it doesn't.
    EXPECT_GT(stage.ColorAt(image, {-1, 0, 0}) >> 16, 0x30u);
    EXPECT_EQ(stage.ColorAt(image, {1, 0, 0}) >> 16, 0u);
}

/// Two parts: the first stands still, the second moves up by two tiles between frame 0 and 1.
TEST(Renderer, PosesMoveTheParts) {
    Stage stage;
    MeshData data = Stage::Square(kRed)->Data();
    for (Vertex& vertex : data.vertices) vertex.part = 1;
    PartFrames frames{.partCount = 2, .places = std::vector<Mat4>(4, Mat4(1))};
    // Places are stored frame by frame: frame 1 * 2 parts + part 1 = 3. The second index is the
    // matrix's last column, which holds the shift.
    frames.places[3][3] = {0, 2, 0, 1};
    auto mesh = std::make_shared<Mesh>(data, std::make_shared<PartFrames>(frames));
    EXPECT_EQ(mesh->LocalBounds().max.y, 2.5f) << "out of sight is what no frame brings into view";

    MeshRenderer& shown = Stage::Show(mesh, {0, -1.5f, 0});
    // Halfway between the frames the part is up by one tile, from -1.5 to -0.5, and covers -1 to
    // 0. Its place of rest at -1.5 is therefore empty.
    shown.SetPose({.frame = 0, .nextFrame = 1, .blend = 0.5f});
    Image image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {0, -0.5f, 0}), 0xff0000u);
    EXPECT_EQ(stage.ColorAt(image, {0, -1.5f, 0}), 0u);
}

TEST(Renderer, SmallFiguresAreShownByTheirCoarseForm) {
    Stage stage;
    const auto frames = std::make_shared<PartFrames>(PartFrames{1, {Mat4(1)}});
    auto mesh = std::make_shared<Mesh>(Stage::Square(kRed)->Data(), frames, Stage::Square(kGreen)->Data());
    // The square is 10 tiles high and the view 4, so it is larger than the picture, and its full
    // form is drawn.
    Stage::Show(mesh, {0, 0, 0}).GetNode().SetLocalScale(Vec3(10));
    EXPECT_EQ(stage.ColorAt(stage.TakePicture(), {0, 0, 0}), 0xff0000u);
    // Now the view is 16 tiles high and the square fills 10 / 16 of it, 25 of 40 pixels, which is
    // small enough for the coarse form.
    stage.camera.SetSize(8);
    EXPECT_EQ(stage.ColorAt(stage.TakePicture(), {0, 0, 0}), 0x00ff00u);
}

TEST(Renderer, QualityFollowsTheTimeOfAPicture) {
    QualityChoice quality;
    const auto draw = [&](float seconds, float each) {
        // The choice keeps its state from one call to the next, so the order of the checks below
        // matters: each goes on from where the last one ended.
        for (float time = 0; time < seconds; time += each) quality.OnPicture(each);
        return quality.Now().shadowPixels;
    };
    const int best = quality.Now().shadowPixels;
    EXPECT_EQ(draw(20, 1.0f / 60), best);
    // One picture of three seconds, as after a long load, must not count as slowness by itself,
    // nor together with the half second that follows.
    quality.OnPicture(3);
    EXPECT_EQ(draw(0.5f, 0.04f), best) << "a moment, not a slow machine";
    EXPECT_LT(draw(2, 0.04f), best);
    EXPECT_LT(draw(20, 1.0f / 60), best);
    EXPECT_EQ(draw(60, 1.0f / 60), best) << "something else kept it busy";
    draw(2, 0.04f);
    EXPECT_LT(draw(50, 1.0f / 60), best) << "the second time it waits longer";
}

TEST(Renderer, ALineGoesAroundWhatIsSeenOfChosenThings) {
    Stage stage;
    Stage::Show(Stage::Square(kRed), {0, 0, 0});
    Stage::Show(Stage::Square(kGreen), {0.5f, 0, 5}).SetOutlined(true);
    stage.renderer.outlineColor = kWhite;
    Image image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {0.8f, 0, 0}), 0x00ff00u);
    EXPECT_EQ(stage.ColorAt(image, {0.1f, 0, 0}), 0xff0000u) << "where something hides it";
    // The green square ends at x = 1, or pixel 50. This place falls into pixel 50, the first one
    // outside, where the line has to be.
    EXPECT_GT(stage.ColorAt(image, {1.08f, 0, 0}), 0x808080u);

    stage.renderer.SetFeature("OutlineSelectTarget", false);
    image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {1.08f, 0, 0}), 0u);
}

TEST(Renderer, HiddenFiguresShowTheirFactionsColor) {
    Stage stage;
    Stage::Show(Stage::Square(kRed), {0, 0, 0});
    // Both figures are behind the red square: one covers x from 0 to 1 at z = 5, the other -0.2 to
    // 0.8 at z = 3. At 0.8 nothing is in front of the farther one, at 0.3 red hides both.
    for (float x : {0.5f, 0.3f}) {  // the second hides behind the first, which hides nobody
        MeshRenderer& figure = Stage::Show(Stage::Square(kWhite, 1), {x, 0, x * 10});
        figure.SetTeamColor(kGreen);
        figure.SetRenderingLayers(1 | MeshRenderer::kShowsThrough);
    }
    Image image = stage.TakePicture();
    EXPECT_EQ(stage.ColorAt(image, {0.8f, 0, 0}), 0x00ff00u) << "as it is where nothing hides it";
    const uint32_t hidden = stage.ColorAt(image, {0.3f, 0, 0});
    // The shifts take the green and the red byte: the team colour and the hiding square have to be
    // mixed, not one in place of the other.
    EXPECT_GT(hidden >> 8 & 0xff, 0x60u);
    EXPECT_GT(hidden >> 16, 0x40u) << "and what hides it can still be seen";

    stage.renderer.SetFeature("FGOutline", false);
    EXPECT_EQ(stage.ColorAt(stage.TakePicture(), {0.3f, 0, 0}), 0xff0000u);
}

/// The fog's texture covers 8 x 8 tiles around the middle; its left half is unknown, its right half is seen.
TEST(Renderer, FogHidesWhatNobodySees) {
    Stage stage;
    stage.camera.GetNode().SetLocalEuler({45, 0, 0});
    // Ten tiles back along its own line of sight, the tilted camera still has the origin in the
    // middle of the picture.
    stage.camera.GetNode().SetPosition(stage.camera.GetNode().Forward() * -10.0f);
    Stage::Show(Stage::Square(kRed), {-2, 0, 0});
    Stage::Show(Stage::Square(kRed), {2, 0, 0});
    Image fog({8, 8}, Color{0, 0, 0, 1});
    for (int i = 0; i < 64; ++i) fog.At(i % 8, i / 8)[0] = fog.At(i % 8, i / 8)[1] = i % 8 >= 4 ? 255 : 0;
    stage.renderer.SetGlobal("_FOW_RT", std::make_shared<const Texture>(fog));
    // A noise of a single pixel is the same everywhere, so the cloud's look doesn't depend on the
    // place that is read.
    stage.renderer.SetGlobal("fogNoise", std::make_shared<const Texture>(Image({1, 1}, Color{0.5f, 0.5f, 0.5f, 1})));
    stage.renderer.SetGlobal("_FOW_RT_SIZE", 8.0f);
    // The offset moves -4..4 to 0..8: x = -2 becomes 2 / 8 and falls into the unknown half, x = 2
    // becomes 6 / 8 and falls into the seen one.
    stage.renderer.SetGlobal("_FOW_RT_OFFSET", Vec4(4, 0, 4, 0));
    Image image = stage.TakePicture();
    // The red square has no blue, so blue here can come from the cloud alone.
    EXPECT_GT(stage.ColorAt(image, {-2, 0, 0}) & 0xff, 0x80u) << "a cloud, through which nothing shines";
    EXPECT_EQ(stage.ColorAt(image, {2, 0, 0}), 0xff0000u);

    stage.renderer.SetFeature("Fow Blit", false);
    EXPECT_EQ(stage.ColorAt(stage.TakePicture(), {-2, 0, 0}), 0xff0000u);
}

}  // namespace
}  // namespace engine
