/*
 * Gives each box a node of its own that holds its place and turn, and draws it anew in every
 * update until its time is up. Solid and Wire differ only in the flag they hand to Show.
 */
#include "workshop/Debug_Box.h"

#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "workshop/DebugDraw.h"

namespace fg {

void Debug_Box::Solid(Vec3 centre, Vec3 size, const Color& color, float seconds, const Quat& rotation) {
    Show(centre, size, rotation, color, seconds, true);
}

void Debug_Box::Wire(Vec3 centre, Vec3 size, const Color& color, float seconds, const Quat& rotation) {
    Show(centre, size, rotation, color, seconds, false);
}

void Debug_Box::Show(Vec3 centre, Vec3 size, const Quat& rotation, const Color& color, float seconds, bool isSolid) {
    Node& node = Node::Make("DrawAgent");
    node.SetPosition(centre);
    node.SetRotation(rotation);
    auto& box = node.Add<Debug_Box>();
    box.size_ = size;
    box.color_ = color;
    box.endsAt_ = Clock::Get().Now() + seconds;
    box.isSolid_ = isSolid;
}

void Debug_Box::OnUpdate() {
    DebugDraw::DrawBox(GetNode().Position(), size_, GetNode().Rotation(), color_, isSolid_);
    // Looked at after drawing, so that even a box of zero seconds is seen once.
    if (Clock::Get().Now() > endsAt_) GetNode().Destroy();
}

}  // namespace fg
