#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/FGLog.h"

namespace fg {

/// The kinds of one family (buffs, minds, skills, script commands …), each in a .cpp of its own in the family's folder,
/// where it registers itself by the name that tables, templates and scripts use. Nothing else has to know of it:
///
///     class Burning final : public Buff { … };
///     REGISTER_KIND(Buff, Burning, "Fire");
///
///     std::unique_ptr<Buff> buff = Kinds<Buff>::Make("Fire");
template <class Family>
class Kinds {
  public:
    using Maker = std::unique_ptr<Family> (*)();

    /// Null, and logged, when there is no such kind.
    static std::unique_ptr<Family> Make(std::string_view name) {
        auto found = Makers().find(name);
        if (found != Makers().end()) return found->second();
        FGLog::LogError("There is no kind \"{}\"", name);
        return nullptr;
    }
    static bool Has(std::string_view name) { return Makers().contains(name); }
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const auto& [name, maker] : Makers()) names.push_back(name);
        return names;
    }

    static bool Register(std::string name, Maker maker) { return Makers().emplace(std::move(name), maker).second; }

  private:
    static auto& Makers() {
        static std::map<std::string, Maker, std::less<>> makers;
        return makers;
    }
};

#define REGISTER_KIND(Family, Class, name)                         \
    [[maybe_unused]] static const bool isRegistered##Class##Kind = \
        ::fg::Kinds<Family>::Register(name, []() -> std::unique_ptr<Family> { return std::make_unique<Class>(); })

}  // namespace fg
