#include "data/meta/objects/OSOPropertyReader.h"

#include "core/FGLog.h"
#include "data/meta/tables/ActorConfigTable.h"

namespace fg {

const ShareBB_Table* OSOPropertyReader::TagTableOf(std::string_view metaID) const {
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    return tag.empty() ? nullptr : tagTables.TryGet(tag);
}

template <class T>
std::optional<T> OSOPropertyReader::Read(const ShareBB_Value& value) const {
    const auto as = [&]<class Value>(const Value*) -> std::optional<T> {
        const auto& held = static_cast<const Value&>(value).Value();
        using Held = std::decay_t<decltype(held)>;
        if constexpr (std::is_same_v<T, Held>) {
            return held;
        } else if constexpr (std::is_same_v<T, bool> && std::is_arithmetic_v<Held>) {
            return held != Held();
        } else if constexpr (std::is_arithmetic_v<T> && std::is_arithmetic_v<Held>) {
            return static_cast<T>(held);
        } else {
            const LogLimit::Use limited(complaints_);
            FGLog::LogError("{} is set to a value of another kind, {}, which doesn't count", value.RecordKey(),
                            value.RecordDataType());
            return std::nullopt;
        }
    };
    switch (value.RecordDataType()) {
        case ShareBB_Bool::kRecordDataType:
            return as(static_cast<ShareBB_Bool*>(nullptr));
        case ShareBB_Int::kRecordDataType:
            return as(static_cast<ShareBB_Int*>(nullptr));
        case ShareBB_UInt::kRecordDataType:
            return as(static_cast<ShareBB_UInt*>(nullptr));
        case ShareBB_Float::kRecordDataType:
            return as(static_cast<ShareBB_Float*>(nullptr));
        case ShareBB_String::kRecordDataType:
            return as(static_cast<ShareBB_String*>(nullptr));
        case BBValue_StringList::kRecordDataType:
            return as(static_cast<BBValue_StringList*>(nullptr));
        case ShareBB_Resource::kRecordDataType:
            return as(static_cast<ShareBB_Resource*>(nullptr));
        case ShareBB_Vector2::kRecordDataType:
            return as(static_cast<ShareBB_Vector2*>(nullptr));
        case ShareBB_Vector3::kRecordDataType:
            return as(static_cast<ShareBB_Vector3*>(nullptr));
        case ShareBB_Vector3Int::kRecordDataType:
            return as(static_cast<ShareBB_Vector3Int*>(nullptr));
        case ShareBB_CustomBtnList::kRecordDataType:
            return as(static_cast<ShareBB_CustomBtnList*>(nullptr));
        case BBValue_Struct::kRecordDataType:
            return as(static_cast<BBValue_Struct*>(nullptr));
        default:
            return as(static_cast<BBValue_Bytes*>(nullptr));
    }
}

template std::optional<bool> OSOPropertyReader::Read<bool>(const ShareBB_Value&) const;
template std::optional<int> OSOPropertyReader::Read<int>(const ShareBB_Value&) const;
template std::optional<float> OSOPropertyReader::Read<float>(const ShareBB_Value&) const;
template std::optional<std::string> OSOPropertyReader::Read<std::string>(const ShareBB_Value&) const;
template std::optional<Vec2> OSOPropertyReader::Read<Vec2>(const ShareBB_Value&) const;
template std::optional<Vec3> OSOPropertyReader::Read<Vec3>(const ShareBB_Value&) const;
template std::optional<IVec3> OSOPropertyReader::Read<IVec3>(const ShareBB_Value&) const;
template std::optional<ResourceAmounts> OSOPropertyReader::Read<ResourceAmounts>(const ShareBB_Value&) const;
template std::optional<std::vector<std::string>> OSOPropertyReader::Read<std::vector<std::string>>(
    const ShareBB_Value&) const;
template std::optional<std::vector<Struct_CustomBtn_EachInfo>>
OSOPropertyReader::Read<std::vector<Struct_CustomBtn_EachInfo>>(const ShareBB_Value&) const;
template std::optional<Struct_AnA_Info> OSOPropertyReader::Read<Struct_AnA_Info>(const ShareBB_Value&) const;

ShareBB_Table* OSOPropertyReader::FindTable(int dbType, const std::string& tableKey, bool isMade) {
    if (dbType == kGlobal) return &globalTable;
    FGBlackboardRegistry* registry = dbType == kTag        ? &tagTables
                                     : dbType == kMeta     ? &metaTables
                                     : dbType == kInstance ? &instanceTables
                                                           : nullptr;
    if (!registry) return nullptr;
    return isMade ? &registry->GetOrCreate(tableKey) : registry->TryGet(tableKey);
}

void OSOPropertyReader::ForEach(const std::function<void(ShareBB_Value&)>& action) const {
    globalTable.ForEach(action);
    for (const FGBlackboardRegistry* registry : {&tagTables, &metaTables, &instanceTables}) registry->ForEach(action);
}

}  // namespace fg
