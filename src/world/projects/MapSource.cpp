#include "world/projects/MapSource.h"

#include <map>
#include <variant>

#include "data/schema/InfluenceData.h"
#include "engine/base/Log.h"
#include "engine/base/Outline.h"
#include "engine/files/Assets.h"

namespace fg {
namespace {

class SourceReader {
  public:
    explicit SourceReader(const std::string& asset) : file_("assets/" + asset) {}

    MapSource Read(std::string_view text) {
        const std::vector<OutlineItem> lines = ParseOutline(text, file_);
        if (lines.size() != 1 || lines[0].word != "Map") Refuse(1, "a map begins with one line 'Map'");
        std::string mode;
        int seed = 0;
        ReadFields(lines[0], {{"title", &map_.title},
                              {"about", &map_.about},
                              {"mode", &mode},
                              {"size", &map_.plan.size},
                              {"seed", &seed},
                              {"lakes", &map_.plan.lakes},
                              {"hills", &map_.plan.hills},
                              {"woods", &map_.plan.woods},
                              {"foundations", &map_.plan.knolls},
                              {"version", &map_.version},
                              {"isLevel", &map_.isLevel}});
        if (mode != "defence" && mode != "td") Refuse(lines[0].line, "mode is defence or td");
        map_.plan.mode = mode == "td" ? MapMode::TD : MapMode::Defence;
        map_.plan.seed = static_cast<uint32_t>(seed);
        if (map_.plan.size < 60 || map_.plan.size > 150 || map_.plan.size % 30 != 0)
            Refuse(lines[0].line, "size is 60, 90, 120 or 150");
        for (const OutlineItem& line : lines[0].children) ReadFaction(line);
        return std::move(map_);
    }

  private:
    using Target = std::variant<std::string*, int*, float*, bool*>;

    [[noreturn]] void Refuse(int line, const std::string& reason) const {
        throw OutlineError(fmt::format("{}:{}: {}", file_, line, reason));
    }

    void ReadFields(const OutlineItem& line, const std::map<std::string, Target>& targets) const {
        for (const OutlineItem::Field& field : line.fields) {
            auto target = targets.find(field.name);
            if (target == targets.end()) Refuse(field.line, "unknown field " + field.name);
            if (!std::visit([&](auto* value) { return ReadValue(field.value, *value); }, target->second))
                Refuse(field.line, field.name + " can't be " + field.value);
        }
    }

    void ReadFaction(const OutlineItem& line) {
        MapSource::Faction faction;
        if (line.word != "Faction" || line.values.size() != 1) Refuse(line.line, "expected 'Faction ID'");
        faction.id = line.values[0];
        if (faction.id != InfluenceData::kGoodGuy && faction.id != InfluenceData::kBadGuy)
            Refuse(line.line, "there is no faction " + faction.id);
        ReadFields(line, {});
        for (const OutlineItem& thing : line.children) faction.things.push_back(ReadThing(thing));
        map_.factions.push_back(std::move(faction));
    }

    MapSource::Thing ReadThing(const OutlineItem& line) const {
        using Place = MapSource::Thing::Place;
        static const std::map<std::string, Place> places{
            {"home", Place::Home}, {"portals", Place::Portals}, {"knolls", Place::Knolls}};
        MapSource::Thing thing{.metaID = line.word};
        std::string at, to;
        ReadFields(line, {{"at", &at}, {"to", &to}, {"yaw", &thing.yaw}});
        if (const auto place = places.find(at); place != places.end()) {
            thing.at = place->second;
            return thing;
        }
        thing.at = Place::Tiles;
        thing.from = ReadTile(line, at);
        thing.to = to.empty() ? thing.from : ReadTile(line, to);
        if (thing.from.x != thing.to.x && thing.from.y != thing.to.y) Refuse(line.line, "rows go straight");
        if (thing.yaw % 90 != 0) Refuse(line.line, "yaw is 0, 90, 180 or 270");
        return thing;
    }

    IVec2 ReadTile(const OutlineItem& line, const std::string& text) const {
        IVec2 tile{0};
        const size_t comma = text.find(',');
        const bool isTile = comma != std::string::npos && ReadValue(text.substr(0, comma), tile.x) &&
                            ReadValue(text.substr(comma + 1), tile.y);
        if (!isTile || std::min(tile.x, tile.y) < 0 || std::max(tile.x, tile.y) >= map_.plan.size)
            Refuse(line.line, "at is home, portals, knolls or a tile: 23,41");
        return tile;
    }

    std::string file_;
    MapSource map_;
};

}  // namespace

MapSource MapSource::Read(const std::string& asset) {
    MapSource map = SourceReader(asset).Read(Assets::Read(asset).value_or(""));
    const size_t slash = asset.rfind('/') + 1;
    map.id = asset.substr(slash, asset.rfind('.') - slash);
    return map;
}

MapSource MapSource::ForPlayer(const MapPlan& plan) {
    MapSource map = Read(plan.mode == MapMode::TD ? "editor/NewMap_TD.txt" : "editor/NewMap_Defence.txt");
    map.plan = plan;
    if (plan.isEmpty) map.factions.clear();
    return map;
}

}  // namespace fg
