// Darkens what the fog texture hides: green is seen now, red has been seen.
#include "FullScreen.glsl"

#ifdef FRAGMENT
uniform sampler2D sceneDepth;
uniform mat4 fromPicture;
uniform sampler2D _FOW_RT;
uniform float _FOW_RT_SIZE;    // tiles that the texture covers from bottom to top
uniform vec4 _FOW_RT_OFFSET;   // added to a place: tiles from the texture's lower left corner
uniform vec4 unknownColor;
uniform vec4 unseenColor;

void main() {
    vec4 at = fromPicture * vec4(vec3(screenUv, texture(sceneDepth, screenUv).r) * 2.0 - 1.0, 1.0);
    vec2 size = vec2(textureSize(_FOW_RT, 0));
    vec2 uv = (at.xz / at.w + _FOW_RT_OFFSET.xz) / _FOW_RT_SIZE * vec2(size.y / size.x, 1.0);
    vec4 fog = texture(_FOW_RT, uv);
    float isSeen = smoothstep(0.0, 0.7, fog.g);
    float isKnown = max(smoothstep(0.0, 0.7, fog.r), isSeen);
    vec4 veil = mix(unknownColor, unseenColor, isKnown);
    result = vec4(veil.rgb, veil.a * (1.0 - isSeen));
}
#endif
