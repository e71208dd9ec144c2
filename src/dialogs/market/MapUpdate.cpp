/*
 * Finds out whether a newer version of an installed map is known, and fetches it once the player
 * has agreed. The LocalModStore does the work and answers with an error text, where an empty one
 * means success.
 */
#include "dialogs/market/MapUpdate.h"

#include "core/scene/GameFacade.h"
#include "services/FileTroubles.h"
#include "services/backend/ApiRequest.h"
#include "services/maps/published/LocalModStore.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/MessageDialog.h"

namespace fg {

bool MapUpdate::IsOffered(const std::string& mapId) {
    const auto* mods = GameFacade::Find<LocalModStore>();
    // Without a store, or without a record of this map, there is no update to offer.
    const LocalModRecord* mod = mods ? mods->Find(mapId) : nullptr;
    return mod && mod->HasNewerVersion();
}

void MapUpdate::Ask(const std::string& mapId, Callback<> onDone) {
    auto* mods = GameFacade::Find<LocalModStore>();
    // Bound to the store and not to the asking screen, as is the confirmation below. On failure
    // `onDone` is left out.
    const LocalModStore::Done tell{mods, [onDone](const std::string& error) {
                                       if (!error.empty()) return TellFailure(error);
                                       FloatingToast::ShowLocalized("Manual/Toast_Update_Succeed");
                                       onDone();
                                   }};
    ConfirmDialog::ShowLocalized("Manual/ConfirmUpdateMod_Map",
                                 {mods, [mods, mapId, tell] { mods->UpdateMod(mapId, tell); }});
}

void MapUpdate::TellFailure(const std::string& error) {
    // A trouble with files comes first; the error code is shown only when there is no such report.
    const std::string troubles = FileTroubles::TakeReport();
    troubles.empty() ? ShowNetworkError(error) : MessageDialog::Show(troubles);
}

}  // namespace fg
