#pragma once
#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <tuple>
#include <vector>

#include "engine/base/Service.h"
#include "engine/graphics/Texture.h"
#include "engine/model/ModelPainter.h"

namespace engine {

/// Pictures of models for buttons and lists, painted beside the game and kept.
class ModelPictures : public Service<ModelPictures> {
  public:
    using Service::Get;

    ModelPictures();
    ~ModelPictures();

    /// Seen from its front, in its owner's colour, `pixels` a side, as its clip "Portrait" begins, else "Idle".
    /// See-through until it is painted, a few frames after it was first asked for, and when there is no such model.
    std::shared_ptr<Texture> Get(const std::string& model, const Color& team, int pixels = 128);
    /// The game stands still until all that were asked for are painted. The next frame shows them.
    void WaitForAll();

  private:
    struct Order {
        std::string model;
        PortraitSettings settings;
        std::weak_ptr<Texture> picture;
    };

    void Work();
    static void Paint(Order& order);

    std::map<std::tuple<std::string, uint32_t, int>, std::shared_ptr<Texture>> known_;
    std::mutex mutex_;
    std::condition_variable wake_, done_;
    std::deque<Order> orders_;
    size_t unpainted_ = 0;
    bool isEnding_ = false;
    std::vector<std::thread> workers_;
};

}  // namespace engine
