#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "data/blackboard/FGBlackboardRegistry.h"

namespace fg {

/// The properties of everything in a running game: one object's own, those of all of its kind, of all levels of the
/// building, and the game's. The nearest one that is set counts.
///
///     float range = properties.TryGet(Properties::kViewRange, instanceID, metaID).value_or(7);
class OSOPropertyReader {
  public:
    // As saves and peers number them
    enum DBType { kGlobal = 1, kTag = 2, kMeta = 3, kInstance = 4 };

    /// Every change goes to `sender`, for the other peers.
    explicit OSOPropertyReader(const ShareBB_Table::Sender& sender = {})
        : instanceTables(kInstance, sender),
          metaTables(kMeta, sender),
          tagTables(kTag, sender),
          globalTable(kGlobal, "GlobalTable", sender) {}

    FGBlackboardRegistry instanceTables;  ///< by OSO_InstanceID
    FGBlackboardRegistry metaTables;      ///< by MetaID
    FGBlackboardRegistry tagTables;       ///< by the tag that all levels of a building share
    ShareBB_Table globalTable;

    /// Nothing when none is set; an empty id leaves its table out. Numbers, and yes or no, are read as the type that is
    /// asked for, whatever they were set as. A value of quite another kind, such as a broken save or a script may have
    /// set, is logged and doesn't count.
    template <class T>
    std::optional<T> TryGet(std::string_view key, std::string_view instanceID, std::string_view metaID) const {
        return ReadNearest<T>(key, instanceID, metaID);
    }
    /// For whoever asks often.
    template <class T>
    std::optional<T> TryGet(const HashedName& key, const HashedName& instanceID, const HashedName& metaID) const {
        return ReadNearest<T>(key, instanceID, metaID);
    }
    template <class Value>
    auto TryGet(const PropertyKey<Value>& key, std::string_view instanceID, std::string_view metaID) const {
        return TryGet<typename Value::Type>(key.text, instanceID, metaID);
    }

    /// Of one of the four types; null for another, and for the registries' tables that don't exist and aren't to be
    /// made.
    ShareBB_Table* FindTable(int dbType, const std::string& tableKey, bool isMade);
    void ForEach(const std::function<void(ShareBB_Value&)>& action) const;

  private:
    template <class T, class Name>
    std::optional<T> ReadNearest(const Name& key, const Name& instanceID, const Name& metaID) const;
    /// Null when the thing has no levels, or they share nothing.
    const ShareBB_Table* TagTableOf(std::string_view metaID) const;
    /// As bool, int, float, a text, Vec2, Vec3, IVec3, ResourceAmounts, a list of texts or of buttons, Struct_AnA_Info.
    template <class T>
    std::optional<T> Read(const ShareBB_Value& value) const;

    mutable LogLimit complaints_;  // some properties are read every frame
};

template <class T, class Name>
std::optional<T> OSOPropertyReader::ReadNearest(const Name& key, const Name& instanceID, const Name& metaID) const {
    const auto read = [&](const ShareBB_Table* table) -> std::optional<T> {
        const ShareBB_Value* value = table ? table->Get(key) : nullptr;
        return value ? Read<T>(*value) : std::nullopt;
    };
    std::optional<T> found;
    if (!NameEqual::Text(instanceID).empty()) found = read(instanceTables.TryGet(instanceID));
    const std::string_view kind = NameEqual::Text(metaID);
    if (!found && !kind.empty()) found = read(metaTables.TryGet(metaID));
    if (!found && !kind.empty()) found = read(TagTableOf(kind));
    return found ? found : read(&globalTable);
}

}  // namespace fg
