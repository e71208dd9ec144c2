#include "engine/model/Models.h"

#include "engine/base/StringHash.h"
#include "engine/render/Mesh.h"

namespace engine {
namespace {

/// A model of which a file was once made.
struct ModelsTest : testing::Test {
    std::string text =
        "Box size=(1, 2, 1) color=#804020\n"
        "Part Arm at=(0, 1, 0)\n"
        "    Box size=0.5 color=#ffffff\n"
        "Clip Wave length=0.5 triggers=[Greet]\n"
        "    Arm turn 0=0 0.2=(10, 40, 0) 0.5=0\n"
        "    Event Hello at=0.2\n";
    const ModelSource texts = [this](const std::string& name) { return std::optional(name == "palette" ? "" : text); };
    const std::string file = Models::MakeFile(texts, "it");

    /// What is shown of it when the program finds such a file.
    ModelData ReadWith(std::optional<std::string> found) {
        Models models(texts, [&](const std::string&) { return found; });
        return *models.Find("it");
    }
    bool IsCurrent(std::string_view bytes) { return Models(texts).IsCurrent(bytes); }
};

TEST_F(ModelsTest, AFileSaysWhatItsTextSays) {
    ASSERT_TRUE(IsCurrent(file));
    const ModelData made = ReadWith(std::nullopt), read = ReadWith(file);
    EXPECT_EQ(read.mesh.indices, made.mesh.indices);
    ASSERT_EQ(read.mesh.vertices.size(), made.mesh.vertices.size());
    for (size_t i = 0; i < read.mesh.vertices.size(); ++i) {
        EXPECT_EQ(read.mesh.vertices[i].position, made.mesh.vertices[i].position);
        EXPECT_LT(glm::distance(read.mesh.vertices[i].normal, made.mesh.vertices[i].normal), 0.001f);
        EXPECT_NEAR(read.mesh.vertices[i].color.r, made.mesh.vertices[i].color.r, 0.003f);
    }
    EXPECT_EQ(read.frames->places, made.frames->places);
    EXPECT_EQ(read.FindPart("Arm"), 1);
    ASSERT_EQ(read.FindClip(StringHash("Greet")), 0);
    EXPECT_EQ(read.clips[0].events[0].name, "Hello");
    EXPECT_EQ(read.clips[0].Length(), 0.5f);
}

TEST_F(ModelsTest, ADamagedOrOldFileIsNeverTrusted) {
    for (size_t i = 0; i < file.size(); ++i) {
        std::string damaged = file;
        damaged[i] ^= 4;
        ASSERT_FALSE(IsCurrent(damaged)) << i;
    }
    EXPECT_FALSE(IsCurrent(""));
    EXPECT_FALSE(IsCurrent(std::string_view(file).substr(0, file.size() / 2)));
    text = "Box size=3";
    EXPECT_FALSE(IsCurrent(file));
    EXPECT_EQ(ReadWith(file).bounds.max.y, 3);
}

}  // namespace
}  // namespace engine
