#include "engine/model/ModelPictures.h"

#include <gtest/gtest.h>

#include "engine/frame/MainThread.h"
#include "engine/model/Models.h"

namespace engine {
namespace {

TEST(ModelPictures, ArePaintedOnceInTheColourOfTheOwner) {
    MainThread mainThread;
    Models models{[](const std::string& name) -> std::optional<std::string> {
        return name == "palette" ? "team #ffffff team=1" : "Box size=1 color=team";
    }};
    ModelPictures pictures;
    std::shared_ptr<Texture> red = pictures.Get("Flag", {1, 0, 0}, 16);
    std::shared_ptr<Texture> blue = pictures.Get("Flag", {0, 0, 1}, 16);
    EXPECT_EQ(red, pictures.Get("Flag", {1, 0, 0}, 16));
    EXPECT_NE(red, blue);
    auto arePainted = [&] { return red->Pixels().At(8, 8)[3] && blue->Pixels().At(8, 8)[3]; };
    for (int i = 0; i < 5000 && !arePainted(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        mainThread.RunPosted();
    }
    const uint8_t* middle = red->Pixels().At(8, 8);
    EXPECT_GT(middle[0], 60);
    EXPECT_EQ(middle[2], 0);
    EXPECT_GT(blue->Pixels().At(8, 8)[2], 60);
    EXPECT_EQ(red->Pixels().At(0, 0)[3], 0) << "nothing behind it";
}

}  // namespace
}  // namespace engine
