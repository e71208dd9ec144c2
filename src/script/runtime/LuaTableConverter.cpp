#include "script/runtime/LuaTableConverter.h"

#include "core/FGLog.h"

namespace fg {
namespace {

enum KeyType { kIntKey = 1, kTextKey };
enum ValueType { kBool = 1, kWhole, kNumber, kText, kTable };

bool WriteKey(const LuaValue& key, Proto_Lua_SaveData& entry) {
    if (const auto* whole = std::get_if<int64_t>(&key)) {
        entry.set_key_type(kIntKey);
        entry.set_key_int(*whole);
    } else if (const auto* text = std::get_if<std::string>(&key)) {
        entry.set_key_type(kTextKey);
        entry.set_key_string(*text);
    } else {
        FGLog::LogError("Error_97751: only whole numbers and texts are saved as keys of a script's tables");
        return false;
    }
    return true;
}

void WriteValue(const LuaValue& value, Proto_Lua_SaveData& entry) {
    if (const auto* flag = std::get_if<bool>(&value)) {
        entry.set_value_type(kBool);
        entry.set_value_bool(*flag);
    } else if (const auto* whole = std::get_if<int64_t>(&value)) {
        entry.set_value_type(kWhole);
        entry.set_value_long(*whole);
    } else if (const auto* number = std::get_if<double>(&value)) {
        entry.set_value_type(kNumber);
        entry.set_value_double(*number);
    } else if (const auto* text = std::get_if<std::string>(&value)) {
        entry.set_value_type(kText);
        entry.set_value_string(*text);
    } else if (const auto* table = std::get_if<LuaTable>(&value)) {
        entry.set_value_type(kTable);
        for (const LuaEntry& inner : *table) {
            Proto_Lua_SaveData child;
            if (!WriteKey(inner.key, child)) continue;
            WriteValue(inner.value, child);
            *entry.add_value_table() = std::move(child);
        }
    }
}

LuaValue ReadValue(const Proto_Lua_SaveData& entry) {
    switch (entry.value_type()) {
        case kBool:
            return entry.value_bool();
        case kWhole:
            return static_cast<int64_t>(entry.value_long());
        case kNumber:
            return entry.value_double();
        case kText:
            return entry.value_string();
        case kTable:
            return LuaTableConverter::FromMessage(entry);
        default:
            return {};
    }
}

}  // namespace

Proto_Lua_SaveData LuaTableConverter::ToMessage(const LuaTable& table) {
    Proto_Lua_SaveData message;
    WriteValue(table, message);
    return message;
}

LuaTable LuaTableConverter::FromMessage(const Proto_Lua_SaveData& message) {
    LuaTable table;
    for (const Proto_Lua_SaveData& entry : message.value_table()) {
        LuaValue key = entry.key_string();
        if (entry.key_type() == kIntKey) key = static_cast<int64_t>(entry.key_int());
        table.push_back({std::move(key), ReadValue(entry)});
    }
    return table;
}

}  // namespace fg
