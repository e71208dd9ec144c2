#pragma once
#include <memory>
#include <vector>

#include "core/Common.h"
#include "core/FGLog.h"

namespace fg {

/// The way from anywhere to the managers of the running scene. Its start-up creates them, one of a kind, in a fixed
/// order; the next scene switch destroys them in the opposite one:
///
///     GameFacade::Create<EconomyManager>(mode);
///     if (auto* economy = GameFacade::Find<EconomyManager>()) economy->Earn(10);
///
/// What lives as long as the program is a service: SceneSwitcher::Get(), FGDialogManager::Get() and so on.
class GameFacade {
  public:
    template <class T, class... Args>
    static T& Create(Args&&... args);
    /// Null in a scene without one.
    template <class T>
    static T* Find() {
        return manager<T>;
    }

    /// For the scene switch, and for the program's end.
    static void DisposeManagers();

  private:
    template <class T>
    static inline T* manager = nullptr;
    static inline std::vector<std::shared_ptr<void>> managers_;
};

template <class T, class... Args>
T& GameFacade::Create(Args&&... args) {
    if (manager<T>) FGLog::LogError("{} exists already in this scene", typeid(T).name());
    auto* created = new T(std::forward<Args>(args)...);
    managers_.emplace_back(created, [](T* ended) {
        if (manager<T> == ended) manager<T> = nullptr;
        delete ended;
    });
    manager<T> = created;
    return *created;
}

inline void GameFacade::DisposeManagers() {
    while (!managers_.empty()) {
        std::shared_ptr<void> last = std::move(managers_.back());
        managers_.pop_back();
    }
}

}  // namespace fg
