#include "data/blackboard/ShareBB_Table.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"

namespace fg {

ShareBB_Table::~ShareBB_Table() {
    // Listeners may still look into the table, but find nothing there.
    for (auto& [key, value] : std::exchange(records_, {})) NotifyRemoved(*value);
}

ShareBB_Value* ShareBB_Table::Get(std::string_view recordKey) const {
    auto found = records_.find(recordKey);
    return found == records_.end() ? nullptr : found->second.get();
}

ShareBB_Value* ShareBB_Table::Get(const HashedName& recordKey) const {
    auto found = records_.find(recordKey);
    return found == records_.end() ? nullptr : found->second.get();
}

ShareBB_Value& ShareBB_Table::Add(std::string_view recordKey, std::unique_ptr<ShareBB_Value> value) {
    auto [record, isNew] = records_.try_emplace(std::string(recordKey), std::move(value));
    if (!isNew) throw std::logic_error(fmt::format("{} has a record {} already", tableKey_, recordKey));
    record->second->table_ = this;
    record->second->recordKey_ = recordKey;
    return *record->second;
}

void ShareBB_Table::Remove(ShareBB_Value& value) {
    if (Get(value.recordKey_) != &value) {
        FGLog::LogError("Error_66040");
        return;
    }
    auto record = records_.extract(value.recordKey_);
    NotifyRemoved(value);
}

void ShareBB_Table::NotifyRemoved(ShareBB_Value& value) {
    FarrowgateFacade::NOTIFY().Broadcast(Notices::PropertyRemoved(value.recordKey_), &value);
    value.table_ = nullptr;
}

void ShareBB_Table::CheckKind(const ShareBB_Value& value, int wanted) {
    if (value.RecordDataType() == wanted) return;
    throw std::logic_error(fmt::format("The record {} of {} has type {}, not {}", value.RecordKey(),
                                       value.Table()->TableKey(), value.RecordDataType(), wanted));
}

void ShareBB_Table::ForEach(const std::function<void(ShareBB_Value&)>& action) const {
    for (const auto& [key, value] : records_) action(*value);
}

}  // namespace fg
