#pragma once
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "data/blackboard/PropertyKey.h"
#include "data/blackboard/ShareBB_Value.h"

namespace fg {

/// The variables of one thing, by name:
///
///     table.GetOrCreate<ShareBB_Int>("Key_Level").SetValue(3);
class ShareBB_Table {
  public:
    /// Gets every change made here, for the other peers.
    using Sender = Callback<ShareBB_Value&>;

    /// The type says which registry the table belongs to; saves and peers know the table by type and key.
    ShareBB_Table(int dbType, std::string tableKey, Sender sender = {})
        : dbType_(dbType), tableKey_(std::move(tableKey)), sender_(std::move(sender)) {}
    /// Tells the removal of every value.
    ~ShareBB_Table();
    ShareBB_Table(const ShareBB_Table&) = delete;
    ShareBB_Table& operator=(const ShareBB_Table&) = delete;

    int DBType() const { return dbType_; }
    const std::string& TableKey() const { return tableKey_; }

    /// A new value is told to nobody. Throws std::logic_error when the key has a value of another kind.
    template <class Value>
    Value& GetOrCreate(std::string_view recordKey);
    /// The same, but a value of another kind, such as a broken save has, makes room for a new one.
    template <class Value>
    Value& GetOrCreate(const PropertyKey<Value>& key);
    /// Null when there is none; throws like GetOrCreate.
    template <class Value>
    Value* TryGet(std::string_view recordKey) const;
    /// Null also for a value of another kind.
    template <class Value>
    Value* TryGet(const PropertyKey<Value>& key) const {
        ShareBB_Value* value = Get(key);
        return value && value->RecordDataType() == Value::kRecordDataType ? static_cast<Value*>(value) : nullptr;
    }
    ShareBB_Value* Get(std::string_view recordKey) const;
    ShareBB_Value* Get(const HashedName& recordKey) const;
    bool Contains(std::string_view recordKey) const { return Get(recordKey) != nullptr; }

    /// Throws std::logic_error when the key has a value already.
    ShareBB_Value& Add(std::string_view recordKey, std::unique_ptr<ShareBB_Value> value);
    void Remove(ShareBB_Value& value);

    /// From now on changes stay here.
    void EndSending() { sender_ = {}; }

    /// The action may change values, not add or remove them.
    void ForEach(const std::function<void(ShareBB_Value&)>& action) const;

  private:
    friend class ShareBB_Value;

    void SendChange(ShareBB_Value& value) const { sender_(value); }
    static void NotifyRemoved(ShareBB_Value& value);
    static void CheckKind(const ShareBB_Value& value, int wanted);

    int dbType_;
    std::string tableKey_;
    Sender sender_;
    NameMap<std::unique_ptr<ShareBB_Value>> records_;
};

template <class Value>
Value* ShareBB_Table::TryGet(std::string_view recordKey) const {
    ShareBB_Value* value = Get(recordKey);
    if (value) CheckKind(*value, Value::kRecordDataType);
    return static_cast<Value*>(value);
}

template <class Value>
Value& ShareBB_Table::GetOrCreate(std::string_view recordKey) {
    if (Value* value = TryGet<Value>(recordKey)) return *value;
    return static_cast<Value&>(Add(recordKey, std::make_unique<Value>()));
}

template <class Value>
Value& ShareBB_Table::GetOrCreate(const PropertyKey<Value>& key) {
    ShareBB_Value* value = Get(key);
    if (value && value->RecordDataType() == Value::kRecordDataType) return static_cast<Value&>(*value);
    if (value) Remove(*value);
    return static_cast<Value&>(Add(key.text, std::make_unique<Value>()));
}

}  // namespace fg
