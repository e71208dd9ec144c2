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
    float nearest = texelFetch(sceneDepth, ivec2(gl_FragCoord.xy), 0).r;
    result = vec4(gl_FragCoord.z <= nearest + 0.0002 ? 1.0 : 0.0, 0.0, 0.0, 1.0);
}
#endif
