// A line around chosen objects, and a fill where they are hidden.
#include "FullScreen.glsl"

#ifdef FRAGMENT
uniform sampler2D mask;
uniform vec2 maskPixel;
uniform vec4 outlineColor;
uniform float lineWidth;  // pixels

void main() {
    vec4 here = vec4(0.0);  // between pixels, so that edges are smooth
    for (int i = 0; i < 4; ++i) {
        here += texture(mask, screenUv + (vec2(i % 2, i / 2) - 0.5) * maskPixel) * 0.25;
    }
    float around = 0.0;
    for (int i = 0; i < 12; ++i) {
        float angle = float(i) * 0.5235988;
        vec2 way = vec2(cos(angle), sin(angle)) * maskPixel;
        around = max(around, texture(mask, screenUv + way * lineWidth).a);
        around = max(around, texture(mask, screenUv + way * lineWidth * 0.5).a);
    }
    float line = around * (1.0 - here.a);
    float fill = max(here.a - here.r, 0.0) * 0.36;
    result = vec4(outlineColor.rgb, outlineColor.a * max(line, fill));
}
#endif
