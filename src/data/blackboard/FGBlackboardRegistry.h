#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "data/blackboard/ShareBB_Table.h"

namespace fg {

/// The tables of one type, by name: those of all scene objects, for one.
class FGBlackboardRegistry {
  public:
    explicit FGBlackboardRegistry(int dbType, ShareBB_Table::Sender sender = {})
        : dbType_(dbType), sender_(std::move(sender)) {}

    int DBType() const { return dbType_; }

    ShareBB_Table& GetOrCreate(const std::string& tableName);
    /// Null when there is none.
    ShareBB_Table* TryGet(std::string_view tableName) const;
    ShareBB_Table* TryGet(const HashedName& tableName) const;
    bool Contains(std::string_view tableName) const { return TryGet(tableName) != nullptr; }

    /// The table keeps its own key. False, and nothing changes, when there is no such table or the new name is taken.
    bool Rename(std::string_view oldName, const std::string& newName);
    /// False when there is none. Tells the removal of every value.
    bool Remove(std::string_view tableName) { return Take(tableName) != nullptr; }
    /// For a table that somebody may still be changing: from now on nobody finds it here. Null when there is none.
    std::unique_ptr<ShareBB_Table> Take(std::string_view tableName);

    /// Every value of every table. The action may change values, not add or remove any.
    void ForEach(const std::function<void(ShareBB_Value&)>& action) const;

  private:
    int dbType_;
    ShareBB_Table::Sender sender_;
    NameMap<std::unique_ptr<ShareBB_Table>> tables_;
};

}  // namespace fg
