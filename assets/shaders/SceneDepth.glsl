// What has been drawn in the world so far, for who draws the same view on another picture.
uniform sampler2D sceneDepth;

// The depth of one sample says little along edges: what a neighbour leaves visible is visible.
bool IsHidden(vec4 inPicture) {
    ivec2 size = textureSize(sceneDepth, 0);
    ivec2 here = ivec2((inPicture.xy / inPicture.w * 0.5 + 0.5) * vec2(size));
    float hiding = 0.0;
    for (int i = 0; i < 9; ++i) {
        ivec2 at = clamp(here + ivec2(i % 3 - 1, i / 3 - 1), ivec2(0), size - 1);
        hiding = max(hiding, texelFetch(sceneDepth, at, 0).r);
    }
    return gl_FragCoord.z > hiding + 0.0002;
}
