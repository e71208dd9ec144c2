/*
 * Turns a DrawState into GL calls. Apply sets the switches and masks anew on each call instead of
 * comparing with the last state, so a draw doesn't depend on what was drawn before it. Both clears
 * go through Apply as well.
 */
#include "engine/graphics/DrawState.h"

#include "engine/graphics/Gl.h"

namespace engine {
namespace {

void Switch(unsigned what, bool isOn) {
    isOn ? glEnable(what) : glDisable(what);
}

void ApplyBlend(DrawState::Blend blend) {
    Switch(GL_BLEND, blend != DrawState::Blend::None);
    // GL_MAX ignores the blend factors, so Max sets none below.
    glBlendEquation(blend == DrawState::Blend::Max ? GL_MAX : GL_FUNC_ADD);
    switch (blend) {
        case DrawState::Blend::None:
        case DrawState::Blend::Max:
            break;
        case DrawState::Blend::Alpha:
            // Alpha has its own factors so that coverage adds up: 0.5 over 0.5 gives 0.5 + 0.5 *
            // 0.5 = 0.75, where the colour factors would give 0.5.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case DrawState::Blend::Premultiplied:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case DrawState::Blend::Add:
            // Zero and one for alpha keep the target's alpha as it was, in Multiply too.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
            break;
        case DrawState::Blend::Multiply:
            glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
            break;
    }
}

}  // namespace

void DrawState::Apply() const {
    ApplyBlend(blend);
    // GL writes no depth while the test is off, so writing without comparing needs it on, with
    // GL_ALWAYS.
    Switch(GL_DEPTH_TEST, depth != Depth::Always || writesDepth);
    glDepthFunc(depth == Depth::Always ? GL_ALWAYS : GL_LEQUAL);
    glDepthMask(writesDepth);
    glColorMask(writesColor, writesColor, writesColor, writesColor);
    Switch(GL_CULL_FACE, !showsBackFaces);
    glFrontFace(GL_CW);
    Switch(GL_POLYGON_OFFSET_FILL, depthBias != 0);
    glPolygonOffset(depthBias, depthBias);
    Switch(GL_SCISSOR_TEST, scissor.has_value());
    if (!scissor) return;
    // Rounds both edges rather than the size, so that neighbours meet without a gap or overlap: x
    // 0.4 and width 1.2 cover pixels 0 to 2, not one pixel.
    IVec2 from(std::lround(scissor->x), std::lround(scissor->y));
    IVec2 to(std::lround(scissor->x + scissor->width), std::lround(scissor->y + scissor->height));
    // GL rejects a negative size and would keep the old box.
    IVec2 size = glm::max(to - from, IVec2(0));
    glScissor(from.x, from.y, size.x, size.y);
}

void DrawState::Clear(const Color& color) {
    // glClear obeys the write masks and the scissor, so both must be open first.
    DrawState{.blend = Blend::None, .writesDepth = true}.Apply();
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void DrawState::ClearDepth() {
    DrawState{.blend = Blend::None, .writesDepth = true}.Apply();
    glClear(GL_DEPTH_BUFFER_BIT);
}

}  // namespace engine
