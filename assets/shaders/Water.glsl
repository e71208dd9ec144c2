// Water in small, slow ripples: color, rippleColor.
#include "Surface.glsl"
#include "Light.glsl"

#ifdef VERTEX
out vec3 position;
out vec4 paint;

void main() {
    position = PlaceInWorld().position;
    paint = PaintedColor();
    gl_Position = toPicture * vec4(position, 1.0);
}
#else
uniform vec4 color;
uniform vec4 rippleColor;
uniform float time;
in vec3 position;
in vec4 paint;
out vec4 result;

vec2 Scatter(vec2 cell) {
    vec3 mixed = fract(cell.xyx * vec3(0.1031, 0.1030, 0.0973));
    mixed += dot(mixed, mixed.yzx + 33.33);
    return fract((mixed.xx + mixed.yz) * mixed.zy);
}

// 1 along the borders between cells that drift about, 0 inside them.
float Ripples(vec2 at) {
    vec2 cell = floor(at), inside = fract(at);
    float nearest = 9.0, second = 9.0;
    for (int i = 0; i < 9; ++i) {
        vec2 other = vec2(i % 3 - 1, i / 3 - 1);
        vec2 seed = Scatter(cell + other);
        vec2 way = other + 0.5 + 0.42 * sin(time * (0.5 + 0.4 * seed) + 6.2831 * seed) - inside;
        float distance = dot(way, way);
        second = min(second, max(nearest, distance));
        nearest = min(nearest, distance);
    }
    // Seen from far away the lines turn soft and pale instead of glittering.
    float pixel = length(fwidth(at));
    float border = smoothstep(0.02 - pixel, 0.10 + pixel, sqrt(second) - sqrt(nearest));
    return (1.0 - border) * min(1.0, 0.1 / (0.03 + pixel));
}

void main() {
    vec4 surface = paint * color;
    vec2 sway = 0.16 * sin(position.zx * 2.3 + time * 0.7) + 0.07 * sin(position.zx * 5.1 - time * 0.9);
    float ripple = Ripples((position.xz + sway) * 1.15) * rippleColor.a;
    vec3 base = mix(ToLinear(surface.rgb), ToLinear(rippleColor.rgb), ripple);
    result = vec4(ToScreen(base * LightOn(position, vec3(0.0, 1.0, 0.0))), surface.a);
}
#endif
