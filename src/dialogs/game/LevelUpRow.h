#pragma once
#include "play/deeds/NetMsg_ClientRequest_AnA_LevelUp.h"
#include "ui/widget/FGScrollList.h"

namespace fg {

class OSOHost;

/// What can be made stronger in the endless game, its level and the price of the next one. A tap on its picture leads
/// to it.
class LevelUpRow final : public ListCell {
  public:
    using LevelUp = NetMsg_ClientRequest_AnA_LevelUp;

    /// The building at which it is bought; null for the player's hero.
    explicit LevelUpRow(OSOHost* building);

    void Refresh() override;
    int SortOrder() const override { return order_; }

    const LevelUp& What() const { return what_; }

    Event<> onLevelChanged;  ///< not for the armour of all buildings, which is told as Notices::kAnAChanged
    Event<> onBought;        ///< with a tap

  private:
    std::string MetaID() const;
    std::string Name() const;
    /// Null while it isn't on the map.
    OSOHost* Object() const;
    void Watch(Event<>& level);
    void ShowPlace();
    void Buy();

    Ref<OSOHost> building_;
    const LevelUp what_;
    int order_ = 0;
    int wishedLevel_ = 0;  ///< that it has once the host has granted all that was asked for
};

}  // namespace fg
