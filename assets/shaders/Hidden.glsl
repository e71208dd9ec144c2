// Marks the pixels where chosen objects are hidden, in the colours of their factions.
#include "Surface.glsl"

#ifdef VERTEX
out vec4 inPicture;
flat out vec4 faction;

uniform vec3 towardsEye;

const float kSlack = 0.3;  // tiles by which a coarse model may lie behind the one that is seen

void main() {
    faction = teamColor;
    inPicture = gl_Position = toPicture * vec4(PlaceInWorld().position + towardsEye * kSlack, 1.0);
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
