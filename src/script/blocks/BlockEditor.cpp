#include "script/blocks/BlockEditor.h"

#include <nlohmann/json.hpp>

#include "core/scene/GameFacade.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "engine/drive/Drive.h"
#include "engine/files/Assets.h"
#include "engine/frame/Clock.h"
#include "engine/model/ModelPainter.h"
#include "engine/model/Models.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Texts.h"
#include "script/manual/ScriptCatalogue.h"
#include "script/manual/ScriptManualText.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/MapPlan.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

using Answer = LocalPageServer::Answer;
using Json = nlohmann::json;

std::string Dump(const Json& value) {
    return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

constexpr int kPixelsPerTile = 4;  // of the land

/// From above, with what stands there: for whoever chooses a place.
Answer ReadLand() {
    const auto* objects = GameFacade::Find<OSOServices>();
    if (!objects) return {.status = 404};
    TerrainService& terrain = objects->terrain;
    Image land = PaintMapPlan(terrain.Grid(), terrain.Settings().look.mode, kPixelsPerTile);
    for (const OSOHost* host : objects->hosts.All()) {
        const InfluenceData* side = GameFacade::Find<InfluenceManager>()->FindByHash(host->Container().ShiLi_Int());
        const Vec3 place = host->Root().Position() * float(kPixelsPerTile);
        if (side) PaintDot(land, {place.x, place.z}, kPixelsPerTile, {side->color.r, side->color.g, side->color.b});
    }
    return {.type = "image/png", .body = land.EncodePng()};
}

Answer ReadPicture(const std::string& metaID) {
    const std::string* own = Theme::Get().FindModel(metaID);  // of a picture of the game
    const ModelData* model = Models::Get().Find(own ? *own : ModelOfMeta(metaID));
    if (!model) return {.status = 404};
    return {.type = "image/png", .body = PaintPortrait(*model, {.pixels = IVec2(96)}).EncodePng(), .isLasting = true};
}

Answer ReadPageFile(const std::string& path) {
    static const std::map<std::string, std::string> kTypes = {{"html", "text/html; charset=utf-8"},
                                                              {"js", "text/javascript; charset=utf-8"},
                                                              {"css", "text/css; charset=utf-8"},
                                                              {"svg", "image/svg+xml"},
                                                              {"png", "image/png"},
                                                              {"mp3", "audio/mpeg"}};
    const std::string file = "blocks/" + (path.empty() ? "index.html" : path);
    const auto type = kTypes.find(file.substr(file.rfind('.') + 1));
    if (type == kTypes.end() || !Assets::Exists(file)) return {.status = 404};
    return {.type = type->second, .body = Assets::Read(file).value_or("")};
}

constexpr std::pair<StorageArea, const char*> kAreas[] = {{StorageArea::Runtime, "map"},
                                                          {StorageArea::GameLibrary, "library"}};

StorageArea Other(StorageArea area) {
    return area == StorageArea::Runtime ? StorageArea::GameLibrary : StorageArea::Runtime;
}

}  // namespace

BlockEditor::BlockEditor() {
    StartRoutine(this, Run());
    Drive::Get().AddState([this](Json& state) {
        if (server_ && !server_->OpenInvitation().empty()) state["blocks"] = server_->OpenInvitation();
    });
    Drive::Get().AddCommand("blocks", [this](const Drive::Words&) -> Routine<> {
        if (const char* obstacle = FindObstacle()) throw DriveError(Texts::Get().Find(obstacle));
        Open(nullptr);
        co_return;
    });
}

const char* BlockEditor::FindObstacle() {
    const SceneFlowState& flow = SceneFlowState::Get();
    if (flow.scene != SceneId::EGM_EDIT || !flow.isSceneReady) return "Blocks/NoMap";
    return Assets::Exists("blocks/blockly/blockly_compressed.js") ? nullptr : "Blocks/NoLibrary";
}

std::string BlockEditor::Open(OSOHost* thing, const std::optional<BlockProject>& project) {
    if (!server_) server_ = std::make_unique<LocalPageServer>([this](const auto& request) { return Answer(request); });
    blocks_.emplace(thing, project);
    return server_->NewInvitation();
}

Routine<> BlockEditor::Run() {
    for (;;) {
        co_await NextFrame();
        if (!server_) continue;
        server_->Poll();
        Guarded("page of blocks", [this] { TellPages(); });
        const bool isOver = blocks_->Map() == OpenBlocks::MapIs::Closed && !HasPage();
        if (isOver && !SceneFlowState::Get().isSwitching) server_.reset();
    }
}

LocalPageServer::Answer BlockEditor::Answer(const LocalPageServer::Request& request) {
    const std::string& path = request.path;
    if (request.isPost) {
        const Json said = Json::parse(request.body);
        if (said.at("page") != latestPage_) return {.status = 409};
        if (path == "files") return {.body = Dump(ChangeFiles(said))};
        if (path != "save" && path != "run") return {.status = 404};
        Take(said, path == "run");
        return {.body = "{}"};
    }
    if (path == "catalogue") return {.body = ScriptCatalogue()};
    if (path == "manual") return {.body = Dump(ScriptManualText())};
    if (path == "project") return {.body = Dump(Project())};
    if (path == "files") return {.body = Dump(ListFiles())};
    if (path == "land") return ReadLand();
    return path.starts_with("picture/") ? ReadPicture(path.substr(8)) : ReadPageFile(path);
}

/// To a page that has just been opened, which takes over from any other.
Json BlockEditor::Project() {
    const BlockProject& project = blocks_->Project();
    shown_ = blocks_->Text();
    isOld_ = false;
    return {{"page", ++latestPage_},
            {"name", project.name},
            {"area", project.area == StorageArea::Runtime ? "map" : "library"},
            {"thing", blocks_->ThingName()},
            {"pixelsPerTile", kPixelsPerTile},
            {"text", shown_}};
}

void BlockEditor::Take(const Json& change, bool isToRun) {
    constexpr double kPause = 5;  // real seconds without a change
    const std::string lua = change.at("lua");
    shown_ = change.at("text");
    blocks_->Save(shown_, lua);
    saveAt_ = Clock::Get().RealNow() + kPause;
    if (isToRun) blocks_->Restart(lua);
}

Json BlockEditor::ListFiles() const {
    Json files;
    for (const auto& [area, key] : kAreas) {
        files[key] = Json::array();
        for (const BlockProject& project : BlockProject::ListAll(area)) files[key].push_back(project.name);
    }
    return files;
}

/// {"do": "open", "area": "map", "name": …}; some take a new name "to". Gives a "trouble" when that can't be done.
Json BlockEditor::ChangeFiles(const Json& wish) {
    const auto trouble = [](const char* key) { return Json{{"trouble", Texts::Get().Find(key)}}; };
    if (blocks_->Map() != OpenBlocks::MapIs::Built) return trouble("Blocks/Page/NotNow");
    const std::string what = wish.at("do");
    const StorageArea area = wish.at("area") == "map" ? StorageArea::Runtime : StorageArea::GameLibrary;
    const BlockProject project{area, wish.at("name")}, renamed{area, wish.value("to", "")};
    const BlockProject moved{Other(area), project.name.substr(project.name.rfind('/') + 1)};
    const bool isOpen = project == blocks_->Project(), isNew = what == "new";
    const std::vector<BlockProject> known = BlockProject::ListAll(area);
    if (!isNew && std::ranges::find(known, project) == known.end()) return trouble("Blocks/Page/Gone");
    const char* obstacle = isNew              ? project.Create()
                           : what == "copy"   ? project.CopyTo(renamed)
                           : what == "rename" ? project.MoveTo(renamed)
                           : what == "move"   ? project.MoveTo(moved)
                                              : nullptr;
    if (obstacle) return trouble(obstacle);
    if (what == "delete") OpenBlocks::Delete(project);
    if (what == "open" || isNew) blocks_->Choose(project);
    if (isOpen && what == "rename") blocks_->Choose(renamed);
    if (isOpen && what == "move") blocks_->Choose(moved);
    if (isOpen && what == "delete") blocks_->TakeNew();
    return ListFiles();
}

/// Whoever goes back to an older version of the map has its blocks again. A page with later ones must not change them.
void BlockEditor::LookForOtherVersion() {
    const OpenBlocks::MapIs before = std::exchange(map_, blocks_->Map());
    if (before == map_ || map_ != OpenBlocks::MapIs::Built || blocks_->Text() == shown_) return;
    isOld_ = true;
    ++latestPage_;
}

void BlockEditor::TellPages() {
    constexpr const char* kMaps[] = {"built", "tried", "closed"};
    if (blocks_->Map() == OpenBlocks::MapIs::Built && Clock::Get().RealNow() > saveAt_) {
        saveAt_ = kNotAtAll;
        SaveCoordinator::Get().QuickSave(false);
    }
    if (std::exchange(pages_, server_->CountPages()) != server_->CountPages()) told_.clear();
    LookForOtherVersion();
    if (!HasPage()) return;
    Json news = blocks_->Progress();
    news["page"] = latestPage_;
    news["isOld"] = isOld_;
    news["map"] = kMaps[static_cast<int>(blocks_->Map())];
    if (Dump(news) != told_) server_->Tell(told_ = Dump(news));
}

}  // namespace fg
