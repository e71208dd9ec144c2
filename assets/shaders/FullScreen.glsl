// One triangle over the whole picture, without any vertices.
#ifdef VERTEX
out vec2 screenUv;

void main() {
    screenUv = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    gl_Position = vec4(screenUv * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 screenUv;
out vec4 result;
#endif
