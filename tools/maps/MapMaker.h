#pragma once
#include "MapSource.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/schema/InfluenceData.h"
#include "engine/graphics/Image.h"
#include "proto_egm_core.pb.h"
#include "proto_game_core.pb.h"

namespace fg {

/// Makes the map project of a source in the storage, saved as the world editor saves it.
class MapMaker : public Trackable {
  public:
    explicit MapMaker(const MapSource& source);

    /// Throws when the map can't be saved.
    void SaveProject(const std::string& folder);
    Proto_EGM_ModDesc MakeModDesc() const;

  private:
    void PlaceThing(const MapSource::Faction& faction, const MapSource::Thing& thing);
    void PlaceThingAt(const MapSource::Faction& faction, const std::string& metaID, Vec2 point, float yaw);
    Image PaintMiniMap() const;

    // What the systems of a running game keep
    Proto_Terrain_SaveData TerrainMessage();
    Proto_Influence_SaveData InfluenceMessage() { return InfluenceData::ToProto(influences_); }
    Proto_OSO_SaveData ObjectMessage() { return objects_; }
    Proto_ShareBB_SaveData PropertyMessage();

    const MapSource& source_;
    MapTileGrid grid_;
    MapPlaces places_;
    std::vector<InfluenceData> influences_;
    Proto_OSO_SaveData objects_;
    OSOPropertyReader properties_;
};

}  // namespace fg
