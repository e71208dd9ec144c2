#include <benchmark/benchmark.h>

#include "core/scene/MapMode.h"
#include "data/meta/objects/BuildingPropertyDefaults.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Routine.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"

namespace fg {
namespace {

const HashedName kKey("Property_Damage");

/// A running game's properties, and units that have none of their own but one.
struct PropertyWorld {
    Clock clock;
    Templates templates{[](const std::string&) { return std::nullopt; }};
    Scenes scenes;
    Routines routines;
    ObjectLoop loop;
    ActorConfigTable tables;
    OSOPropertyReader properties;
    std::vector<std::pair<HashedName, HashedName>> units;  ///< instance and kind

    PropertyWorld() {
        SetCurrentMapMode(MapMode::Defence);
        BuildingPropertyDefaults::ApplySpecials(properties);
        BuildingPropertyDefaults::ApplyAll(properties);
        for (int i = 0; i < 500; ++i) {
            const UnitMeta& unit = tables.Tables().units[static_cast<size_t>(i) % tables.Tables().units.size()];
            units.emplace_back(HashedName(fmt::format("5f2c{:04}", i)), HashedName(unit.metaID));
            properties.instanceTables.GetOrCreate(units.back().first.text).GetOrCreate<ShareBB_Int>("Property_Blood");
        }
    }
    ~PropertyWorld() { loop.Quit(); }
};

// --- property: one that an object hasn't got itself, from its kind, against two bare hash look-ups

void Property(benchmark::State& state) {
    PropertyWorld world;
    for (auto _ : state) {
        for (const auto& [instance, kind] : world.units) {
            benchmark::DoNotOptimize(world.properties.TryGet<int>(kKey, instance, kind));
        }
    }
}
BENCHMARK(Property)->Name("property");

void PropertyBaseline(benchmark::State& state) {
    PropertyWorld world;
    std::unordered_map<std::string, std::unordered_map<std::string, int>> plain;
    world.properties.ForEach(
        [&](const ShareBB_Value& value) { plain[value.Table()->TableKey()][value.RecordKey()] = 1; });
    for (auto _ : state) {
        for (const auto& [instance, kind] : world.units)
            benchmark::DoNotOptimize(plain.find(kind.text)->second.find(kKey.text));
    }
}
BENCHMARK(PropertyBaseline)->Name("property/baseline");

}  // namespace
}  // namespace fg
