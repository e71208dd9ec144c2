/*
 * Marks the drawing, not the layout, when a graphic's colour really changes.
 */
#include "engine/ui/Graphic.h"

namespace engine {

void Graphic::SetColor(const Color& color) {
    if (color_ == color) return;
    color_ = color;
    GetRect().MarkDrawing();
}

}  // namespace engine
