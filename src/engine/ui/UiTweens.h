#pragma once
#include "engine/tween/Tween.h"

namespace engine {

class Graphic;
class UiRect;

// Movements of the interface; the rectangle or the graphic is their target.
Tween SlideX(UiRect& rect, float anchoredX, float seconds);
Tween SlideY(UiRect& rect, float anchoredY, float seconds);
Tween Fade(UiRect& rect, float alpha, float seconds);  ///< with all that is in it
Tween Fade(Graphic& graphic, float alpha, float seconds);

}  // namespace engine
