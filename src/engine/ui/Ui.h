#pragma once
#include <memory>
#include <vector>

#include "engine/base/Service.h"
#include "engine/input/InputEvents.h"
#include "engine/objects/Callback.h"
#include "engine/ui/LastTap.h"
#include "engine/ui/layout/Insets.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

class Canvas;
class GlyphAtlas;
class Graphic;
class InputField;
class Shader;
class UiDrawing;
class WorldCanvas;

/// The interface as a whole: which canvases there are, who gets touches and keys, and when all is drawn.
class Ui : public Service<Ui> {
  public:
    Ui();
    ~Ui();

    // The screen, in pixels
    IVec2 ScreenSize() const { return screenSize_; }
    /// The part that no notch or rounded corner covers.
    Rect SafeArea() const;
    /// `margins` is what such a screen takes away at its edges.
    void SetScreen(IVec2 size, Insets margins = {});
    Event<> onScreenChanged;

    // Touches
    /// The topmost graphic that takes touches at this pixel; null where the scene is touched. What is small is reached
    /// from beside it, too, but takes nothing from its neighbours.
    Graphic* Find(Vec2 pixel) const;
    /// So was the mouse when it was last heard of; false before the first time, and since a finger has touched instead.
    bool IsMouseOnScene() const { return isMouseOnScene_; }
    static TouchTarget* TargetOf(const Graphic& graphic);
    /// How far a finger may tremble before it drags, in pixels.
    float DragDistance() const;
    /// For OnDrag: from now on all fingers on this target play below the interface, as if they had come down there.
    void LeaveToScene(const TouchTarget& target);

    /// Null ends an edit. The field hears of it.
    void Edit(InputField* field);
    InputField* Edited() const { return edited_.Get(); }

    /// Calls the target's Animate every frame until that says false.
    void Animate(TouchTarget& target);

    // For the frame loop
    /// Takes what is meant for the interface out of the queue and leaves the rest there.
    void HandleInput();
    /// Moves what is moving and brings all layouts up to date.
    void Update();
    /// Over what the current target shows; only with a GPU.
    void Draw();

    // For canvases
    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);
    void Add(WorldCanvas& canvas);
    void Remove(WorldCanvas& canvas);
    void SortCanvases();
    /// Whether it lies over the other one.
    bool IsAbove(const Canvas* canvas, const Canvas* other) const;
    GlyphAtlas& Glyphs() { return *atlas_; }

  private:
    struct Finger {
        Touch touch;
        Ref<TouchTarget> pressed;
        Ref<TouchTarget> dragged;
        Ref<Graphic> hit;
        bool isSecondTap = false;  ///< of a double tap whose first half has changed what lies there
    };

    Graphic* FindTopmost(Vec2 pixel, float fingertip) const;
    bool Take(const PointerEvent& event);
    bool Take(const WheelEvent& event);
    bool Take(const KeyEvent& event);
    bool Take(const TextEvent& event);
    bool TakeDown(const PointerEvent& event);
    bool TakeAnew(const PointerEvent& event, Vec2 start);
    void Move(Finger& finger, Vec2 position);
    void Lift(Finger finger, bool isCancelled);
    void Hover(TouchTarget* target);
    void LayOut();
    void MakeDrawings();
    void DrawWorldCanvases();

    std::vector<Canvas*> canvases_;  ///< the lowest first
    std::unique_ptr<GlyphAtlas> atlas_;
    std::unique_ptr<Shader> shader_;
    std::vector<WorldCanvas*> worldCanvases_;
    std::vector<WorldCanvas*> seenInWorld_;  ///< the farthest first
    std::unique_ptr<UiDrawing> inWorld_;
    IVec2 screenSize_{1280, 720};
    Insets margins_;
    std::vector<Finger> fingers_;
    LastTap lastTap_;
    bool isMouseOnScene_ = false;
    Ref<TouchTarget> hovered_;
    Ref<InputField> edited_;
    std::vector<Ref<TouchTarget>> animated_;
};

}  // namespace engine
