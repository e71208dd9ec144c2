// Lays what Hidden.glsl has marked over the picture, with a brighter rim.
#include "FullScreen.glsl"

#ifdef FRAGMENT
uniform sampler2D mask;
uniform vec2 rimWidth;  // of the picture's size

void main() {
    vec4 here = texture(mask, screenUv);
    if (here.a < 0.02) discard;
    float inside = here.a;
    for (int i = 0; i < 4; ++i) {
        vec2 way = vec2(i % 2 * 2 - 1, i / 2 * 2 - 1);
        inside = min(inside, texture(mask, screenUv + way * rimWidth).a);
    }
    vec3 color = here.rgb / here.a;
    result = vec4(mix(color, vec3(1.0), 0.25 * (1.0 - inside)), here.a * mix(0.9, 0.5, inside));
}
#endif
