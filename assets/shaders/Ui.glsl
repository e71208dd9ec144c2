// Everything flat on the screen: rounded shapes with borders and soft edges, glyphs and pictures, in pixels.
uniform vec2 targetSize;
uniform sampler2D glyphs;
uniform sampler2D picture;

#ifdef VERTEX
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 borderColor;
layout(location = 4) in vec4 shape;   // from the middle, half its size
layout(location = 5) in vec4 edge;    // radius, border, softness, kind
layout(location = 6) in vec4 clip;    // low, high
layout(location = 7) in float clipRadius;
out vec2 at;
out vec2 texelAt;
out vec4 fillColor;
flat out vec4 lineColor;
out vec2 local;
flat out vec2 halfSize;
flat out vec4 edgeAt;
flat out vec4 clipAt;
flat out float clipRadiusAt;

void main() {
    at = position;
    texelAt = texel;
    fillColor = color;
    lineColor = borderColor;
    local = shape.xy;
    halfSize = shape.zw;
    edgeAt = edge;
    clipAt = clip;
    clipRadiusAt = clipRadius;
    gl_Position = vec4(position / targetSize * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 at;
in vec2 texelAt;
in vec4 fillColor;
flat in vec4 lineColor;
in vec2 local;
flat in vec2 halfSize;
flat in vec4 edgeAt;
flat in vec4 clipAt;
flat in float clipRadiusAt;
out vec4 result;

// Negative inside.
float distanceToBox(vec2 point, vec2 halfBox, float radius) {
    vec2 beyond = abs(point) - halfBox + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

void main() {
    vec4 color = fillColor;
    if (edgeAt.w < 0.5) {
        float away = distanceToBox(local, halfSize, edgeAt.x);
        float soft = edgeAt.z;
        if (edgeAt.y > 0.0) color = mix(color, lineColor, clamp(away + edgeAt.y + 0.5, 0.0, 1.0));
        color.a *= soft > 0.0 ? smoothstep(soft, -soft, away) : clamp(0.5 - away, 0.0, 1.0);
    } else if (edgeAt.w < 1.5) {
        color.a *= texture(glyphs, texelAt / vec2(textureSize(glyphs, 0))).a;
    } else {
        color *= texture(picture, texelAt / vec2(textureSize(picture, 0)));
    }
    vec2 clipHalf = (clipAt.zw - clipAt.xy) * 0.5;
    float outside = distanceToBox(at - clipAt.xy - clipHalf, clipHalf, clipRadiusAt);
    color.a *= clamp(0.5 - outside, 0.0, 1.0);
    if (color.a <= 0.0) discard;
    result = color;
}
#endif
