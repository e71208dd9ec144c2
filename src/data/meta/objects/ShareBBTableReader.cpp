/*
 * Converts property values to protobuf records and back. A record carries the type and key of its
 * table, the key of the value, its data type and its bytes, which is enough to find or make the
 * same value in another reader. Whole sets go through the same two conversions, one record at a
 * time.
 */
#include "data/meta/objects/ShareBBTableReader.h"

#include "core/FGLog.h"
#include "proto_game_core.pb.h"

namespace fg {

Proto_ShareBB_EachRecord ShareBBTableReader::ToRecord(const ShareBB_Value& value) {
    Proto_ShareBB_EachRecord record;
    record.set_db_type(value.Table()->DBType());
    record.set_tablekey(value.Table()->TableKey());
    record.set_recordkey(value.RecordKey());
    record.set_recorddatatype(value.RecordDataType());
    record.set_recorddata_bytes(value.ToBytes());
    return record;
}

Proto_ShareBB_SaveData ShareBBTableReader::CollectAll(const OSOPropertyReader& properties) {
    Proto_ShareBB_SaveData data;
    properties.ForEach([&](const ShareBB_Value& value) { *data.add_list() = ToRecord(value); });
    return data;
}

bool ShareBBTableReader::ApplyRecord(OSOPropertyReader& properties, const Proto_ShareBB_EachRecord& record) {
    ShareBB_Table* table = properties.FindTable(record.db_type(), record.tablekey(), true);
    if (!table) {
        FGLog::LogError("Error_29313 DBType{} TableKey {}", record.db_type(), record.tablekey());
        return false;
    }
    ShareBB_Value* value = table->Get(record.recordkey());
    // Checked before the bytes are touched, because they can only be understood as the type that
    // wrote them.
    if (value && value->RecordDataType() != record.recorddatatype()) {
        FGLog::LogError("The property {} of {} has type {}, not {}", record.recordkey(), record.tablekey(),
                        value->RecordDataType(), record.recorddatatype());
        return false;
    }
    if (!value) {
        // A type for which no value can be made ends here, before anything is added under the key.
        std::unique_ptr<ShareBB_Value> made = MakeShareBBValue(record.recorddatatype());
        if (!made) return false;
        value = &table->Add(record.recordkey(), std::move(made));
    }
    return value->ApplyBytes(record.recorddata_bytes());
}

void ShareBBTableReader::ApplyAll(OSOPropertyReader& properties, const Proto_ShareBB_SaveData& data) {
    // The result is ignored on purpose of going on: one refused record doesn't keep the following
    // ones from being applied.
    for (const Proto_ShareBB_EachRecord& record : data.list()) ApplyRecord(properties, record);
}

}  // namespace fg
