#include "data/blackboard/ShareBB_Value.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/blackboard/ShareBB_Table.h"
#include "engine/net/Wire.h"

namespace fg {
namespace {

// The stored form has its own rules: whole numbers take four bytes, the lowest first, as all our machines hold them.

template <class Number>
void PutNumber(WireWriter& writer, Number number) {
    writer.Bytes({reinterpret_cast<const char*>(&number), sizeof(number)});
}

template <class Number>
void TakeNumber(WireReader& reader, Number& number) {
    std::string_view bytes = reader.Bytes(sizeof(number));
    if (!bytes.empty()) std::memcpy(&number, bytes.data(), sizeof(number));
}

template <class T, int kType>
std::string Encode(const T& value) {
    WireWriter writer;
    if constexpr (kType == BBValue_Bytes::kRecordDataType) {
        return value;
    } else if constexpr (std::is_same_v<T, ResourceAmounts> || std::is_same_v<T, Struct_AnA_Info>) {
        return value.ToBytes();
    } else if constexpr (std::is_same_v<T, std::vector<Struct_CustomBtn_EachInfo>>) {
        return CustomBtnListToBytes(value);
    } else if constexpr (std::is_same_v<T, std::vector<std::string>>) {
        PutNumber(writer, static_cast<int32_t>(value.size()));
        for (const std::string& text : value) writer(text);
    } else if constexpr (std::is_same_v<T, IVec3>) {
        for (int i = 0; i < 3; ++i) PutNumber(writer, value[i]);
    } else if constexpr (std::is_integral_v<T> && sizeof(T) == 4) {
        PutNumber(writer, value);
    } else {
        writer(value);
    }
    return writer.Take();
}

/// False when the bytes are something else.
template <class T, int kType>
bool Decode(std::string_view bytes, T& value) {
    WireReader reader(bytes);
    if constexpr (kType == BBValue_Bytes::kRecordDataType) {
        value = bytes;
        return true;
    } else if constexpr (std::is_same_v<T, ResourceAmounts>) {
        value = ResourceAmounts::FromBytes(bytes);
        return true;
    } else if constexpr (std::is_same_v<T, std::vector<Struct_CustomBtn_EachInfo>>) {
        value = CustomBtnListFromBytes(bytes);
        return true;
    } else if constexpr (std::is_same_v<T, Struct_AnA_Info>) {
        std::optional<Struct_AnA_Info> read = Struct_AnA_Info::FromBytes(bytes);
        if (read) value = *read;
        return read.has_value();
    } else if constexpr (std::is_same_v<T, std::vector<std::string>>) {
        int32_t count = 0;
        TakeNumber(reader, count);
        if (count < 0) return false;
        for (int32_t i = 0; i < count && !reader.HasFailed(); ++i) value.push_back(reader.Get<std::string>());
    } else if constexpr (std::is_same_v<T, IVec3>) {
        for (int i = 0; i < 3; ++i) TakeNumber(reader, value[i]);
    } else if constexpr (std::is_integral_v<T> && sizeof(T) == 4) {
        TakeNumber(reader, value);
    } else {
        reader(value);
    }
    return reader.IsComplete();
}

}  // namespace

void ShareBB_Value::RemoveFromTable() {
    if (table_) table_->Remove(*this);
}

bool ShareBB_Value::ApplyBytes(std::string_view bytes) {
    if (!Read(bytes)) {
        FGLog::LogError("The record {} of type {} got bytes that are none", recordKey_, RecordDataType());
        return false;
    }
    NotifyChanged();
    return true;
}

void ShareBB_Value::NotifyChanged() {
    Ref<ShareBB_Value> self = this;  // a listener may remove it
    onChanged();
    if (!self || !table_) return;
    if (changedNotice_.empty()) changedNotice_ = Notices::PropertySet(recordKey_);
    FarrowgateFacade::NOTIFY().Broadcast(changedNotice_, this);
}

void ShareBB_Value::Publish() {
    if (table_) table_->SendChange(*this);
    NotifyChanged();
}

template <class T, int kType>
std::string ShareBB_TypedValue<T, kType>::ToBytes() const {
    return Encode<T, kType>(value_);
}

template <class T, int kType>
bool ShareBB_TypedValue<T, kType>::Read(std::string_view bytes) {
    T value{};
    if (!Decode<T, kType>(bytes, value)) return false;
    value_ = std::move(value);
    return true;
}

std::unique_ptr<ShareBB_Value> MakeShareBBValue(int recordDataType) {
    switch (recordDataType) {
        case ShareBB_Bool::kRecordDataType:
            return std::make_unique<ShareBB_Bool>();
        case ShareBB_Int::kRecordDataType:
            return std::make_unique<ShareBB_Int>();
        case ShareBB_UInt::kRecordDataType:
            return std::make_unique<ShareBB_UInt>();
        case ShareBB_Float::kRecordDataType:
            return std::make_unique<ShareBB_Float>();
        case ShareBB_String::kRecordDataType:
            return std::make_unique<ShareBB_String>();
        case BBValue_StringList::kRecordDataType:
            return std::make_unique<BBValue_StringList>();
        case ShareBB_Resource::kRecordDataType:
            return std::make_unique<ShareBB_Resource>();
        case ShareBB_Vector2::kRecordDataType:
            return std::make_unique<ShareBB_Vector2>();
        case ShareBB_Vector3::kRecordDataType:
            return std::make_unique<ShareBB_Vector3>();
        case ShareBB_Vector3Int::kRecordDataType:
            return std::make_unique<ShareBB_Vector3Int>();
        case ShareBB_CustomBtnList::kRecordDataType:
            return std::make_unique<ShareBB_CustomBtnList>();
        case BBValue_Struct::kRecordDataType:
            return std::make_unique<BBValue_Struct>();
        case BBValue_Bytes::kRecordDataType:
            return std::make_unique<BBValue_Bytes>();
    }
    FGLog::LogError("Error_97586: {}", recordDataType);
    return nullptr;
}

}  // namespace fg
