// Sprites, lines, particles: colours as they are written, times their alpha.
uniform mat4 toPicture;
uniform sampler2D picture;

#ifdef VERTEX
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
out vec2 uv;
out vec4 paint;

void main() {
    uv = vertexUv;
    paint = vertexColor;
    gl_Position = toPicture * vec4(vertexPosition, 1.0);
}
#else
in vec2 uv;
in vec4 paint;
out vec4 result;

void main() {
    vec4 texel = texture(picture, uv);
    result = vec4(texel.rgb * texel.a, texel.a) * paint;
}
#endif
