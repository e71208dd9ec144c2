#include "app/Entries.h"

#include <cctype>

#include "app/preload/BuiltInContentInstaller.h"
#include "core/FGToolUtil.h"
#include "data/meta/records/BuildItemMeta.h"
#include "data/meta/records/HeroMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/base/Outline.h"
#include "engine/drive/Drive.h"
#include "engine/files/Storage.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "lobby/JoinHostFlow.h"
#include "lobby/SceneLauncher.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "play/session/TalkBarSpawner.h"
#include "services/AccountStore.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/LocalFileManager.h"
#include "ui/scene/SceneSwitcher.h"
#include "world/combat/SideLevels.h"
#include "world/fog/FogOfWarManager.h"

namespace fg {
namespace {

using Words = Drive::Words;

/// Over when the scene stands and its first frame has passed.
Routine<> EnterScene(std::string name) {
    if (!Templates::Get().Has("scenes/" + name))
        throw DriveError("there is no assets/templates/scenes/" + name + ".txt");
    Scenes::Get().Load(name);
    while (Scenes::Get().IsLoadRequested()) co_await NextFrame();
    co_await NextFrame();
}

/// `enter showcase widgets` is the scene assets/templates/scenes/showcase/Widgets.txt; to add a part, add that file.
Routine<> EnterShowcase(Words words) {
    if (words.empty()) return EnterScene("Showcase");
    std::string part = words[0];
    part[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(part[0])));
    return EnterScene("showcase/" + part);
}

/// The game as a player finds it.
Routine<> EnterStart(Words) {
    return EnterScene("Preload");
}

/// Over when the scene can be used, or when it can't and that is on the screen.
Routine<> Arrive() {
    while (SceneSwitcher::Get().IsBusy()) co_await NextFrame();
}

Routine<> EnterMenu(Words) {
    SceneSwitcher::Get().GoToWelcome();
    return Arrive();
}

Routine<> EnterLevels(Words) {
    TalkBarSpawner::isSilent = false;
    co_await BuiltInContentInstaller::Run();
    SceneSwitcher::Get().GoToSingleGameMap(EnterMode::OFFICIAL_MAP_DEFENCE, false);
    co_await Arrive();
}

/// As another player, to meet oneself on the same device; `random` for somebody new.
void PlayAs(std::string id) {
    if (id == "random") id = FGToolUtil::RandomText(6);
    AccountStore::Get().SetAccountId(std::move(id));
}

Routine<> EnterLobby(Words words) {
    constexpr std::string_view kPlayer = "player=";
    if (!words.empty() && !words[0].starts_with(kPlayer)) throw DriveError("the lobby has no option " + words[0]);
    if (!words.empty()) PlayAs(words[0].substr(kPlayer.size()));
    SceneSwitcher::Get().GoToLanLobby();
    return Arrive();
}

Routine<> EnterWorkspace(Words) {
    SceneSwitcher::Get().GoToWorkspace();
    return Arrive();
}

/// One of the game's own, which need not be installed yet, or one of the player's.
std::shared_ptr<const MapProjectRecord> FindMap(const Words& words) {
    if (words.empty()) throw DriveError("which map?");
    BuiltInContentInstaller::InstallOne(words[0]);
    auto map = DescFileIndex(SceneId::SINGLE_GAME_MAP).FindProject(words[0]);
    if (!map) throw DriveError("there is no map " + words[0]);
    return map;
}

std::vector<std::string> AllTowers() {
    std::vector<std::string> towers;
    for (const BuildItemMeta& tower : ActorConfigTable::Get().Tables().buildItems) {
        if (tower.CanBeCarried()) towers.push_back(tower.metaID);
    }
    return towers;
}

/// What a developer has changed in the scripts of the last game, in the runtime folder, becomes the map's own.
void KeepScriptsOfLastGame(const MapProjectRecord& map) {
    Storage& storage = Storage::Get();
    const std::string unpacked = "/Temp/KeptScripts", save = map.folder + StoragePaths::kEditorQuickSave;
    if (!storage.UnpackFile(save, unpacked)) throw DriveError("the map can't be read");
    const std::vector<std::string> scripts = storage.ListFolders(unpacked + "/Script");
    const bool isSameMap = std::ranges::all_of(scripts, [&](const std::string& script) {
        return storage.FolderExists(StoragePaths::kScriptFolder + script.substr(script.rfind('/')));
    });
    const bool isKept = !scripts.empty() && isSameMap &&
                        storage.Copy(StoragePaths::kScriptFolder, unpacked + "/Script") && storage.Pack(unpacked, save);
    storage.Delete(unpacked);
    if (!isKept) throw DriveError("the last game had no scripts of this map");
}

/// One word "name=value" about who plays what.
void ReadPlayOption(const std::string& word, SceneEnterArgs& args) {
    const size_t equals = word.find('=');
    const std::string name = word.substr(0, equals);
    const std::string value = equals == std::string::npos ? "" : word.substr(equals + 1);
    PlayerVo& player = args.players[0];
    if (value.empty()) {
        throw DriveError("'" + word + "' is no option");
    } else if (name == "player") {
        PlayAs(value);
        player.uid = AccountStore::Get().PlayerId();
    } else if (name == "name") {
        player.nickName = value;
    } else if (name == "faction") {
        player.influenceID = value;
    } else if (name == "hero") {
        player.heroMetaID = "Hero_" + value;
        if (!ActorConfigTable::Get().TryGet<HeroMeta>(player.heroMetaID)) throw DriveError("there is no hero " + value);
    } else if (name == "towers") {
        if (value == "all") {
            player.carryTowerArray = AllTowers();
        } else if (!ReadValue("[" + value + "]", player.carryTowerArray)) {
            throw DriveError("towers are named as A,B,C");
        }
    } else if (name == "talks") {
        TalkBarSpawner::isSilent = value != "shown";
    } else if (name == "fog") {
        FogOfWarManager::StaticFogSwitch = value == "off";
    } else if (name == "scripts" && value == "last") {
        KeepScriptsOfLastGame(*args.mapProject);
    } else if (name == "save") {
        args.isFreshStart = false;
        if (value == "last") return;
        args.savePath = LocalFileManager::RuntimeSaveFolder(*args.mapProject) + "/" + value + ".save";
        if (!Storage::Get().FileExists(args.savePath)) throw DriveError("the map has no game " + value);
    } else {
        throw DriveError("a game has no option " + name);
    }
}

Routine<> EnterPlay(Words words) {
    SceneEnterArgs args{
        .mapProject = FindMap(words), .isFreshStart = true, .players = {AccountStore::Get().AsPlayer()}};
    TalkBarSpawner::isSilent = true;
    FogOfWarManager::StaticFogSwitch = false;
    const bool isEndless = std::erase(words, "endless") > 0;
    for (size_t i = 1; i < words.size(); ++i) ReadPlayOption(words[i], args);
    SceneSwitcher::Get().GoToGamePlay(std::move(args), true);
    co_await Arrive();
    auto* game = Mono_GamePlay_GlobalData::Current();
    if (isEndless && game && !SideLevels::AreActive()) game->ServerOnly_ActiveAnA();
}

Routine<> EnterRoom(Words words) {
    TalkBarSpawner::isSilent = true;
    SceneLauncher::StartLanHost(FindMap(words));
    return Arrive();
}

Routine<> EnterJoin(Words words) {
    if (words.empty()) throw DriveError("whose game?");
    LanHostInfo host{.isFound = true, .host = words[0]};
    if (words.size() > 1) host.port = static_cast<uint16_t>(Drive::Number(words, 1));
    JoinHostFlow::Run(host, {});
    while (JoinHostFlow::IsRunning()) co_await NextFrame();
    co_await Arrive();
}

Routine<> EnterEditor(Words words) {
    SceneSwitcher::Get().GoToWorldEditor({.mapProject = FindMap(words)});
    return Arrive();
}

struct Entry {
    const char* name;
    const char* usage;
    Routine<> (*enter)(Words words);  ///< is given the words after the name
};

constexpr Entry kEntries[] = {
    {"start", "start", EnterStart},
    {"menu", "menu", EnterMenu},
    {"levels", "levels", EnterLevels},
    {"lobby", "lobby [player=ID|random]", EnterLobby},
    {"workspace", "workspace", EnterWorkspace},
    {"play",
     "play MAP [endless] [player=ID|random] [name=NAME] [faction=ID] [hero=Dwarf] [towers=all|A,B,C] [save=last|NAME] "
     "[talks=shown] [fog=off] [scripts=last]",
     EnterPlay},
    {"editor", "editor MAP", EnterEditor},
    {"room", "room MAP", EnterRoom},
    {"join", "join HOST [PORT]", EnterJoin},
    {"showcase", "showcase [PART]", EnterShowcase},
};

Routine<> Enter(Words words) {
    std::string usages;
    for (const Entry& entry : kEntries) {
        if (!words.empty() && words[0] == entry.name) return entry.enter({words.begin() + 1, words.end()});
        usages += std::string("\n  enter ") + entry.usage;
    }
    throw DriveError("one can enter:" + usages);
}

}  // namespace

void AddEnterCommand() {
    Drive::Get().AddCommand("enter PLACE ...", Enter);
}

void EnterFirstScene() {
    Scenes::Get().Load("Preload");
}

}  // namespace fg
