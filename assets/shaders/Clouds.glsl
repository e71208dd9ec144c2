// Shadows of clouds that drift over the land; needs `noise` and `time`. Included by the shaders of ground and sea.

// The share of all light that arrives; what stays is bluer.
vec3 LightBelowClouds(vec2 at) {
    vec2 wind = vec2(0.0045, 0.0028) * time;
    float cloud = texture(noise, at * 0.0062 + wind).r * 0.8 + texture(noise, at * 0.022 + wind * 2.6).g * 0.2;
    return mix(vec3(1.0), vec3(0.66, 0.71, 0.80), smoothstep(0.60, 0.72, cloud));
}
