#include "services/backend/RemoteImageCache.h"

#include "engine/files/Storage.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Picture.h"
#include "services/FromElsewhere.h"
#include "services/backend/BackendPostRunner.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {
constexpr const char* kPictureFolder = "/ImgCache/";
}  // namespace

SpritePtr RemoteImageCache::Get(const std::string& key) {
    auto [found, isNew] = pictures_.try_emplace(key);
    if (isNew) {
        found->second = std::make_shared<SpritePtr>();
        if (IsSafeId(key)) StartRoutine(this, Load(key, found->second));
    }
    return *found->second;
}

/// Only what is a picture of sensible size goes to the disk. A few come at a time: else a slow line would bring none
/// for long, and no map either.
Routine<> RemoteImageCache::Load(std::string key, std::shared_ptr<SpritePtr> place) {
    constexpr long kAtOnce = 4;
    const std::string file = kPictureFolder + key;
    std::optional<std::string> bytes;
    const bool isKept = Storage::Get().FileExists(file);
    if (isKept) {
        bytes = Storage::Get().Read(file);
    } else {
        while (line_.use_count() > kAtOnce) co_await NextFrame();
        if (place.use_count() == 1) co_return;  // nobody waits for it any more
        const std::shared_ptr<int> onItsWay = line_;
        try {
            bytes = co_await ImageFetch(key);
        } catch (const NetworkRequestException&) {
            co_return;
        }
    }
    std::optional<Image> image = bytes ? Image::Decode(*bytes, file) : std::nullopt;
    if (!image) {
        if (isKept) Storage::Get().Delete(file);
        co_return;
    }
    if (!isKept) Storage::Get().Write(file, *bytes);
    *place = MakeSprite(std::make_shared<Texture>(std::move(*image), Texture::Settings{.hasMipmaps = true}));
}

void Mono_ImgCacheCp::Refresh(const std::string& key) {
    const SpritePtr picture = RemoteImageCache::Get().Get(key);
    awaited_ = picture ? "" : key;
    Show(picture);
}

void Mono_ImgCacheCp::OnUpdate() {
    if (awaited_.empty()) return;
    if (const SpritePtr picture = RemoteImageCache::Get().Get(awaited_)) {
        awaited_.clear();
        Show(picture);
    }
}

void Mono_ImgCacheCp::Show(const SpritePtr& picture) {
    auto& image = Widget<Picture>(GetNode(), "RawImg");
    image.SetSprite(picture);
    image.GetNode().SetActive(picture != nullptr);
    NodeAt(GetNode(), "CoverImg").SetActive(picture == nullptr);
}
REGISTER_COMPONENT(Mono_ImgCacheCp);

}  // namespace fg
