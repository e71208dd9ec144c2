/*
 * Reports its rectangle to Navigation in two stages: any change queues the component at most once,
 * and Apply later sends the state as it is by then.
 */
#include "engine/nav/NavCut.h"

#include "engine/nav/Navigation.h"
#include "engine/objects/ComponentType.h"

namespace engine {

void NavCut::SetSize(Vec2 size) {
    size_ = size;
    NoteChange();
}

void NavCut::SetGraphs(std::vector<std::string> graphs) {
    graphs_ = std::move(graphs);
    NoteChange();
}

void NavCut::SetWidened(bool isWidened) {
    isWidened_ = isWidened;
    NoteChange();
}

void NavCut::NoteChange() {
    if (isNoted_ || !IsRunning() || !Navigation::Exists()) return;
    isNoted_ = true;
    Navigation::Get().AddChangedCut(*this);
}

void NavCut::OnDisable() {
    if (!Navigation::Exists()) return;
    if (isNoted_) Navigation::Get().RemoveChangedCut(*this);
    // Cleared so that the next OnEnable can queue the cut again; NoteChange does nothing while
    // this is set.
    isNoted_ = false;
    Navigation::Get().RemoveCut(this);
}

void NavCut::Apply() {
    isNoted_ = false;
    Vec3 place = Vec3(GetNode().WorldMatrix()[3]);  // reading it is what makes the next move known
    // A size of 4 by 2 is sent as half sizes 2 and 1.
    Navigation::Get().SetCut(this, {{place.x, place.z}, size_ * 0.5f, GetNode().Yaw()}, graphs_, isWidened_);
}

void NavCut::DescribeFields(Fields& fields) {
    fields.Add("size", &NavCut::size_);
    fields.Add("graphs", &NavCut::graphs_);
    fields.Add("widened", &NavCut::isWidened_);
}

REGISTER_COMPONENT(NavCut);

}  // namespace engine
