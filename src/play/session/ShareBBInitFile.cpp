#include "play/session/ShareBBInitFile.h"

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

}  // namespace

void ShareBBInitFile::Init() {
    constexpr const char* kFile = "ShareBB.init";
    Proto_ShareBB_SaveData saved;
    SaveCoordinator::Get().ReadState(kFile, saved);
    ShareBBTableReader::ApplyAll(properties_, saved);
    ApplyDefaults(properties_);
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
