#include "data/blackboard/FGBlackboardRegistry.h"

namespace fg {

ShareBB_Table& FGBlackboardRegistry::GetOrCreate(const std::string& tableName) {
    std::unique_ptr<ShareBB_Table>& table = tables_[tableName];
    if (!table) table = std::make_unique<ShareBB_Table>(dbType_, tableName, sender_);
    return *table;
}

ShareBB_Table* FGBlackboardRegistry::TryGet(std::string_view tableName) const {
    auto found = tables_.find(tableName);
    return found == tables_.end() ? nullptr : found->second.get();
}

ShareBB_Table* FGBlackboardRegistry::TryGet(const HashedName& tableName) const {
    auto found = tables_.find(tableName);
    return found == tables_.end() ? nullptr : found->second.get();
}

bool FGBlackboardRegistry::Rename(std::string_view oldName, const std::string& newName) {
    auto found = tables_.find(oldName);
    if (found == tables_.end() || Contains(newName)) return false;
    auto entry = tables_.extract(found);
    entry.key() = newName;
    tables_.insert(std::move(entry));
    return true;
}

std::unique_ptr<ShareBB_Table> FGBlackboardRegistry::Take(std::string_view tableName) {
    auto found = tables_.find(tableName);
    if (found == tables_.end()) return nullptr;
    std::unique_ptr<ShareBB_Table> table = std::move(tables_.extract(found).mapped());
    table->EndSending();  // other peers would make it anew
    return table;
}

void FGBlackboardRegistry::ForEach(const std::function<void(ShareBB_Value&)>& action) const {
    for (const auto& [name, table] : tables_) table->ForEach(action);
}

}  // namespace fg
