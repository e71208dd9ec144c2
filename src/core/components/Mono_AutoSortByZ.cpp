/*
 * Turns the object's z into a sorting order in every update, for the sorting group found at
 * creation or, without one, for the sprite.
 */
#include "core/components/Mono_AutoSortByZ.h"

#include "engine/objects/ComponentType.h"
#include "engine/render/FlatRenderer.h"

namespace fg {

REGISTER_COMPONENT(Mono_AutoSortByZ);

void Mono_AutoSortByZ::OnCreate() {
    group_ = GetNode().Get<SortingGroup>();
    if (!group_) sprite_ = GetNode().Get<FlatRenderer>();
}

void Mono_AutoSortByZ::OnUpdate() {
    constexpr float kOrdersPerTile = 100;
    // A z of 1.234 gives -123.4 and so -123; a smaller z means a higher order.
    int order = static_cast<int>(std::ceil(-kOrdersPerTile * GetNode().Position().z));
    if (group_) group_->order = order;
    if (sprite_) sprite_->SetSortingOrder(order);
}

}  // namespace fg
