// A line around what is seen of chosen objects.
#include "FullScreen.glsl"

#ifdef FRAGMENT
uniform sampler2D mask;
uniform vec2 maskPixel;
uniform vec4 outlineColor;
uniform float lineWidth;  // pixels

void main() {
    float here = 0.0;  // between pixels, so that edges are smooth
    for (int i = 0; i < 4; ++i) {
        here += texture(mask, screenUv + (vec2(i % 2, i / 2) - 0.5) * maskPixel).a * 0.25;
    }
    float around = 0.0;
    for (int i = 0; i < 12; ++i) {
        float angle = float(i) * 0.5235988;
        vec2 way = vec2(cos(angle), sin(angle)) * maskPixel;
        around = max(around, texture(mask, screenUv + way * lineWidth).a);
        around = max(around, texture(mask, screenUv + way * lineWidth * 0.5).a);
    }
    result = vec4(outlineColor.rgb, outlineColor.a * around * (1.0 - here));
}
#endif
