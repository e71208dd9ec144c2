#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/layout/Insets.h"

namespace engine {

class Texture;

/// What an image can show, shared by all that show it: one of a few kinds, told by what is filled in. Never changes
/// while it is shown.
struct Sprite {
    /// A rounded rectangle, drawn by the GPU at any size. Several lie on each other.
    struct Layer {
        Insets inset;  ///< from the image's edges; negative lets it stick out
        float radius = 0;
        Color top, bottom;  ///< from one to the other
        float border = 0;   ///< inside the edge
        Color borderColor;
        float softness = 0;  ///< how far the edge fades out, for shadows and lights
    };

    std::string name;

    std::vector<Layer> layers;

    char32_t symbol = 0;  ///< a character of the icon font

    std::shared_ptr<const Texture> texture;
    Rect part;        ///< of the texture, in pixels; no size for all of it
    Insets border;    ///< pixels that keep their size when the image is sliced; all zero for a plain picture
    float scale = 1;  ///< units of the canvas for one pixel

    /// For a picture that isn't a rectangle: its outline in pixels of `part`, and triangles between its points.
    std::vector<Vec2> points;
    std::vector<uint16_t> triangles;

    /// What a button shows instead in these states; null for the ordinary one, a little lighter, darker or paler.
    std::shared_ptr<const Sprite> hover, pressed, disabled;

    /// In units of the canvas; zero for layers and symbols, which have none.
    Vec2 NaturalSize() const;
    Rect Part() const;  ///< in pixels of the texture
};

using SpritePtr = std::shared_ptr<const Sprite>;
/// By its name in the theme; see Theme::FindSprite. "none" is null.
bool ReadValue(std::string_view text, SpritePtr& out);

/// A sprite of a whole texture, such as a picture that was drawn while the game runs.
SpritePtr MakeSprite(std::shared_ptr<const Texture> texture, std::string name = "");

}  // namespace engine
