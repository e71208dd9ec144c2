// Colours as they are written: color, picture.
#include "Surface.glsl"

#ifdef VERTEX
out vec2 uv;
out vec4 paint;
flat out vec4 cover;

void main() {
    uv = vertexUv;
    paint = PaintedColor();
    cover = tint;
    gl_Position = toPicture * vec4(PlaceInWorld().position, 1.0);
}
#else
uniform vec4 color;
uniform sampler2D picture;
in vec2 uv;
in vec4 paint;
flat in vec4 cover;
out vec4 result;

void main() {
    result = paint * color * texture(picture, uv);
    result.rgb = mix(result.rgb, cover.rgb, cover.a);
}
#endif
