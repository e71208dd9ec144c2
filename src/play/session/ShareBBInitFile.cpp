#include "play/session/ShareBBInitFile.h"

#include "data/meta/objects/BuildingPropertyDefaults.h"
#include "data/meta/objects/ShareBBTableReader.h"
#include "proto_game_core.pb.h"
#include "services/maps/saves/SaveCoordinator.h"

namespace fg {

void ShareBBInitFile::Init() {
    constexpr const char* kFile = "ShareBB.init";
    Proto_ShareBB_SaveData saved;
    SaveCoordinator::Get().ReadState(kFile, saved);
    ShareBBTableReader::ApplyAll(properties_, saved);
    BuildingPropertyDefaults::ApplySpecials(properties_);
    BuildingPropertyDefaults::ApplyAll(properties_);
    SaveCoordinator::Get().Keep(kFile, this, &ShareBBInitFile::ToMessage);
}

Proto_ShareBB_SaveData ShareBBInitFile::ToMessage() const {
    return ShareBBTableReader::CollectAll(properties_);
}

}  // namespace fg
