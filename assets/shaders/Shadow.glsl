// Only the distance from the sun.
#include "Surface.glsl"

#ifdef VERTEX
void main() {
    gl_Position = toPicture * vec4(PlaceInWorld().position, 1.0);
}
#else
void main() {}
#endif
