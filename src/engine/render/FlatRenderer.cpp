/*
 * Enters flat renderers in the renderer's list of flats while they are enabled, and reads the
 * depth level and orders by which they are sorted.
 */
#include "engine/render/FlatRenderer.h"

#include "engine/base/Words.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Renderer.h"

namespace engine {

void FlatRenderer::OnEnable() {
    // Found once at enabling, not at each draw, so the group must already be above the node by
    // then.
    group_ = GetNode().GetAbove<SortingGroup>();
    if (Renderer::Exists()) Renderer::Get().Flats().Add(*this);
}

void FlatRenderer::OnDisable() {
    if (Renderer::Exists()) Renderer::Get().Flats().Remove(*this);
}

void FlatRenderer::DescribeFields(Fields& fields) {
    fields.Add("depth", &FlatRenderer::depth_);
    fields.Add("sortingOrder", &FlatRenderer::sortingOrder_);
}

bool ReadValue(std::string_view text, FlatRenderer::Depth& out) {
    using enum FlatRenderer::Depth;
    return ReadWord(text, out, {{"Ground", Ground}, {"World", World}, {"OnTop", OnTop}});
}

void SortingGroup::DescribeFields(Fields& fields) {
    fields.Add("order", &SortingGroup::order);
}
REGISTER_COMPONENT(SortingGroup);

}  // namespace engine
