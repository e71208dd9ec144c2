// Marks the pixels of chosen objects: alpha for all of them, red where nothing stands in front.
#include "Surface.glsl"

#ifdef VERTEX
void main() {
    gl_Position = toPicture * vec4(PlaceInWorld().position, 1.0);
}
#else
uniform sampler2D sceneDepth;
out vec4 result;

void main() {
    // The depth of one sample says little along edges: what a neighbour leaves visible is visible.
    ivec2 here = ivec2(gl_FragCoord.xy), last = textureSize(sceneDepth, 0) - 1;
    float hiding = 0.0;
    for (int i = 0; i < 9; ++i) {
        ivec2 at = clamp(here + ivec2(i % 3 - 1, i / 3 - 1), ivec2(0), last);
        hiding = max(hiding, texelFetch(sceneDepth, at, 0).r);
    }
    result = vec4(gl_FragCoord.z <= hiding + 0.0002 ? 1.0 : 0.0, 0.0, 0.0, 1.0);
}
#endif
