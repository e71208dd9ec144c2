// A matt surface in the sun: color, picture.
#include "Surface.glsl"
#include "Light.glsl"

#ifdef VERTEX
out vec3 position;
out vec3 normal;
out vec2 uv;
out vec4 paint;
flat out vec4 cover;

void main() {
    Place place = PlaceInWorld();
    position = place.position;
    normal = place.normal;
    uv = vertexUv;
    paint = PaintedColor();
    cover = tint;
    gl_Position = toPicture * vec4(position, 1.0);
}
#else
uniform vec4 color;
uniform sampler2D picture;
in vec3 position;
in vec3 normal;
in vec2 uv;
in vec4 paint;
flat in vec4 cover;
out vec4 result;

void main() {
    vec4 surface = paint * color * texture(picture, uv);
    vec3 facing = normalize(normal);
    vec3 light = ToLinear(surface.rgb) * LightOn(position, facing);
    // A breath of sky along the edges lifts shapes off the ground.
    float edge = 1.0 - max(dot(facing, towardsEye), 0.0);
    light += skyLight * 0.10 * edge * edge * edge * (facing.y * 0.5 + 0.5);
    result = vec4(mix(ToScreen(light), cover.rgb, cover.a), surface.a);
}
#endif
