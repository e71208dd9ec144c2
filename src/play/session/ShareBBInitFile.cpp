#include "play/session/ShareBBInitFile.h"

#include "core/FGLog.h"
#include "data/meta/objects/BuildingPropertyDefaults.h"
#include "data/meta/objects/ShareBBTableReader.h"
#include "proto_game_core.pb.h"
#include "services/maps/saves/SaveCoordinator.h"

namespace fg {

namespace {

void ApplyDefaults(OSOPropertyReader& properties) {
    BuildingPropertyDefaults::ApplySpecials(properties);
    BuildingPropertyDefaults::ApplyAll(properties);
}

/// All numbers are of one kind, since they can be read as each other.
int KindOf(const ShareBB_Value& value) {
    return std::max(value.RecordDataType(), ShareBB_Float::kRecordDataType);
}

/// A broken save may have a text where a thing has a number. Without it, the number of all such things counts.
void DropOtherKinds(OSOPropertyReader& properties) {
    std::unordered_map<std::string, int> kinds;
    properties.metaTables.ForEach([&](const ShareBB_Value& value) { kinds[value.RecordKey()] = KindOf(value); });
    std::vector<ShareBB_Value*> others;
    properties.instanceTables.ForEach([&](ShareBB_Value& value) {
        const auto known = kinds.find(value.RecordKey());
        if (known != kinds.end() && known->second != KindOf(value)) others.push_back(&value);
    });
    if (!others.empty())
        FGLog::LogError("{} saved properties of things have values of another kind than theirs", others.size());
    for (ShareBB_Value* value : others) value->RemoveFromTable();
}

}  // namespace

void ShareBBInitFile::Init() {
    constexpr const char* kFile = "ShareBB.init";
    Proto_ShareBB_SaveData saved;
    SaveCoordinator::Get().ReadState(kFile, saved);
    ShareBBTableReader::ApplyAll(properties_, saved);
    ApplyDefaults(properties_);
    DropOtherKinds(properties_);
    SaveCoordinator::Get().Keep(kFile, this, &ShareBBInitFile::ToMessage);
}

/// Only what differs from the tables of the game, which every game begins with.
Proto_ShareBB_SaveData ShareBBInitFile::ToMessage() const {
    OSOPropertyReader usual;
    ApplyDefaults(usual);
    Proto_ShareBB_SaveData saved;
    properties_.ForEach([&](const ShareBB_Value& value) {
        const ShareBB_Table* table = usual.FindTable(value.Table()->DBType(), value.Table()->TableKey(), false);
        const ShareBB_Value* known = table ? table->Get(value.RecordKey()) : nullptr;
        if (!known || known->ToBytes() != value.ToBytes()) *saved.add_list() = ShareBBTableReader::ToRecord(value);
    });
    return saved;
}

}  // namespace fg
