/*
 * Creates the description index and the two stores of the editor, each only if GameFacade finds
 * none yet, so that opening again keeps the existing ones.
 */
#include "editor/files/FileStores.h"

#include "core/scene/GameFacade.h"
#include "editor/files/VirtualDirectoryStore.h"
#include "editor/mods/LocalModStore.h"
#include "services/DescFileIndex.h"

namespace fg {

void FileStores::Open() {
    if (!GameFacade::Find<DescFileIndex>()) GameFacade::Create<DescFileIndex>(SceneFlowState::Get().scene);
    if (!GameFacade::Find<LocalModStore>()) GameFacade::Create<LocalModStore>();
    if (!GameFacade::Find<VirtualDirectoryStore>()) GameFacade::Create<VirtualDirectoryStore>();
}

}  // namespace fg
