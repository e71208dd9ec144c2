#pragma once
#include <string>

#include "play/deeds/Deed.h"

namespace fg {

class EconomyManager;
class OSOPropertyReader;
class ShareBB_ResourceStore;
struct Struct_DeadNotifyInfo;

/// What things cost a side, whether it can pay, and the payment: the one gate for whatever must be paid. Of a price,
/// gold to honour is paid; power and population below 0 must be free, and stay with what is built.
class EconomyCostChecker : public Trackable, public DeedPayer {
  public:
    EconomyCostChecker(OSOPropertyReader& properties, EconomyManager& economy, ShareBB_ResourceStore& store)
        : properties_(properties), economy_(economy), store_(store) {}

    /// Of so many more of these, each of which makes the next one dearer.
    ResourceAmounts GetCostFor(const std::string& influenceID, const std::string& metaID, int count = 1) const;
    /// Of the next level: all that is used up, and what it needs more of power and people.
    ResourceAmounts GetUpgradeCost(const std::string& fromMetaID, const std::string& toMetaID) const;

    /// The text that says what is missing first; null when nothing is.
    const char* Shortage(const std::string& influenceID, const ResourceAmounts& cost) const;
    bool HasEnough(const std::string& influenceID, const ResourceAmounts& cost) const {
        return !Shortage(influenceID, cost);
    }
    /// On the host, after HasEnough.
    void Pay(const std::string& influenceID, const ResourceAmounts& cost);

    /// What comes back from a building that its player pulls down: half of its price, which a script may have set.
    ResourceAmounts GetRefund(const std::string& instanceID, const std::string& metaID) const;
    /// From now on it does. On the host.
    void RefundDemolished();

    const char* Refusal(const PlayerVo& who, const ResourceAmounts& price) const override {
        return Shortage(who.influenceID, price);
    }
    void Pay(const PlayerVo& who, const ResourceAmounts& price) override { Pay(who.influenceID, price); }
    /// Counts people, power and what one more of a kind costs, after a payment.
    void Settle() override;

  private:
    void OnDead(const Struct_DeadNotifyInfo& dead);
    ResourceAmounts DesignCost(const std::string& metaID) const;

    OSOPropertyReader& properties_;
    EconomyManager& economy_;
    ShareBB_ResourceStore& store_;
    bool isUnsettled_ = false;
};

}  // namespace fg
