// Makes the maps that come with the game from their readable sources, with the game's own generator and saving code.
#include <cstdio>
#include <filesystem>

#include "data/meta/tables/ActorConfigTable.h"
#include "data/schema/MessageIO.h"
#include "engine/app/Engine.h"
#include "engine/files/Assets.h"
#include "engine/files/Disk.h"
#include "engine/files/Storage.h"
#include "engine/files/Zip.h"
#include "engine/ui/text/Texts.h"
#include "services/maps/BuiltInMaps.h"
#include "world/projects/MapMaker.h"

namespace fg {
namespace {

namespace fs = std::filesystem;

void MakeMap(const std::string& asset, const fs::path& target) {
    const MapSource source = MapSource::Read(asset);
    const std::string& id = source.id;
    for (const std::string& text : {source.title, source.about}) {
        if (!Texts::Get().Has(text)) throw std::runtime_error(asset + ": there is no text " + text);
    }
    const std::string folder = "/WorkSpace/" + id;
    MapMaker map(source);
    if (!map.SaveProject(folder)) throw std::runtime_error(id + " could not be saved");

    Proto_EGM_ModDesc desc = map.MakeModDesc();
    Staged package(target / BuiltInMaps::PackageAsset(id));
    if (!PackZip(*Storage::Get().Locate(folder), package.Path()) || !package.Commit(Safety::Scratch) ||
        !WriteWholeFile(target / BuiltInMaps::DescAsset(id), WriteMessage(desc), Safety::Scratch))
        throw std::runtime_error(id + " could not be packed");
}

}  // namespace
}  // namespace fg

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fputs("farrowgate_maps FOLDER\n", stderr);
        return 2;
    }
    const std::filesystem::path target = argv[1], scratch = target / "maps.tmp";
    int mistakes = 0;
    {
        engine::Engine engine({.isHeadless = true, .dataFolder = scratch.string(), .language = "en", .seed = 1});
        fg::ActorConfigTable tables;
        for (const std::string& asset : engine::Assets::List("maps", "*.txt")) {
            try {
                fg::MakeMap(asset, target);
            } catch (const std::exception& error) {
                std::fprintf(stderr, "%s\n", error.what());
                ++mistakes;
            }
        }
    }
    std::filesystem::remove_all(scratch);
    return mistakes ? 1 : 0;
}
