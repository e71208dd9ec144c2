/*
 * Paints models on worker threads for the game's buttons, and on the calling thread for a command
 * that writes sheets of them. Get hands out an empty texture at once and queues an order; a worker
 * paints it and posts the image to the main thread, which fills that same texture. The mutex
 * guards the queue, the count of unpainted orders and the ending flag, while the table of known
 * textures belongs to the caller of Get alone.
 */
#include "engine/model/ModelPictures.h"

#include <fstream>

#include "engine/base/StringHash.h"
#include "engine/drive/Drive.h"
#include "engine/frame/MainThread.h"
#include "engine/model/Models.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {
namespace {

constexpr unsigned kMostWorkers = 4;
constexpr int kCell = 400;  // pixels a side of one model on a sheet
constexpr Color kSheet{0.47f, 0.62f, 0.33f};

// Lays the picture over the sheet by its alpha and leaves the sheet's own alpha alone. The
// settings must ask for kCell pixels a side, since that many are read.
void PaintCell(Image& sheet, IVec2 corner, const ModelData& model, const PortraitSettings& settings) {
    Image picture = PaintPortrait(model, settings);
    for (int y = 0; y < kCell; ++y) {
        for (int x = 0; x < kCell; ++x) {
            const uint8_t* from = picture.At(x, y);
            uint8_t* to = sheet.At(corner.x + x, corner.y + y);
            for (int i = 0; i < 3; ++i)
                to[i] = static_cast<uint8_t>((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
        }
    }
}

/// MODEL or MODEL:CLIP@SECONDS
const ModelData& ReadWish(const std::string& wish, PortraitSettings& settings) {
    std::string text = wish, clip;
    if (size_t at = text.find('@'); at != std::string::npos) {
        if (!ReadValue(text.substr(at + 1), settings.time)) throw DriveError("no time: " + text);
        text.resize(at);
    }
    if (size_t at = text.find(':'); at != std::string::npos) {
        clip = text.substr(at + 1);
        text.resize(at);
    }
    const ModelData* model = Models::Get().Find(text);
    if (!model) throw DriveError("no model " + text);
    settings.clip = clip.empty() ? -1 : model->FindClip(StringHash(clip));
    if (!clip.empty() && settings.clip < 0) throw DriveError(text + " has no clip " + clip);
    return *model;
}

Routine<> PaintSheet(Drive::Words words) {
    if (words.size() < 2) throw DriveError("models FILE.png MODEL[:CLIP@SECONDS] …");
    Image sheet({kCell * static_cast<int>(words.size() - 1), kCell * 2}, kSheet);
    for (size_t i = 1; i < words.size(); ++i) {
        PortraitSettings settings;
        settings.pixels = IVec2(kCell);
        settings.hasGround = true;
        const ModelData& model = ReadWish(words[i], settings);
        int x = static_cast<int>(i - 1) * kCell;
        // The lower row has the usual portrait view. The upper one reuses the settings, so that it
        // shows the same moment of the same clip from steeper above.
        PaintCell(sheet, {x, kCell}, model, settings);
        settings.pitch = 50;
        settings.yaw = 45;
        PaintCell(sheet, {x, 0}, model, settings);
    }
    // Opened only after all models are painted, so a mistyped wish leaves an existing file
    // untouched.
    std::ofstream file(words[0], std::ios::binary);
    file << sheet.EncodePng();
    if (!file.flush()) throw DriveError("can't write " + words[0]);
    co_return;
}

}  // namespace

ModelPictures::ModelPictures() {
    // Half of the processor's threads, from 1 to 4. The count may be reported as 0 when it isn't
    // known, which gives 1 here.
    const unsigned workers = std::clamp(std::thread::hardware_concurrency() / 2, 1u, kMostWorkers);
    for (unsigned i = 0; i < workers; ++i) workers_.emplace_back([this] { Work(); });
    if (Drive::Exists()) Drive::Get().AddCommand("models FILE.png MODEL[:CLIP@SECONDS] …", PaintSheet);
}

ModelPictures::~ModelPictures() {
    {
        // Set under the lock, or a worker that has just found nothing to do could miss the wake-up
        // and sleep through it. Orders still in the queue are dropped; one being painted is
        // finished before join returns.
        std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    wake_.notify_all();
    for (std::thread& worker : workers_) worker.join();
}

std::shared_ptr<Texture> ModelPictures::Get(const std::string& model, const Color& team, int pixels) {
    // No lock guards this table, so calls have to come from one thread. A model that doesn't exist
    // gets an entry too and isn't ordered again.
    std::shared_ptr<Texture>& picture = known_[{model, PackColor(team), pixels}];
    if (picture) return picture;
    picture = std::make_shared<Texture>(Image(IVec2(pixels)), Texture::Settings{.hasMipmaps = true});
    picture->SetName(model);

    PortraitSettings settings;
    settings.pixels = IVec2(pixels);
    settings.team = team;
    {
        std::lock_guard lock(mutex_);
        orders_.push_back({model, settings, picture});
        ++unpainted_;
    }
    wake_.notify_one();
    return picture;
}

void ModelPictures::WaitForAll() {
    std::unique_lock lock(mutex_);
    // An empty queue wouldn't do, because an order leaves it before it is painted. The finished
    // images are only posted by then; the main thread has yet to put them into their textures.
    done_.wait(lock, [&] { return unpainted_ == 0; });
}

void ModelPictures::Work() {
    while (true) {
        std::unique_lock lock(mutex_);
        wake_.wait(lock, [&] { return isEnding_ || !orders_.empty(); });
        if (isEnding_) return;
        Order order = std::move(orders_.front());
        orders_.pop_front();
        lock.unlock();

        // Painted without the lock, so that Get and the other workers go on meanwhile. The count
        // goes down even if there was no such model, else WaitForAll would never return.
        Paint(order);
        lock.lock();
        if (--unpainted_ == 0) done_.notify_all();
    }
}

void ModelPictures::Paint(Order& order) {
    const ModelData* model = Models::Get().Find(order.model);
    if (!model) return;
    order.settings.clip = model->FindClip(StringHash("Portrait"));
    if (order.settings.clip < 0) order.settings.clip = model->FindClip(StringHash("Idle"));
    auto image = std::make_shared<Image>(PaintPortrait(*model, order.settings));
    // The texture is touched on the main thread only, and held weakly, so a task that runs after
    // its texture is gone does nothing. The shared pointer lets the image be moved out of a
    // closure whose members are const.
    MainThread::Get().Post([picture = order.picture, image] {
        if (auto texture = picture.lock()) texture->SetImage(std::move(*image));
    });
}

}  // namespace engine
