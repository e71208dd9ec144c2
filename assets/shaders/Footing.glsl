// A disc in the colour of a faction, as large as its square: middle.
#include "Surface.glsl"

#ifdef VERTEX
out vec2 place;
flat out vec4 faction;
flat out float radius;

void main() {
    radius = 0.5 * length(vec3(placeRow0.x, placeRow1.x, placeRow2.x));
    place = vertexPosition.xz * 2.0;
    faction = teamColor;
    gl_Position = toPicture * vec4(PlaceInWorld().position, 1.0);
}
#else
uniform vec4 middle;
in vec2 place;
flat in vec4 faction;
flat in float radius;
out vec4 result;

const float kRim = 0.075;  // tiles

void main() {
    float away = length(place), pixel = fwidth(away);
    float disc = 1.0 - smoothstep(1.0 - 2.0 * pixel, 1.0, away);
    float rim = smoothstep(-pixel, pixel, away - 1.0 + kRim / radius);
    result = vec4(mix(mix(faction.rgb, middle.rgb, middle.a), faction.rgb, rim), disc * mix(0.34, 0.72, rim));
}
#endif
