// Marks the pixels where chosen objects are hidden, in the colours of their factions.
#include "Surface.glsl"

#ifdef VERTEX
out vec4 inPicture;
flat out vec4 faction;

void main() {
    faction = teamColor;
    inPicture = gl_Position = toPicture * vec4(PlaceInWorld().position, 1.0);
}
#else
#include "SceneDepth.glsl"
in vec4 inPicture;
flat in vec4 faction;
out vec4 result;

void main() {
    result = IsHidden(inPicture) ? vec4(faction.rgb, 1.0) : vec4(0.0);
}
#endif
