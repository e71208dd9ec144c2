#include "world/projects/MapMaker.h"

#include "core/AppConstants.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/ShareBBTableReader.h"
#include "data/meta/records/MetaInterfaces.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/maps/LocalFileManager.h"
#include "world/map/BuildFootprint.h"
#include "world/map/MapProtoConverter.h"
#include "world/map/TileRuleGroup.h"
#include "world/projects/MapPainting.h"
#include "world/tracks/OSO_CP_Track.h"

namespace fg {
namespace {

constexpr float kHeroDistance = 4.5f;    // in front of the home
constexpr float kTdHeroDistance = 7.5f;  // on the road, so that the first view shows where goblins come from

constexpr Color kGoblinsColor{0.761f, 0.251f, 0.184f, 1};

/// Where heroes begin: a place that is free, whatever the land around the home is like.
Vec2 HeroesPlace(MapMode mode, const MapPlaces& places) {
    if (mode == MapMode::Defence) return places.home - Vec2(0, kHeroDistance);
    const std::vector<Vec2>& road = places.roads.front();
    return *std::find_if(road.rbegin(), road.rend(),
                         [&](Vec2 point) { return glm::distance(point, places.home) >= kTdHeroDistance; });
}

/// The quarter turn in which z points along the way.
float YawAlong(Vec2 way) {
    const float yaw = std::round(std::atan2(way.x, way.y) / kDegrees / 90) * 90;
    return yaw < 0 ? yaw + 360 : yaw;
}

/// N, NE, E … as people say where somebody comes from.
std::string DirectionOf(Vec2 way) {
    constexpr const char* kNames[] = {"N", "NE", "E", "SE", "S", "SW", "W", "NW"};
    const int eighth = static_cast<int>(std::round(std::atan2(way.x, way.y) / kDegrees / 45));
    return kNames[(eighth + 8) % 8];
}

}  // namespace

MapMaker::MapMaker(const MapSource& source) : source_(source), influences_(InfluenceData::Defaults(source.plan.mode)) {
    places_ = MapGenerator::Generate(source.plan, grid_);
    TileRuleGroup(grid_, {[](const GridRect&) {}, [](const GridRect&) {}}).RunAll();
    influences_[0].color = AppConstants::kPlayersColor;
    influences_[1].color = kGoblinsColor;
    if (places_.roads.empty()) return;  // nothing has its place yet
    influences_[0].bornTile = IVec2(glm::floor(HeroesPlace(source.plan.mode, places_)));
    for (const MapSource::Faction& faction : source.factions) {
        for (const MapSource::Thing& thing : faction.things) PlaceThing(faction, thing);
    }
}

void MapMaker::PlaceThing(const MapSource::Faction& faction, const MapSource::Thing& thing) {
    if (thing.at == MapSource::Thing::Place::Home) return PlaceThingAt(faction, thing.metaID, places_.home, 0);
    if (thing.at == MapSource::Thing::Place::Knolls) {
        for (Vec2 knoll : places_.knolls) PlaceThingAt(faction, thing.metaID, knoll, 0);
        return;
    }
    if (thing.at == MapSource::Thing::Place::Tiles) return PlaceRow(faction, thing);
    for (const std::vector<Vec2>& road : places_.roads) {
        PlaceThingAt(faction, thing.metaID, road[0], YawAlong(road[1] - road[0]));
        objects_.mutable_osolist()->rbegin()->set_luacustomtag("Gate_" + DirectionOf(road[0] - places_.home));
    }
}

/// Trees and rocks make room for it.
void MapMaker::PlaceRow(const MapSource::Faction& faction, const MapSource::Thing& thing) {
    const auto yaw = static_cast<float>(thing.yaw);
    const IBuildSizeMeta* meta = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(thing.metaID);
    const IVec2 size = meta ? meta->BuildSize() : IVec2(1), way = glm::sign(thing.to - thing.from);
    const int step = (thing.yaw % 180 == 0) == (way.y != 0) ? size.y : size.x;
    const int length = std::max(std::abs(thing.to.x - thing.from.x), std::abs(thing.to.y - thing.from.y));
    for (int at = 0; at <= length; at += step) {
        const Vec2 place = Vec2(thing.from + way * at) + 0.5f;
        BuildFootprint::ForEachMapTile(grid_, size, {place.x, 0, place.y}, yaw, [](IVec2, IVec2, TileInfo& tile) {
            if (tile.IsTree() || tile.IsRock()) tile.top = {};
        });
        PlaceThingAt(faction, thing.metaID, place, yaw);
        const OSO_CP_Track::Shape track = OSO_CP_Track::ShapeOf(thing.metaID).Turned(yaw);
        if (!track.ends) continue;
        TrackLayer::ForEachTile(thing.from + way * at + track.middle, track.ends, [&](IVec2 index) {
            TileInfo* tile = grid_.TryGetTile(index);
            if (tile) ++(tile->IsWater() ? tile->channels : tile->rails);
        });
    }
}

void MapMaker::PlaceThingAt(const MapSource::Faction& faction, const std::string& metaID, Vec2 point, float yaw) {
    const IBuildSizeMeta* meta = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(metaID);
    if (!meta) throw std::runtime_error(source_.id + ": there is no " + metaID);
    const Vec3 cell = FGCommonUtil::SnapToCellCentre({point.x, 0, point.y});
    const Vec3 position = FGCommonUtil::FootprintCentreFromCell(meta->BuildSize(), cell, yaw);
    const uint32_t number = objects_.genuniqueid() + 1;
    objects_.set_genuniqueid(number);
    Proto_OSO_SaveData_EachObject& object = *objects_.add_osolist();
    object.set_posx(position.x);
    object.set_posy(grid_.TryGetTile(FGCommonUtil::CellKey(cell))->IsHill() ? kHillHeight : 0);
    object.set_posz(position.z);
    object.set_rotationy(yaw);
    object.set_metaid(metaID);
    object.set_instanceid(source_.id + "_" + std::to_string(number));
    object.set_teamid(faction.id);
    object.set_uniqueid(number);
}

/// What the systems of a running game keep, each in its file.
bool MapMaker::SaveState(const std::string& folder) {
    const auto write = [&folder](const char* file, auto message) {
        return Storage::Get().Write(folder + "/Init/" + file, WriteMessage(message));
    };
    return write("Terrain.init", MapProtoConverter::SaveToProto(grid_)) &&
           write("Influence.init", InfluenceData::ToProto(influences_)) && write("OSO.init", objects_) &&
           write("ShareBB.init", ShareBBTableReader::CollectAll(properties_));
}

bool MapMaker::SaveProject(const std::string& folder) {
    MapProjectRecord project;
    project.folder = folder;
    project.name = source_.id;
    project.desc.set_type(FileEntry::kMapProject);
    project.desc.set_guid(source_.id);
    project.desc.set_name(source_.title);
    project.desc.set_desc(source_.about);
    const bool isTd = source_.plan.mode == MapMode::TD;
    project.desc.set_project_type(isTd ? MapProjectRecord::kTowerDefence : MapProjectRecord::kDefence);
    project.desc.set_project_mapsize_x(source_.plan.size);
    project.desc.set_project_mapsize_y(source_.plan.size);

    const std::string state = "/Temp/MapState";
    SaveRecord save = LocalFileManager::EditorQuickSave(project);
    const bool isSaved = SaveState(state) && Storage::Get().Pack(state, save.Archive()) && save.SaveDesc() &&
                         project.SetMiniMap(PaintMiniMap()) && project.SaveDesc();
    Storage::Get().Delete(state);
    return isSaved;
}

Proto_EGM_ModDesc MapMaker::MakeModDesc() const {
    Proto_EGM_ModDesc desc;
    desc.set_mod_id(source_.id);
    desc.set_version(source_.version);
    desc.set_isofficial(true);
    desc.set_islocal(true);
    desc.set_isfree(true);
    desc.set_state(2);
    desc.set_issinglemaplevel(source_.isLevel);
    desc.set_mod_tile(source_.title);
    desc.set_mod_desc(source_.about);
    desc.set_mod_maptype(source_.plan.mode == MapMode::TD ? 2 : 1);
    desc.set_mod_mapsize_x(source_.plan.size);
    desc.set_mod_mapsize_y(source_.plan.size);
    return desc;
}

Image MapMaker::PaintMiniMap() const {
    MapPainting painting(grid_, source_.plan.mode);
    for (const Proto_OSO_SaveData_EachObject& thing : objects_.osolist()) {
        const auto side = std::ranges::find(influences_, thing.teamid(), &InfluenceData::id);
        if (side != influences_.end()) painting.Mark(thing.metaid(), {thing.posx(), thing.posz()}, side->color);
    }
    return painting.Picture();
}

}  // namespace fg
