/*
 * Creates the scene's managers of files, each only when GameFacade finds none, so that a repeated
 * call leaves the existing ones and what they hold alone.
 */
#include "services/maps/FileStores.h"

#include "core/scene/GameFacade.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/VirtualDirectoryStore.h"
#include "services/maps/published/LocalModStore.h"

namespace fg {

void FileStores::Open() {
    if (!GameFacade::Find<DescFileIndex>()) GameFacade::Create<DescFileIndex>(SceneFlowState::Get().scene);
    if (!GameFacade::Find<LocalModStore>()) GameFacade::Create<LocalModStore>();
    if (!GameFacade::Find<VirtualDirectoryStore>()) GameFacade::Create<VirtualDirectoryStore>();
}

}  // namespace fg
