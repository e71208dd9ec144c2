#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/Common.h"
#include "data/schema/AnAInfo.h"
#include "data/schema/CustomBtnInfo.h"
#include "data/schema/ResourceAmounts.h"
#include "engine/base/Math.h"
#include "engine/objects/Callback.h"

namespace fg {

class ShareBB_Table;

/// One variable of a blackboard. A change calls `onChanged`, is told as Notices::PropertySet, and goes to the
/// other peers; a removal is told as Notices::PropertyRemoved. Both are told with the ShareBB_Value*.
class ShareBB_Value : public Trackable {
  public:
    Event<> onChanged;

    const std::string& RecordKey() const { return recordKey_; }
    /// Null for a value that no table holds.
    ShareBB_Table* Table() const { return table_; }
    void RemoveFromTable();

    /// The number by which saves and peers know its kind.
    virtual int RecordDataType() const = 0;
    /// As saves and peers get it.
    virtual std::string ToBytes() const = 0;
    /// From a save or a peer: tells listeners, but not the peers again. False, and unchanged, for broken bytes.
    bool ApplyBytes(std::string_view bytes);

  protected:
    virtual bool Read(std::string_view bytes) = 0;
    /// Sends the change to the peers, and then tells it here, so that it arrives before what follows from it.
    void Publish();

  private:
    friend class ShareBB_Table;
    void NotifyChanged();

    ShareBB_Table* table_ = nullptr;
    std::string recordKey_;
    std::string changedNotice_;  ///< made for its first change
};

/// A value of one type. A number that is set to what it is already changes nothing; everything else is told anew.
template <class T, int kType>
class ShareBB_TypedValue final : public ShareBB_Value {
  public:
    using Type = T;
    static constexpr int kRecordDataType = kType;

    const T& Value() const { return value_; }
    void SetValue(T value) {
        if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) {
            if (value == value_) return;
        }
        value_ = std::move(value);
        Publish();
    }

    int RecordDataType() const override { return kType; }
    std::string ToBytes() const override;

  protected:
    bool Read(std::string_view bytes) override;

  private:
    T value_{};
};

using ShareBB_Bool = ShareBB_TypedValue<bool, 1>;
using ShareBB_Int = ShareBB_TypedValue<int32_t, 2>;
using ShareBB_UInt = ShareBB_TypedValue<uint32_t, 3>;
using ShareBB_Float = ShareBB_TypedValue<float, 4>;
using ShareBB_String = ShareBB_TypedValue<std::string, 5>;
using BBValue_StringList = ShareBB_TypedValue<std::vector<std::string>, 6>;
using ShareBB_Resource = ShareBB_TypedValue<ResourceAmounts, 7>;
using ShareBB_Vector2 = ShareBB_TypedValue<Vec2, 8>;
using ShareBB_Vector3 = ShareBB_TypedValue<Vec3, 9>;
using ShareBB_Vector3Int = ShareBB_TypedValue<IVec3, 10>;
using ShareBB_CustomBtnList = ShareBB_TypedValue<CustomBtnList, 11>;
using BBValue_Struct = ShareBB_TypedValue<Struct_AnA_Info, 12>;
using BBValue_Bytes = ShareBB_TypedValue<std::string, 13>;

/// A new value of the kind with this number, for no table yet; null, and logged, when there is no such kind.
std::unique_ptr<ShareBB_Value> MakeShareBBValue(int recordDataType);

}  // namespace fg
