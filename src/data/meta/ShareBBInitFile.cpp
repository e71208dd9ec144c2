#include "data/meta/ShareBBInitFile.h"

#include "core/FGLog.h"
#include "core/FarrowgateFacade.h"
#include "data/meta/BuildingPropertyDefaults.h"
#include "data/meta/ShareBBTableReader.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "proto_game_core.pb.h"

namespace fg {

void ShareBBInitFile::Init() {
    FarrowgateFacade::NOTIFY().AddListener("Save_1", this, &ShareBBInitFile::Save);
    Load();
}

void ShareBBInitFile::Load() {
    if (Storage::Get().FileExists(path_)) {
        Proto_ShareBB_SaveData data;
        std::optional<std::string> bytes = Storage::Get().Read(path_);
        const StoredState state = bytes ? ReadStoredMessage(*bytes, data, path_) : StoredState::Unreadable;
        if (state != StoredState::Whole) {
            FGLog::LogError("Error_24192: " + path_);
            Storage::Get().KeepAside(path_);
        }
        ShareBBTableReader::ApplyAll(properties_, data);
    }
    BuildingPropertyDefaults::ApplySpecials(properties_);
    BuildingPropertyDefaults::ApplyAll(properties_);
}

void ShareBBInitFile::Save() {
    Proto_ShareBB_SaveData data = ShareBBTableReader::CollectAll(properties_);
    isSaved_ = Storage::Get().Write(path_, WriteMessage(data));
    if (!isSaved_) FGLog::LogError("Error_36078: " + path_);
}

}  // namespace fg
