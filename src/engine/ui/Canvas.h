#pragma once
#include "engine/ui/UiPainter.h"
#include "engine/ui/layout/UiRect.h"

namespace engine {

class Graphic;

/// The root of a piece of interface that covers the screen. Canvases of a higher order lie above the others, equal ones
/// as they came.
class Canvas : public UiComponent {
  public:
    enum class Match { Auto, Width, Height };

    static void DescribeFields(Fields& fields);

    int Order() const { return order_; }
    void SetOrder(int order);

    /// The canvas has this width, or this height, in its own units on any screen, and as much of the other as there is.
    /// Auto shows all of both: the height on wider screens, the width on narrower ones.
    void SetScaling(Vec2 referenceSize, Match match);
    /// Pixels a unit.
    float ScaleFactor() const;
    Rect PixelRect() const;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    // For rectangles
    void LayOut();
    void MarkDrawing() { isDrawingStale_ = true; }
    virtual Affine ToScreen() const;

    // For Ui
    void OnScreenChanged() { GetRect().MarkLayout(); }
    /// The topmost graphic that takes touches at this pixel. What is smaller than `fingertip`, in units, takes them
    /// from beside it, too.
    Graphic* Find(Vec2 pixel, float fingertip = 0);
    /// Made again when something has changed.
    UiDrawing& Drawing(GlyphAtlas& atlas);
    void DrawInto(UiPainter& painter);

  protected:
    virtual Vec2 RootSize() const;

  private:
    struct Place;

    static bool IsCell(const UiRect& rect);
    void DrawRect(UiRect& rect, const Place& outer, UiPainter& painter);
    Graphic* FindIn(UiRect& rect, const Place& outer, Vec2 pixel, float fingertip);

    int order_ = 0;
    Vec2 reference_{1920, 1080};
    Match match_ = Match::Auto;

    UiDrawing drawing_;
    bool isDrawingStale_ = true;
};
bool ReadValue(std::string_view text, Canvas::Match& out);  ///< auto, width, height

}  // namespace engine
