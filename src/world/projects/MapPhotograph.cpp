#include "world/projects/MapPhotograph.h"

#include "data/meta/objects/ObjectTemplates.h"
#include "data/schema/InfluenceData.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Layers.h"
#include "engine/objects/Node.h"
#include "engine/os/System.h"
#include "engine/render/Camera.h"
#include "proto_game_core.pb.h"
#include "services/maps/LocalFileManager.h"
#include "world/map/MapProtoConverter.h"
#include "world/projects/MapMarks.h"
#include "world/terrain/TerrainChunkManager.h"

namespace fg {
namespace {

constexpr const char *kFolder = "/Temp/MapPhotograph", *kLayer = "MapPhotograph";

struct SavedMap {
    Proto_Terrain_SaveData terrain;
    Proto_OSO_SaveData objects;
    Proto_Influence_SaveData influences;

    bool Read(const MapProjectRecord& map) {
        const auto read = [](const char* file, google::protobuf::Message& message) {
            const std::string path = fmt::format("{}/Init/{}", kFolder, file);
            const std::optional<std::string> bytes = Storage::Get().Read(path);
            return bytes && ReadMessage(*bytes, message, path);
        };
        const bool isRead = Storage::Get().UnpackFile(LocalFileManager::EditorQuickSave(map).Archive(), kFolder) &&
                            read("Terrain.init", terrain) && read("OSO.init", objects) &&
                            read("Influence.init", influences);
        Storage::Get().Delete(kFolder);
        return isRead;
    }
};

void AddObjects(const SavedMap& map, Node& stage) {
    constexpr int kMost = 2000;  // nobody can tell more apart in so small a picture
    const std::vector<InfluenceData> influences = InfluenceData::FromProto(map.influences);
    for (int i = 0; i < std::min(map.objects.osolist_size(), kMost); ++i) {
        const Proto_OSO_SaveData_EachObject& object = map.objects.osolist(i);
        Node& node = Node::Make(object.metaid(), &stage);
        node.SetPosition({object.posx(), 0, object.posz()});
        node.SetYaw(object.rotationy());
        auto& model = node.Add<ModelView>();
        model.SetModel(ModelOfMeta(object.metaid()));
        for (const InfluenceData& influence : influences) {
            if (influence.id == object.teamid()) model.SetTeamColor(influence.color);
        }
    }
}

void MarkSides(const SavedMap& map, MapMarks marks) {
    const std::vector<InfluenceData> influences = InfluenceData::FromProto(map.influences);
    for (const Proto_OSO_SaveData_EachObject& object : map.objects.osolist()) {
        const auto side = std::ranges::find(influences, object.teamid(), &InfluenceData::id);
        if (side != influences.end()) marks.Add(object.metaid(), {object.posx(), 0, object.posz()}, side->color);
    }
}

/// Those of another size are from before there were marks on them.
bool HasMarkedPicture(const MapProjectRecord& map) {
    const std::optional<std::string> bytes = map.PreviewBytes();
    const std::optional<Image> picture = bytes ? Image::Decode(*bytes, map.folder) : std::nullopt;
    return picture && picture->size == MapPhotograph::kPixels;
}

}  // namespace

void MapPhotograph::LookAtAll(Camera& camera, IVec2 mapSize) {
    constexpr float kPitch = 50, kYaw = 45, kDistance = 150, kRoom = 0.55f;
    Node& place = camera.GetNode();
    place.SetLocalEuler({kPitch, kYaw, 0});
    place.SetPosition(Vec3(mapSize.x, 0, mapSize.y) * 0.5f - place.Forward() * kDistance);
    camera.SetSize(static_cast<float>(std::max(mapSize.x, mapSize.y)) * kRoom);
    camera.SetRange(1, 2 * kDistance);
}

bool MapPhotograph::Ensure(const MapProjectRecord& map) {
    if (map.folder.empty()) return false;  // the host of the game has it
    if (map.HasOwnPreview() || HasMarkedPicture(map)) return true;
    const std::optional<Image> picture = Take(map);
    ReturnFreeMemory();
    return (picture && MapProjectRecord(map).SetMiniMap(*picture)) || map.HasPicture();
}

std::optional<Image> MapPhotograph::Take(const MapProjectRecord& map) {
    SavedMap saved;
    if (!saved.Read(map)) return std::nullopt;
    MapTileGrid grid;
    MapProtoConverter::LoadFromProto(saved.terrain, map.MapSize(), grid);

    // On a layer of its own, and gone before anybody else looks.
    Node& stage = Node::Make("MapPhotograph");
    TerrainChunkManager land(grid, {map.Mode(), false}, stage);
    land.Refresh();
    AddObjects(saved, stage);
    auto& camera = Node::Make("Camera", &stage).Add<Camera>();
    camera.SetLayerMask(Layers::Mask({kLayer}));
    stage.SetLayer(Layers::Index(kLayer));
    LookAtAll(camera, map.MapSize());
    std::optional<Image> picture = camera.TakePicture(kPixels);
    if (picture) MarkSides(saved, {*picture, camera});
    stage.DestroyNow();
    return picture;
}

}  // namespace fg
