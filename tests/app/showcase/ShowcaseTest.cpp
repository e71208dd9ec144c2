#include <gtest/gtest.h>

#include "core/Common.h"
#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "engine/graphics/Image.h"
#include "support/Program.h"

namespace fg {
namespace {

TEST(Showcase, LeadsThroughAllStationsInBothLanguages) {
    const std::pair<const char*, const char*> cases[] = {{"en", "Hold the gate"}, {"zh", "守住大门"}};
    for (const auto& [language, heading] : cases) {
        ProgramResult result = PlayProgram(fmt::format(R"(
            enter showcase
            until 5 tree Raider
            tap Tab_Models
            tap Family_Boss
            tap Clip_Attack
            tap Tab_Effects
            tap Row_Burst
            until 1 tree Burst
            tap Tab_Widgets
            until 1 tree "{}"
            tap Dialogs
            until 2 tree Btn_Window
            tap Back
            until 2 tree Tab_Sounds
            tap Tab_Sounds
            tap Row_Music_Menu
            tap Tab_Crowd
            wait 2
            tap-at 640 300
            until 1 tree Dust
            tap Tab_World
            until 1 tree Pages/World/Name
            quit
        )",
                                                       heading),
                                           {"--lang", language});
        EXPECT_EQ(result.exitCode, 0) << language;
        EXPECT_EQ(result.complaints, "") << language;
    }
}

TEST(Showcase, KeepsASmallPictureOfTheScene) {
    TempFolder data;
    ProgramResult result =
        PlayProgram("enter showcase\nuntil 2 tree Btn_Picture\ntap Btn_Picture\nuntil 1 tree Test.jpg\nquit\n",
                    {"--data", data.path.string()});
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    std::optional<std::string> file = Storage(data.path).Read("/Test.jpg");
    ASSERT_TRUE(file);
    std::optional<Image> picture = Image::Decode(*file, "Test.jpg");
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->size, IVec2(640, 360));
    EXPECT_NE(picture->Crop({310, 170}, {1, 1}).pixels, picture->Crop({2, 2}, {1, 1}).pixels) << "it shows something";
}

}  // namespace
}  // namespace fg
