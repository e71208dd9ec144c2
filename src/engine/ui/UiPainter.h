#pragma once
#include <memory>
#include <vector>

#include "engine/ui/Sprite.h"
#include "engine/ui/layout/Affine.h"

namespace engine {

class Font;
class GlyphAtlas;
class GpuMesh;
class Shader;
class Texture;

/// As the shader "Ui" reads it. Lengths are pixels of the canvas.
struct UiVertex {
    enum Kind { kShape, kGlyph, kPicture };

    Vec2 position;
    Vec2 texel;  ///< where the picture, or the atlas of glyphs, is read
    uint8_t color[4];
    uint8_t borderColor[4];
    Vec2 local;  ///< of a shape: from its middle
    Vec2 half;   ///< and half its size
    float radius, border, softness, kind;
    Vec2 clipLow, clipHigh;
    float clipRadius;
};

/// What canvases show, ready for the GPU.
class UiDrawing {
  public:
    struct Batch {
        std::shared_ptr<const Texture> picture;  ///< null when none is needed
        size_t firstIndex = 0, indexCount = 0;
    };

    UiDrawing();
    ~UiDrawing();

    void Clear();
    /// With the shader in use; only with a GPU.
    void Draw(Shader& shader);

    std::vector<UiVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Batch> batches;

  private:
    std::unique_ptr<GpuMesh> mesh_;
    bool isSent_ = false;
};

/// How much of an image is shown.
struct ImageFill {
    enum class Way { Whole, Right, Left, Up, Down, Radial };

    Way way = Way::Whole;  ///< the side to which it grows; Radial clockwise from the top
    float amount = 1;      ///< 0 to 1
};
bool ReadValue(std::string_view text, ImageFill::Way& out);  ///< whole, right, left, up, down, radial

/// What graphics draw with, in units of the canvas from the bottom left corner of their rectangle.
class UiPainter {
  public:
    UiPainter(UiDrawing& drawing, GlyphAtlas& atlas, float pixelsPerUnit)
        : drawing_(drawing), atlas_(atlas), pixelsPerUnit_(pixelsPerUnit) {}

    // Set by the canvas for each rectangle
    Affine affine;  ///< to pixels
    Rect clip;      ///< pixels
    float clipRadius = 0;
    float alpha = 1;

    void DrawShape(const Sprite::Layer& layer, const Rect& where, const Color& tint, const ImageFill& fill = {});
    void DrawPicture(const std::shared_ptr<const Texture>& picture, const Rect& part, const Rect& where,
                     const Color& tint, const ImageFill& fill = {});
    void DrawMesh(const std::shared_ptr<const Texture>& picture, const std::vector<Vec2>& points,
                  const std::vector<Vec2>& texels, const std::vector<uint16_t>& triangles, const Color& tint);
    /// `pen` is on the baseline.
    void DrawCharacter(Font& font, char32_t character, Vec2 pen, float size, const Color& color, float outline = 0);

    /// Nothing drawn inside can be seen.
    bool IsHidden(const Rect& where) const;

  private:
    UiVertex MakeVertex(UiVertex::Kind kind, Vec2 position, const Color& color) const;
    void UsePicture(const std::shared_ptr<const Texture>& picture);
    void AddFan(size_t firstVertex);

    UiDrawing& drawing_;
    GlyphAtlas& atlas_;
    float pixelsPerUnit_;
};

}  // namespace engine
