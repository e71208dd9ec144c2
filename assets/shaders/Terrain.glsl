// Land and all that stands on it for good. Where the colour is a faction's in other models, here the ground shows:
// meadows with patches, beaches, earth below buildings. color: grass, grassLight, grassDark, sand, sandWet, shade, earth,
// barren.
#include "Surface.glsl"
#include "Light.glsl"

#ifdef VERTEX
out vec3 position;
out vec3 normal;
out vec4 paint;
out float isGround;

void main() {
    Place place = PlaceInWorld();
    position = place.position;
    normal = place.normal;
    isGround = vertexTeamAndPart.x / 255.0;
    paint = vertexColor;
    gl_Position = toPicture * vec4(position, 1.0);
}
#else
#include "Shore.glsl"
uniform vec4 grass;
uniform vec4 grassLight;
uniform vec4 grassDark;
uniform vec4 sand;
uniform vec4 sandWet;
uniform vec4 shade;
uniform vec4 earth;
uniform vec4 barren;
uniform sampler2D noise;
uniform float time;
#include "Clouds.glsl"
in vec3 position;
in vec3 normal;
in vec4 paint;
in float isGround;
out vec4 result;

vec3 GroundColor() {
    vec2 at = position.xz;
    vec4 wide = texture(noise, at * 0.0041), patches = texture(noise, at * 0.0135 + 0.37), fine = texture(noise, at * 0.058);
    vec4 tips = texture(noise, at * 0.31);

    // Meadows: soft-edged patches, as if painted with a broad brush.
    float light = patches.r * 0.55 + wide.g * 0.3 + fine.r * 0.15;
    float dark = patches.b * 0.55 + wide.a * 0.3 + fine.b * 0.15;
    vec3 color = mix(grass.rgb, grassLight.rgb, smoothstep(0.54, 0.62, light) * 0.8);
    color = mix(color, grassDark.rgb, smoothstep(0.58, 0.66, dark) * 0.75);
    color *= 0.975 + 0.05 * tips.r;
    color = mix(color, grassLight.rgb * 1.06, smoothstep(0.6, 1.4, position.y) * 0.5);

    // What the map says lies at height 0; hills have grass on top.
    float isFlat = 1.0 - smoothstep(0.15, 0.4, position.y);
    vec4 covers = Covers(at);
    float rim = fine.g * 0.6 + tips.g * 0.4 - 0.5;
    color = mix(color, shade.rgb, smoothstep(0.45, 0.9, covers.g + rim * 0.5) * shade.a * isFlat);
    color = mix(color, earth.rgb * (0.95 + 0.1 * tips.b), smoothstep(0.42, 0.58, covers.b + rim * 0.45) * earth.a * isFlat);
    color = mix(color, barren.rgb, smoothstep(0.35, 0.65, covers.a + rim * 0.35) * barren.a * isFlat);

    float shore = ShoreOf(covers);
    vec3 beach = mix(sand.rgb * (0.97 + 0.06 * tips.a), sandWet.rgb, smoothstep(0.3, 0.6, shore));
    float inland = max(shore + 0.55, SmoothShore(at, shore) + 0.9) + rim * 0.8;
    return mix(color, beach, smoothstep(-0.1, 0.1, inland) * isFlat);
}

void main() {
    vec3 facing = normalize(normal);
    vec3 surface = paint.rgb;
    if (isGround > 0.004) surface = mix(surface, surface * GroundColor(), isGround);
    vec3 light = ToLinear(surface) * LightOn(position, facing) * LightBelowClouds(position.xz);
    result = vec4(ToScreen(light), 1.0);
}
#endif
