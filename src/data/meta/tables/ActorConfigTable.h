#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "data/meta/tables/MetaDerivedIndexes.h"
#include "engine/base/Service.h"
#include "engine/base/StringHash.h"

namespace fg {

/// Everything that exists in this world and what it can do. Read once, when the program starts, and never changed.
///
///     const IBuildSizeMeta* size = ActorConfigTable::Get().TryGet<IBuildSizeMeta>("House_Lv1");
class ActorConfigTable : public Service<ActorConfigTable> {
  public:
    static constexpr const char* kFile = "Meta/ActorConfig.bytes";

    /// Throws std::runtime_error when the packed tables are missing, unreadable, or name an id twice.
    ActorConfigTable();
    /// For tests and tools, from records of their own.
    explicit ActorConfigTable(MetaTableSet tables);

    using Service<ActorConfigTable>::Get;

    /// By a record's kind or by what it is asked for (MetaInterfaces.h). Null, and logged, when there is no such one.
    template <class T>
    const T* Get(std::string_view metaID) const {
        auto found = index_.find(StringHash(metaID));
        const T* record = found == index_.end() ? nullptr : dynamic_cast<const T*>(found->second);
        if (!record) LogMissing(metaID, found != index_.end(), typeid(T));
        return record;
    }
    /// The same, but nothing is logged.
    template <class T>
    const T* TryGet(std::string_view metaID) const {
        return TryGetByHash<T>(StringHash(metaID));
    }
    template <class T>
    const T* TryGetByHash(int32_t metaIDHash) const {
        auto found = index_.find(metaIDHash);
        return found == index_.end() ? nullptr : dynamic_cast<const T*>(found->second);
    }

    /// The id itself or the one that has it as an alias; null when nothing is called so. Slow, for ids that people
    /// type.
    const std::string* ResolveMetaID(std::string_view id) const;

    /// All levels of a building share it; empty for what isn't built.
    const std::string& BuildTagOf(std::string_view metaID) const;

    const MetaTableSet& Tables() const { return tables_; }
    const MetaDerivedIndexes& Derived() const { return derived_; }
    /// All that have an id, kind after kind.
    const std::vector<const MetaRecord*>& Records() const { return records_; }

  private:
    void Index();
    static void LogMissing(std::string_view metaID, bool isOfOtherKind, const std::type_info& kind);

    MetaTableSet tables_;
    MetaDerivedIndexes derived_;
    std::vector<const MetaRecord*> records_;
    std::unordered_map<int32_t, const MetaRecord*> index_;
    std::unordered_map<int32_t, const std::string*> buildTags_;
};

}  // namespace fg
