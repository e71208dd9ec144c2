// Water around land: shallow and bright at the shore, with foam that comes and goes. shallow, middle, deep, foam.
#include "Surface.glsl"
#include "Light.glsl"

#ifdef VERTEX
out vec3 position;

void main() {
    position = PlaceInWorld().position;
    gl_Position = toPicture * vec4(position, 1.0);
}
#else
#include "Shore.glsl"
uniform vec4 shallow;
uniform vec4 middle;
uniform vec4 deep;
uniform vec4 foam;
uniform sampler2D noise;
uniform float time;
#include "Clouds.glsl"
in vec3 position;
out vec4 result;

const float kWaterline = 0.65;  // tiles from the land's edge

void main() {
    vec2 at = position.xz;
    float edge = ShoreOf(Covers(at)), shore = edge - kWaterline;
    vec4 wide = texture(noise, at * 0.006 + time * 0.0006);
    vec4 swell = texture(noise, at * 0.021 + vec2(time * 0.004, -time * 0.003));
    vec4 other = texture(noise, at * 0.027 - vec2(time * 0.003, time * 0.005) + 0.5);

    float depth = SmoothShore(at, edge) * 1.15 - 0.5 + (wide.r - 0.5) * 1.1 + (swell.g - 0.5) * 0.5;
    vec3 color = mix(shallow.rgb, middle.rgb, smoothstep(0.1, 1.5, depth));
    color = mix(color, deep.rgb, smoothstep(1.6, 3.6, depth));
    color = mix(color, deep.rgb * 0.94, smoothstep(0.55, 0.62, wide.b) * smoothstep(3.0, 4.2, depth) * 0.6);

    // Wind on the open water.
    color *= 1.0 + 0.07 * smoothstep(0.45, 0.8, swell.r * 0.5 + other.b * 0.5) * smoothstep(0.5, 2.5, shore);

    // Foam on the beach, and one wave after the other that rolls towards it.
    float breath = sin(time * 0.9 + wide.g * 25.0) * 0.06 + (other.r - 0.5) * 0.22;
    float surf = 1.0 - smoothstep(0.10, 0.16, shore + breath);
    float wave = fract(shore * 0.9 + time * 0.11 + wide.a * 1.5);
    float roll = smoothstep(0.80, 0.88, wave) * (1.0 - smoothstep(0.93, 0.99, wave));
    roll *= (1.0 - smoothstep(0.5, 1.35, shore)) * smoothstep(0.35, 0.6, swell.b);
    color = mix(color, foam.rgb, max(surf * foam.a, roll * 0.6));

    vec3 light = LightOn(position, vec3(0.0, 1.0, 0.0)) * LightBelowClouds(at);
    result = vec4(ToScreen(ToLinear(color) * light), 1.0);
}
#endif
