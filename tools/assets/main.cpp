// Makes what lets the program start fast: files from which it reads its models in a moment, and the list of all assets.
// Models that still say what their texts say stay.
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <future>
#include <thread>

#include "engine/base/Outline.h"
#include "engine/files/AssetList.h"
#include "engine/files/Assets.h"
#include "engine/files/Disk.h"
#include "engine/model/Models.h"
#include "engine/render/Mesh.h"

namespace {

using namespace engine;

std::optional<std::string> ReadText(const std::string& name) {
    return Assets::Read("models/" + name + ".txt");
}

/// Pieces that models are put together from are never shown alone.
bool IsPiece(const std::string& name) {
    return name == "palette" || name.starts_with("parts/") || name.starts_with("moves/");
}

/// False when the text makes no sense.
bool Make(Models& models, const std::string& name, const std::filesystem::path& target) {
    const std::optional<std::string> old = ReadWholeFile(target);
    if (old && models.IsCurrent(*old)) return true;
    try {
        return WriteWholeFile(target, Models::MakeFile(ReadText, name), Safety::Scratch);
    } catch (const OutlineError& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return false;
    }
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fputs("farrowgate_assets FOLDER\n", stderr);
        return 2;
    }
    const std::filesystem::path target = argv[1];
    const std::vector<std::string> texts = Assets::List("models", "*.txt");
    Models models(ReadText);
    std::atomic<size_t> next = 0, mistakes = 0;
    const auto work = [&] {
        for (size_t i = next++; i < texts.size(); i = next++) {
            const std::string name = texts[i].substr(7, texts[i].size() - 11);  // without "models/" and ".txt"
            if (!IsPiece(name) && !Make(models, name, target / "models" / (name + ".baked"))) ++mistakes;
        }
    };
    std::vector<std::future<void>> workers;
    for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency() / 2, 1u); ++i)
        workers.push_back(std::async(std::launch::async, work));
    for (std::future<void>& worker : workers) worker.get();
    return mistakes || !AssetList::Write(Assets::Folder(), target / "assets.list") ? 1 : 0;
}
