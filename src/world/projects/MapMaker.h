#pragma once
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/schema/InfluenceData.h"
#include "engine/graphics/Image.h"
#include "proto_egm_core.pb.h"
#include "proto_game_core.pb.h"
#include "world/projects/MapSource.h"

namespace fg {

/// Makes a map that can be played at once: land from the generator, and on it what its source asks for.
class MapMaker {
  public:
    /// Throws for things that don't exist.
    explicit MapMaker(const MapSource& source);

    /// Writes the project as the world editor saves it, into a folder of its own in the storage. False, and logged,
    /// when that fails.
    bool SaveProject(const std::string& folder);
    Proto_EGM_ModDesc MakeModDesc() const;
    /// See MapPainting.
    Image PaintMiniMap() const;

  private:
    void PlaceThing(const MapSource::Faction& faction, const MapSource::Thing& thing);
    void PlaceRow(const MapSource::Faction& faction, const MapSource::Thing& thing);
    void PlaceThingAt(const MapSource::Faction& faction, const std::string& metaID, Vec2 point, float yaw);
    bool SaveState(const std::string& folder);

    const MapSource& source_;
    MapTileGrid grid_;
    MapPlaces places_;
    std::vector<InfluenceData> influences_;
    Proto_OSO_SaveData objects_;
    OSOPropertyReader properties_;
};

}  // namespace fg
