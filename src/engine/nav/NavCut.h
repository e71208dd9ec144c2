#pragma once
#include "engine/nav/NavMesh.h"
#include "engine/objects/Component.h"

namespace engine {

class Fields;

/// Takes a rectangle of ground away where its node stands, for as long as it is enabled; it moves and turns along.
class NavCut final : public Component {
  public:
    static void DescribeFields(Fields& fields);

    Vec2 Size() const { return size_; }
    void SetSize(Vec2 size);  ///< along x and z
    /// The names of the graphs that it cuts; none means all.
    void SetGraphs(std::vector<std::string> graphs);
    /// Whether it keeps walkers off by the graph's agent radius, like the ground's own edges do. It does at first.
    void SetWidened(bool isWidened);

    void OnEnable() override { NoteChange(); }
    void OnDisable() override;
    void OnMoved() override { NoteChange(); }

    /// For Navigation, which collects the changes.
    void Apply();

  private:
    void NoteChange();

    Vec2 size_{1};
    std::vector<std::string> graphs_;
    bool isWidened_ = true;
    bool isNoted_ = false;
};

}  // namespace engine
