#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/ComponentType.h"

namespace fg {

class CampaignLevelMap;

/// A level on the campaign's board. Its node has the id of the level's map as its name, and its place among the others.
class Mono_SingleGame_EachLevel final : public Component {
  public:
    static void DescribeFields(Fields& fields);

    int Index() const { return GetNode().SiblingIndex(); }
    const std::string& MapID() const { return GetNode().Name(); }

    /// Takes the look that fits what the player has won.
    void Initialize(CampaignLevelMap& map);

    void OnCreate() override;

  private:
    Part<Node> open_, lock_, won_, held_, arrow_;
    Ref<CampaignLevelMap> map_;
    bool isOpen_ = false;
};

}  // namespace fg
