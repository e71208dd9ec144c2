#include "dialogs/game/LevelGains.h"

#include <cmath>

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/BuildingPropertyDefaults.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/text/Texts.h"
#include "play/construction/BuildOffer.h"
#include "play/economy/EconomyManager.h"

namespace fg {
namespace {

/// Where no game runs, all is as in the tables. Null where one does.
std::unique_ptr<OSOPropertyReader> UsualProperties() {
    if (GameFacade::Find<OSOPropertyReader>()) return nullptr;
    auto usual = std::make_unique<OSOPropertyReader>();
    BuildingPropertyDefaults::ApplySpecials(*usual);
    BuildingPropertyDefaults::ApplyAll(*usual);
    return usual;
}

/// Tells what changes from one level to another, a line for each number; without a `from`, what the other one has.
class Comparison {
  public:
    Comparison(const std::string& from, const std::string& to, const std::string& instance)
        : hasBefore_(!from.empty()), from_(from), to_(to), instance_(instance) {}

    /// The number that `part` takes from a property.
    template <class Value, class Part>
    void Add(const char* name, const PropertyKey<Value>& key, Part part) {
        const bool isNew = key.text == Properties::kMaxBlood.text;  // each level begins with a life of its own
        const HashedName instance = isNew ? HashedName("") : instance_;
        const auto read = [&](const HashedName& metaID) {
            const auto value = properties_.TryGet<typename Value::Type>(key, instance, metaID);
            return value ? static_cast<float>(part(*value)) : 0;
        };
        Add(name, hasBefore_ ? read(from_) : 0, read(to_));
    }
    template <class Value>
    void Add(const char* name, const PropertyKey<Value>& key) {
        Add(name, key, [](auto value) { return value; });
    }
    /// The seconds from the beginning of one attack to that of the next.
    void AddPeriod(const char* name) {
        const auto read = [&](const HashedName& metaID) {
            float seconds = 0;
            for (const auto* key : {&Properties::kAttackDuration, &Properties::kCooldown})
                seconds += properties_.TryGet<float>(*key, instance_, metaID).value_or(0);
            return std::round(seconds * 10) / 10;
        };
        Add(name, read(from_), read(to_));
    }
    /// The same number of each soldier whom a barracks sends out.
    void AddOfSoldiers(const char* name, const PropertyKey<ShareBB_Int>& key) {
        const auto read = [&](const HashedName& metaID) {
            const auto soldier = properties_.TryGet<std::string>(Properties::kSummonUnitMetaID, instance_, metaID);
            return static_cast<float>(soldier ? properties_.TryGet(key, "", *soldier).value_or(0) : 0);
        };
        Add(name, read(from_), read(to_));
    }
    void Add(const char* name, float before, float now) {
        if (before == now) return;
        if (text_.empty()) main_ = fmt::format("{} {} <icon=arrow-right> {}", Texts::Get().Find(name), before, now);
        text_ += fmt::format("{}{} ", text_.empty() ? "" : "\n", Texts::Get().Find(name));
        if (hasBefore_) text_ += fmt::format("<color=muted>{}</color> <icon=arrow-right> ", before);
        text_ += fmt::format("<color={}>{}</color>", now < 0 ? "bad" : "good", now);
    }
    const std::string& Text() const { return text_; }
    const std::string& Main() const { return main_; }  ///< the first line without colours

  private:
    std::unique_ptr<OSOPropertyReader> usual_ = UsualProperties();
    const OSOPropertyReader& properties_ = usual_ ? *usual_ : *GameFacade::Find<OSOPropertyReader>();
    const bool hasBefore_;
    const HashedName from_, to_, instance_;
    std::string text_, main_;
};

const IBuildLevelMeta* FindHomebase(const std::string& metaID) {
    const auto* record = ActorConfigTable::Get().TryGet<IBuildLevelMeta>(metaID);
    return record && record->BuildTag().starts_with("Homebase") ? record : nullptr;
}

/// How far its towers can be upgraded matters more than its life.
bool IsTreasury(const std::string& metaID) {
    const IBuildLevelMeta* homebase = FindHomebase(metaID);
    return homebase && homebase->BuildTag() == "Homebase_TD";
}

/// What a higher home base brings to the other buildings.
std::string DescribeHomebase(int from, int to) {
    std::string text = fmt::format("{} <color=muted>{}</color> <icon=arrow-right> <color=good>{}</color>",
                                   Texts::Get().Find("Gain/OtherLevels"), from, to);
    std::string names;
    for (const std::string& metaID : BuildOffer::NewBuildings(to))
        names += (names.empty() ? "" : Texts::Get().Find("List/Comma")) + MetaI18N::GetMetaDisplayName(metaID, false);
    if (!names.empty())
        text += fmt::format("\n{} <color=good>{}</color>", Texts::Get().Find("Gain/NewBuildings"), names);
    return text;
}

/// The most important one comes first: that is the main change.
Comparison Compare(const std::string& from, const std::string& to, const OSOHost* building) {
    Comparison levels(from, to, building ? building->Container().OSO_InstanceID() : "");
    levels.Add("Gain/Damage", Properties::kDamage);
    levels.Add("Gain/Range", Properties::kAttackRange, [](Vec2 range) { return range.y; });
    levels.Add("Gain/Force", Properties::kPhysicForcePower);
    if (!from.empty()) levels.AddPeriod("Gain/Cooldown");
    levels.Add("Gain/Soldiers", Properties::kSummonUnitNum);
    levels.AddOfSoldiers("Gain/SoldierDamage", Properties::kDamage);
    levels.AddOfSoldiers("Gain/SoldierLife", Properties::kMaxBlood);
    levels.Add("Gain/People", Properties::kMaintain, [](const ResourceAmounts& daily) { return daily.population; });
    if (building) {
        const auto gold = [&](const std::string& metaID) {
            return std::nearbyint(EconomyManager::GetDailyGoldOf(*building, metaID));
        };
        levels.Add("Gain/Gold", gold(from), gold(to));
    } else {
        levels.Add("Gain/Gold", Properties::kMaintain, [](const ResourceAmounts& daily) { return daily.gold; });
    }
    levels.Add("Gain/Power", Properties::kMaintain, [](const ResourceAmounts& daily) { return daily.power; });
    levels.Add("Gain/Treasury", Properties::kMaxStored, [](const ResourceAmounts& most) { return most.gold; });
    levels.Add("Gain/Store", Properties::kMaxStored, [](const ResourceAmounts& most) { return most.wood; });
    levels.Add("Gain/Life", Properties::kMaxBlood);
    return levels;
}

}  // namespace

std::string LevelGains::Describe(const std::string& fromMetaID, const std::string& toMetaID, const OSOHost* building) {
    const std::string levels = Compare(fromMetaID, toMetaID, building).Text();
    const IBuildLevelMeta *before = FindHomebase(fromMetaID), *now = FindHomebase(toMetaID);
    if (!before || !now) return levels;
    return levels + (levels.empty() ? "" : "\n") + DescribeHomebase(before->Level(), now->Level());
}

std::string LevelGains::Main(const std::string& fromMetaID, const std::string& toMetaID, const OSOHost& building) {
    if (!IsTreasury(toMetaID)) return Compare(fromMetaID, toMetaID, &building).Main();
    return fmt::format("{} {} <icon=arrow-right> {}", Texts::Get().Find("Gain/TowerLevels"),
                       FindHomebase(fromMetaID)->Level(), FindHomebase(toMetaID)->Level());
}

}  // namespace fg
