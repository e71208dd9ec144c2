#include <atomic>
#include <thread>

#include "core/scene/GameSystem.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/model/Models.h"

namespace fg {

/// Reads the models of all units beside the game while it begins, so that the first goblin of a kind holds up nothing.
class UnitModelLoader final : public GameSystem {
  public:
    UnitModelLoader() {
        if (!Models::Exists()) return;
        std::vector<std::string> names;
        for (const UnitMeta& unit : ActorConfigTable::Get().Tables().units) names.push_back(ModelOfMeta(unit.metaID));
        reader_ = std::thread([this, names = std::move(names)] {
            for (const std::string& name : names) {
                if (isLeaving_) return;
                Models::Get().Find(name);
            }
        });
    }
    ~UnitModelLoader() override {
        isLeaving_ = true;
        if (reader_.joinable()) reader_.join();
    }

  private:
    std::atomic<bool> isLeaving_ = false;
    std::thread reader_;
};
REGISTER_SYSTEM(UnitModelLoader);

}  // namespace fg
