// Marks the pixels where chosen objects are seen.
#include "Surface.glsl"

#ifdef VERTEX
out vec4 inPicture;

void main() {
    inPicture = gl_Position = toPicture * vec4(PlaceInWorld().position, 1.0);
}
#else
#include "SceneDepth.glsl"
in vec4 inPicture;
out vec4 result;

void main() {
    result = vec4(IsHidden(inPicture) ? 0.0 : 1.0);
}
#endif
