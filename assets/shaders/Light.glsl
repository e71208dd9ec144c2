// Sun, sky and shadow. Colours are linear here; people write them as sRGB.
uniform vec3 toSun;
uniform vec3 sunLight;
uniform vec3 skyLight;
uniform vec3 groundLight;
uniform vec3 towardsEye;  // of an orthographic view
uniform float shadowStrength;
uniform mat4 toShadow;
uniform vec2 shadowPixel;  // of the shadow map
uniform float shadowPixelInTiles;
uniform sampler2DShadow shadowMap;

vec3 ToLinear(vec3 color) {
    return color * (color * (color * 0.305306011 + 0.682171111) + 0.012522878);
}

vec3 ToScreen(vec3 light) {
    // As written up to here; what is brighter bends softly towards white.
    const float shoulder = 0.72;
    vec3 over = max(light - shoulder, 0.0) / (1.0 - shoulder);
    light = min(light, shoulder) + (1.0 - shoulder) * (1.0 - exp(-over));
    return max(1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, 0.0);
}

// 1 in the sun, 0 in full shadow, with soft edges.
float SunOn(vec3 position, vec3 normal) {
    if (shadowStrength <= 0.0) return 1.0;
    vec3 place = position + (normal * 1.6 + toSun * 0.8) * shadowPixelInTiles;
    vec3 at = (toShadow * vec4(place, 1.0)).xyz * 0.5 + 0.5;
    if (at.x <= 0.0 || at.y <= 0.0 || at.x >= 1.0 || at.y >= 1.0 || at.z >= 1.0) return 1.0;
    float lit = 0.0;
    for (float y = -1.0; y <= 1.0; y += 1.0) {
        for (float x = -1.0; x <= 1.0; x += 1.0) {
            lit += texture(shadowMap, vec3(at.xy + vec2(x, y) * 1.3 * shadowPixel, at.z));
        }
    }
    return mix(1.0, lit / 9.0, shadowStrength);
}

// How much light a matt surface sends back.
vec3 LightOn(vec3 position, vec3 normal) {
    float facing = dot(normal, toSun);
    float sun = max(facing, 0.0);
    if (sun > 0.0) sun *= SunOn(position, normal);
    vec3 around = mix(groundLight, skyLight, normal.y * 0.5 + 0.5);
    return around + sunLight * sun;
}
