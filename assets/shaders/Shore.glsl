// Where the land ends, in tiles: positive on the water. Included by the shaders of ground and sea.
uniform sampler2D groundMap;
uniform vec4 groundPlace;

const float kFarthestShore = 5.0;

vec4 Covers(vec2 at) {
    return texture(groundMap, at * groundPlace.xy + groundPlace.zw);
}

float ShoreOf(vec4 covers) {
    return (covers.r * 2.0 - 1.0) * kFarthestShore;
}

// The same for who looks at it through half-closed eyes: without the corners of the squares that maps are made of.
float SmoothShore(vec2 at, float shore) {
    if (abs(shore) > 4.6) return shore;
    const vec2 ring[4] = vec2[](vec2(1.0, 0.0), vec2(0.0, 1.0), vec2(0.707, 0.707), vec2(0.707, -0.707));
    float sum = shore;
    for (int i = 0; i < 4; ++i) {
        sum += ShoreOf(Covers(at + ring[i] * 2.3)) + ShoreOf(Covers(at - ring[i] * 2.3));
        if (i < 2) sum += ShoreOf(Covers(at + ring[i] * 1.2)) + ShoreOf(Covers(at - ring[i] * 1.2));
    }
    return sum / 13.0;
}
