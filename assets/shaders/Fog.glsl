// Lays clouds over the land that nobody has seen, and their shade over what nobody sees now. In the fog's texture red has
// been seen and green is seen now.
#include "FullScreen.glsl"

#ifdef FRAGMENT
uniform sampler2D sceneDepth;
uniform mat4 fromPicture;
uniform sampler2D _FOW_RT;
uniform float _FOW_RT_SIZE;    // tiles that the texture covers from bottom to top
uniform vec4 _FOW_RT_OFFSET;   // added to a place: tiles from the texture's lower left corner
uniform sampler2D fogNoise;
uniform float time;

const float kCloudHeight = 2.0;                      // tiles; their pattern tells nothing of the trees and hills below
const vec3 kCloudLight = vec3(0.87, 0.93, 0.97);
const vec3 kCloudDark = vec3(0.66, 0.785, 0.895);
const vec4 kShade = vec4(0.09, 0.19, 0.36, 0.42);
const float kReach = 1.8;                            // tiles over which an edge is spread
const float kRagged = 0.5;
const int kSamples = 8;

vec3 PlaceAt(float depth) {
    vec4 at = fromPicture * vec4(vec3(screenUv, depth) * 2.0 - 1.0, 1.0);
    return at.xyz / at.w;
}

// Beyond the coast the clouds close again: 1 on the map, 0 a few tiles away from it.
float IsNearMap(vec2 place) {
    vec2 size = vec2(textureSize(_FOW_RT, 0)), tile = place + _FOW_RT_OFFSET.xz;
    vec2 end = _FOW_RT_SIZE * vec2(size.x / size.y, 1.0);
    return 1.0 - smoothstep(1.0, 4.0, length(max(max(-tile, tile - end), 0.0)));
}

// Tiles have corners, clouds and light have none: the mean of two rings around the place.
vec2 KnownAndSeen(vec2 place) {
    vec2 size = vec2(textureSize(_FOW_RT, 0));
    vec2 scale = vec2(size.y / size.x, 1.0) / _FOW_RT_SIZE;
    vec2 sum = vec2(0.0);
    for (int i = 0; i < kSamples; ++i) {
        float turn = float(i) * 6.2832 / float(kSamples);
        float far = i % 2 == 0 ? kReach : kReach / 2.0;
        sum += texture(_FOW_RT, (place + vec2(cos(turn), sin(turn)) * far + _FOW_RT_OFFSET.xz) * scale).rg;
    }
    return sum / float(kSamples);
}

float Billows(vec2 place) {
    vec2 wind = vec2(0.006, 0.0035) * time;
    return texture(fogNoise, place * 0.018 + wind).r * 0.58 + texture(fogNoise, place * 0.05 - wind * 0.7).g * 0.3 +
           texture(fogNoise, place * 0.15 + wind * 1.5).b * 0.12;
}

void main() {
    vec3 near = PlaceAt(0.0), way = PlaceAt(1.0) - near;
    vec2 cloudPlace = (near + way * ((kCloudHeight - near.y) / way.y)).xz;
    float depth = texture(sceneDepth, screenUv).r;
    vec2 ground = PlaceAt(depth).xz;

    float billows = Billows(cloudPlace);
    float isHidden = 1.0 - smoothstep(0.34, 0.66, KnownAndSeen(cloudPlace).r * IsNearMap(cloudPlace) +
                                                (billows - 0.5) * kRagged);
    float isSeen = smoothstep(0.1, 0.9, KnownAndSeen(ground).g);
    vec3 cloud = mix(kCloudDark, kCloudLight, smoothstep(0.25, 0.7, billows));
    result = vec4(mix(kShade.rgb, cloud, isHidden), mix(kShade.a * (1.0 - isSeen), 1.0, isHidden));
    if (result.a == 0.0) discard;
    // Marks that are drawn above the clouds must not show the form of what lies below.
    gl_FragDepth = isHidden > 0.5 ? 1.0 : depth;
}
#endif
