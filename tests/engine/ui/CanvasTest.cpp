/*
 * Counts how often a graphic is painted, to show that a canvas keeps its drawing until something
 * changes, and checks where a canvas that follows a node of the scene appears on the screen. The
 * first test needs just a UI world, the second a headless engine with a camera.
 */
#include "engine/ui/Canvas.h"

#include "engine/TempFolder.h"
#include "engine/app/Engine.h"
#include "engine/render/Camera.h"
#include "engine/ui/Picture.h"
#include "engine/ui/UiWorld.h"
#include "engine/ui/WorldCanvas.h"

namespace engine {
namespace {

class CountedGraphic : public Graphic {
  public:
    void Draw(UiPainter&, Vec2) override { ++drawn; }
    int drawn = 0;
};
// The layout text below names this component, so it has to be registered to be found.
REGISTER_COMPONENT(CountedGraphic);

TEST(UiCanvas, DrawsOnlyWhatCanBeSeenAndOnlyWhenSomethingChanged) {
    // The column puts B below A and so outside the clip; C is free of the column, but fully
    // transparent.
    UiWorld ui;
    Node& root = ui.Show(R"(List size=(100, 100)
    + UiClip
    + ColumnLayout
    A size=(100, 100)
        + CountedGraphic
    B size=(100, 100)
        + CountedGraphic
    C size=(100, 100) free=true alpha=0
        + CountedGraphic
)");
    Canvas& canvas = *root.Parent()->Get<Canvas>();
    auto& a = *root.Find("A")->Get<CountedGraphic>();
    const auto draw = [&] {
        ui.Frame();
        canvas.Drawing(ui.ui.Glyphs());
        return a.drawn;
    };
    EXPECT_EQ(draw(), 1);
    EXPECT_EQ(draw(), 1);
    a.SetColor({1, 0, 0, 1});
    EXPECT_EQ(draw(), 2);
    root.Find("A")->SetLocalScale(Vec3(2));
    EXPECT_EQ(draw(), 3);
    root.Find("A")->SetLocalScale(Vec3(1));
    EXPECT_EQ(draw(), 4);
    EXPECT_EQ(root.Find("B")->Get<CountedGraphic>()->drawn, 0);
    EXPECT_EQ(root.Find("C")->Get<CountedGraphic>()->drawn, 0);
}

TEST(UiCanvas, HangsOverItsPlaceInTheScene) {
    // Made before the engine, so that it is destroyed after it.
    TempFolder folder;
    EngineSettings settings;
    settings.isHeadless = true;
    settings.windowSize = {1000, 1000};
    settings.dataFolder = folder.path;
    Engine engine(settings);
    Node& camera = Node::Make("Main Camera");
    // 10 units fill the 1000 pixels of height, 100 pixels each, so the unit at (2, 1) is seen at
    // 500 + 200 and 500 + 100.
    camera.Add<Camera>().SetSize(5);
    camera.SetPosition({0, 0, -10});
    Node& unit = Node::Make("Unit");
    Node& bar = *Instantiate("ui/LifeBar", &unit);
    unit.SetPosition({2, 1, 0});

    auto& canvas = *bar.Get<WorldCanvas>();
    ASSERT_TRUE(canvas.Follow());
    Rect seen = bar.Find("Bar")->Get<UiRect>()->ScreenRect();
    EXPECT_NEAR(seen.x + seen.width / 2, 700, 1);
    EXPECT_NEAR(seen.y + seen.height / 2, 600, 1);
    EXPECT_NEAR(seen.width, 96, 1) << "a tile is 100 pixels here, and 100 units";
    EXPECT_FALSE(Ui::Get().Find({700, 600}));
    // This is behind the camera, which stands at z = -10 and looks towards larger z.
    unit.SetPosition({2, 1, -20});
    EXPECT_FALSE(canvas.Follow());
}

}  // namespace
}  // namespace engine
