#pragma once
#include <functional>
#include <future>
#include <optional>
#include <string>

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/schema/MessageIO.h"
#include "engine/base/Service.h"
#include "engine/frame/Routine.h"
#include "services/maps/saves/SaveRecord.h"

namespace fg {

/// Saves the map or game that runs. Each system keeps its own part of it in a file of the runtime folder:
///
///     Proto_Influence_SaveData saved;
///     SaveCoordinator::Get().ReadState("Influence.init", saved);
///     SaveCoordinator::Get().Keep("Influence.init", this, &InfluenceManager::ToMessage);
///
/// A save asks them all at once (Notices::kSave) and packs the folder. When one of them fails, the player is told and
/// the save of before stays as it is.
class SaveCoordinator : public Service<SaveCoordinator>, public Trackable {
  public:
    SaveCoordinator();
    ~SaveCoordinator();

    /// Reads what was saved; a missing file is an empty message. One that isn't whole is kept aside, and nothing is
    /// saved by itself over the archive it came from.
    StoredState ReadState(const std::string& file, google::protobuf::Message& message);
    /// From now on every save writes the message that the method gives. For the server side, until the scene ends.
    template <class Object, class Method>
    void Keep(const std::string& file, Object* owner, Method makeMessage);
    /// For whoever listens to Notices::kSave and writes files of another sort.
    void MarkFailed() { hasFailed_ = true; }

    /// False when something could not be written, which the player is always told; that all went well, if wanted. An
    /// older save that this one replaces is kept when parts of the map could not be read.
    bool Save(SaveRecord& record, bool showToast);
    /// The same while the game goes on: only collecting holds it up. The player is told when all is on the disk.
    void SaveBeside(const SaveRecord& record, bool showToast);
    /// Into the map's quick save. The player asked for it when `showToast` is true. What the game saves by itself is
    /// refused when parts of the map could not be read: the player decides whether to go on without them.
    bool QuickSave(bool showToast);
    void QuickSaveBeside(bool showToast);

    /// Waits until nothing is being written any more: for whoever lists saves. Another scene begins after that.
    void Finish();

    /// Whether the map or game that is open lacks parts.
    bool IsDamaged() const { return isDamaged_; }
    void SetDamaged(bool isDamaged) { isDamaged_ = isDamaged; }

  private:
    void Write(const std::string& file, const std::function<std::string()>& makeBytes);
    /// Every system's part lies in the runtime folder now, unless this is false.
    bool Collect();
    static void TellResult(bool isSaved, bool showToast);
    Routine<> FinishWhenWritten();
    /// Goes on as far as that needs no waiting: true when all is written.
    bool Proceed();
    void StartWriting();
    bool WaitUntilWritten();

    /// Beside the game.
    struct Writing {
        SaveRecord record;
        std::optional<PendingImage> screenshot;
        bool showToast;
        std::future<bool> isSaved;
    };
    std::optional<Writing> writing_;
    bool hasFailed_ = false;  // since the save began
    bool isDamaged_ = false;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class Object, class Method>
void SaveCoordinator::Keep(const std::string& file, Object* owner, Method makeMessage) {
    FarrowgateFacade::NOTIFY().AddListener(Notices::kSave, owner, [this, file, owner, makeMessage] {
        Write(file, [&] {
            auto message = std::invoke(makeMessage, *owner);
            return WriteMessage(message);
        });
    });
}

}  // namespace fg
