// Where the vertices of meshes are, and what every surface needs to know. Included by the shaders of materials.
uniform mat4 toPicture;

#ifdef VERTEX
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in vec2 vertexTeamAndPart;  // 0 to 255

layout(location = 5) in vec4 placeRow0;
layout(location = 6) in vec4 placeRow1;
layout(location = 7) in vec4 placeRow2;
layout(location = 8) in vec4 teamColor;
layout(location = 9) in vec4 tint;
layout(location = 10) in vec2 frames;
layout(location = 11) in float frameBlend;

struct Place {
    vec3 position;
    vec3 normal;
};

vec3 Turn(vec3 row0, vec3 row1, vec3 row2, vec3 normal) {
    // Right for any scale along the axes.
    vec3 squares = row0 * row0 + row1 * row1 + row2 * row2;
    normal /= squares;
    return vec3(dot(row0, normal), dot(row1, normal), dot(row2, normal));
}

#ifdef ANIMATED
uniform sampler2D partFrames;

vec4 PartRow(int row) {
    ivec2 at = ivec2(int(vertexTeamAndPart.y) * 3 + row, int(frames.x));
    vec4 now = texelFetch(partFrames, at, 0);
    return mix(now, texelFetch(partFrames, ivec2(at.x, int(frames.y)), 0), frameBlend);
}
#endif

Place PlaceInWorld() {
    vec4 position = vec4(vertexPosition, 1.0);
    vec3 normal = vertexNormal;
#ifdef ANIMATED
    vec4 part0 = PartRow(0), part1 = PartRow(1), part2 = PartRow(2);
    position.xyz = vec3(dot(part0, position), dot(part1, position), dot(part2, position));
    normal = Turn(part0.xyz, part1.xyz, part2.xyz, normal);
#endif
    Place place;
    place.position = vec3(dot(placeRow0, position), dot(placeRow1, position), dot(placeRow2, position));
    place.normal = normalize(Turn(placeRow0.xyz, placeRow1.xyz, placeRow2.xyz, normal) + vec3(0.0, 1e-6, 0.0));
    return place;
}

// What is tinted shows nobody's colour. This grey is about as bright as those of the sides, so that flashes stay mild.
vec4 PaintedColor() {
    vec3 side = tint.a > 0.0 ? vec3(0.6) : teamColor.rgb;
    return vec4(mix(vertexColor.rgb, vertexColor.rgb * side, vertexTeamAndPart.x / 255.0), vertexColor.a);
}
#endif
