/*
 * Runs the program with typed commands and checks the picture file it writes. The picture must
 * have the size asked for on the command line, and the state printed after it must tell of its
 * draw calls. A second run shows that a picture that can't be written ends in exit code 1 and a
 * complaint.
 */
#include <gtest/gtest.h>

#include "engine/TempFolder.h"
#include "engine/files/Disk.h"
#include "engine/graphics/Image.h"
#include "support/Program.h"

namespace engine {
namespace {

TEST(Shot, ShowsTheWholeWindow) {
    TempFolder folder;
    std::string file = (folder.path / "shot.png").string();
    fg::ProgramResult result = fg::PlayProgram("shot " + file + "\nstate\nquit\n", {"--size", "320x200"});
    // The test stops here on failure, as there may be no picture to decode.
    ASSERT_EQ(result.exitCode, 0) << result.complaints;
    std::optional<Image> picture = Image::Decode(ReadWholeFile(file).value_or(""), file);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->size, IVec2(320, 200));
    EXPECT_NE(result.output.find("\"picture\":{\"drawCalls\":"), std::string::npos) << result.output;

    result = fg::PlayProgram("shot /no/such/folder/shot.png\nquit\n");
    EXPECT_EQ(result.exitCode, 1);
    EXPECT_NE(result.complaints.find("can't write"), std::string::npos) << result.complaints;
}

}  // namespace
}  // namespace engine
