#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/objects/ComponentType.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// What a template's lines add to a scene object, each with its settings:
///
///     Goblin_Truck use=objects/Unit
///         + DeadEffect_SinkToGround depth=5
///
/// Each life of a pooled object gets a new one, but for those in the editor. It exists on every peer, but ticks only on
/// the one that decides for the object. Its .cpp is all there is to a new ability:
///
///     class DeadEffect_SinkToGround final : public Ability, public IDeathEffect {
///       public:
///         struct Settings {
///             float depth = 2;
///         };
///         static void DescribeFields(SettingsOf<DeadEffect_SinkToGround>& fields) {
///             fields.Add("depth", &Settings::depth);
///         }
///         explicit DeadEffect_SinkToGround(const Settings& settings) : settings_(settings) {}
///         void Play(DeadReason, Callback<> finished) override;
///         …
///     };
///     REGISTER_ABILITY(DeadEffect_SinkToGround);
class Ability : public OSOComponent {
  public:
    struct Settings {};  ///< of those without any

    bool IsDriven() const override;
};

/// What is seen and heard of an attack where nobody is hurt: in previews.
struct AttackShow {
    std::string shot;   ///< its projectile; empty for none
    std::string from;   ///< the part of the model where that starts
    std::string flash;  ///< the effect there
    std::string jet;    ///< below the root: the node whose emitters burn meanwhile
    std::string burst;  ///< the effect around whoever attacks
    std::string sound;
    int shots = 1;        ///< at once; more than one come down all around
    bool throws = false;  ///< its enemies, through the air
    bool isLast = false;  ///< whoever attacks is gone with the burst
};

/// Stands on the template for an ability, and makes it. The container calls it for each life.
class AbilityMaker : public Component {
  public:
    virtual void AddTo(OSOHost& host) const = 0;
    /// Of an ability whose settings can tell it; nothing for the others.
    virtual std::optional<AttackShow> Show() const = 0;
};

template <class T>
class AbilityMakerOf;

/// Collects the settings that a template may write.
template <class T>
class SettingsOf {
  public:
    explicit SettingsOf(Fields& fields) : fields_(fields) {}
    /// A member of T::Settings, or of what these derive from.
    template <class Value, class Settings>
    void Add(std::string_view name, Value Settings::* member);

  private:
    Fields& fields_;
};

/// Stands once in the ability's own .cpp; makes the class known to templates by its name.
#define REGISTER_ABILITY(Class)                              \
    [[maybe_unused]] static const bool isRegistered##Class = \
        ::engine::ComponentType::Register(#Class, ::engine::ComponentType::Of<::fg::AbilityMakerOf<Class>>())

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
class AbilityMakerOf final : public AbilityMaker {
  public:
    static void DescribeFields(Fields& fields) {
        if constexpr (requires(SettingsOf<T>& settings) { T::DescribeFields(settings); }) {
            SettingsOf<T> own(fields);
            T::DescribeFields(own);
        }
    }

    void AddTo(OSOHost& host) const override {
        if constexpr (std::is_constructible_v<T, const typename T::Settings&>) {
            host.AddComponent<T>(settings);
        } else {
            host.AddComponent<T>();
        }
    }

    std::optional<AttackShow> Show() const override {
        if constexpr (requires { settings.Show(); }) return settings.Show();
        return std::nullopt;
    }

    typename T::Settings settings;
};

namespace detail {

template <class T, class Value>
class SettingField final : public FieldType {
  public:
    SettingField(std::string_view name, Value T::Settings::* member) : FieldType(name), member_(member) {}
    bool Read(Component& component, std::string_view text) const override {
        return ReadValue(text, static_cast<AbilityMakerOf<T>&>(component).settings.*member_);
    }
    void Copy(const Component& from, Component& to) const override {
        static_cast<AbilityMakerOf<T>&>(to).settings.*member_ =
            static_cast<const AbilityMakerOf<T>&>(from).settings.*member_;
    }

  private:
    Value T::Settings::* member_;
};

}  // namespace detail

template <class T>
template <class Value, class Settings>
void SettingsOf<T>::Add(std::string_view name, Value Settings::* member) {
    fields_.all.push_back(std::make_unique<detail::SettingField<T, Value>>(name, member));
}

}  // namespace fg
