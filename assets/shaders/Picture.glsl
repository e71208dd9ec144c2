// Flat pictures with colours, in pixels of the target: the interface and whatever else lies on the screen.
uniform vec2 targetSize;
uniform sampler2D picture;

#ifdef VERTEX
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec2 pictureUv;
out vec4 pictureColor;

void main() {
    pictureUv = uv;
    pictureColor = color;
    gl_Position = vec4(position / targetSize * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 pictureUv;
in vec4 pictureColor;
out vec4 result;

void main() {
    result = texture(picture, pictureUv) * pictureColor;
}
#endif
