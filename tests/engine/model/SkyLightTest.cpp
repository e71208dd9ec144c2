#include "engine/model/SkyLight.h"

#include <gtest/gtest.h>

#include "engine/model/ModelReader.h"

namespace engine {
namespace {

MeshData Bake(const std::string& text) {
    ModelReader reader(
        [&](const std::string& name) { return std::optional(name == "palette" ? "white #ffffff" : text); });
    MeshData mesh = reader.Read("it").mesh;
    BakeSkyLight(mesh);
    return mesh;
}

TEST(SkyLight, OnlyWhatCanBeSeenFromAboveStays) {
    EXPECT_EQ(Bake("Box size=4").indices.size(), 5u * 6) << "no bottom";
    EXPECT_EQ(Bake("Box size=4\nBox at=(0, 1, 0) size=1").indices.size(), 5u * 6) << "nor what is inside";
    EXPECT_EQ(Bake("Box size=4\nPart Jack\n  Box at=(0, 1, 0) size=1").indices.size(), 11u * 6)
        << "but it may come out";
}

TEST(SkyLight, ItIsDarkUnderARoof) {
    MeshData mesh =
        Bake("Box size=(4, 0.1, 4)\nBox at=(0, 0.1, 0) size=(1, 0.1, 1)\nBox at=(0, 1, 0) size=(3, 0.1, 3)");
    float brightest = 0, floor = 1;
    for (const Vertex& vertex : mesh.vertices) {
        if (vertex.normal.y < 0.5f) continue;
        brightest = std::max(brightest, vertex.color.g);
        if (std::abs(vertex.position.y - 0.2f) < 0.01f) floor = std::min(floor, vertex.color.g);
    }
    EXPECT_GT(brightest, 0.95f);
    EXPECT_LT(floor, 0.8f);
}

}  // namespace
}  // namespace engine
