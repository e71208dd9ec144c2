#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "engine/frame/Routine.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Sprite.h"

namespace fg {

/// Pictures from the backend, such as those of published maps. Each is downloaded once and then kept on the disk.
class RemoteImageCache : public Service<RemoteImageCache>, public Trackable {
  public:
    using Service<RemoteImageCache>::Get;

    /// Null until it is there, and for good when it can't be had in this run; the first call sends for it.
    SpritePtr Get(const std::string& key);
    /// Frees their memory; the files stay.
    void ClearAll() { pictures_.clear(); }

  private:
    Routine<> Load(std::string key, std::shared_ptr<SpritePtr> place);

    std::unordered_map<std::string, std::shared_ptr<SpritePtr>> pictures_;
    const std::shared_ptr<int> line_ = std::make_shared<int>();  ///< held by each picture that is on its way, too
};

/// Shows one of them in "RawImg", and "CoverImg" as long as there is none.
class Mono_ImgCacheCp final : public Component {
  public:
    void Refresh(const std::string& key);
    void OnUpdate() override;

  private:
    void Show(const SpritePtr& picture);

    std::string awaited_;  ///< empty when nothing is
};

}  // namespace fg
