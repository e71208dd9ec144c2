#include "engine/model/ModelReader.h"

#include <gtest/gtest.h>

#include "engine/base/StringHash.h"
#include "engine/files/Assets.h"
#include "support/Mistakes.h"

namespace engine {
namespace {

ModelData Read(const std::string& text, std::map<std::string, std::string> others = {}) {
    others["palette"] = "wood #804020\nblue #0000ff\nteam #ffffff team=1";
    others["it"] = text;
    ModelReader reader([&](const std::string& name) -> std::optional<std::string> {
        auto found = others.find(name);
        return found == others.end() ? std::nullopt : std::optional(found->second);
    });
    return reader.Read("it");
}

/// More than 0 when the faces look outwards.
float Volume(const MeshData& mesh) {
    float sum = 0;
    const auto at = [&](size_t i) { return mesh.vertices[mesh.indices[i]].position; };
    for (size_t i = 0; i < mesh.indices.size(); i += 3) sum += glm::dot(at(i), glm::cross(at(i + 1), at(i + 2))) / 6;
    return sum;
}

TEST(ModelReader, FromAfarSmallThingsAndRoundEdgesDoNotShow) {
    ModelReader reader([](const std::string& name) {
        return std::optional(name == "palette" ? ""
                                               : "Box size=1 bevel=0.1\nPart Nose\n  Box size=0.05\n  Box size=0.5");
    });
    const MeshData coarse = reader.ReadCoarse(reader.Read("it"));
    EXPECT_EQ(coarse.indices.size(), 2u * 12 * 3);
    EXPECT_EQ(coarse.vertices.back().part, 1);
    EXPECT_GT(reader.Read("it").mesh.indices.size(), coarse.indices.size()) << "and the next model is whole again";
}

TEST(ModelReader, ShapesAreClosedAndLookOutwards) {
    const std::pair<const char*, float> cases[] = {
        {"Box size=(1, 2, 3)", 6},
        {"Box size=(1, 2, 3) bevel=0.1", 5.883f},
        {"Box size=(2, 1, 2) taper=(0, 1)", 2},
        {"Cylinder radius=1 top=0 height=3 sides=64", 3.137f},
        {"Cylinder radius=1 height=1 sides=4 bevel=0.2", 1.851f},
        {"Lathe profile=[(1, 0), (1, 1), (0.5, 1), (0.5, 0.5)] sides=4", 1.75f},
        {"Ball size=2 detail=3", 4.15f},
        {"Extrude outline=[(0, 0), (2, 0), (2, 2), (1, 1), (0, 2)] depth=1", 3},
        {"Extrude outline=[(0, 0), (0, 2), (2, 2), (2, 0)] depth=1 bevel=0.25", 3.542f},
        {"Tube path=[(0, 0, 0), (0, 0, 1), (0, 0, 2)] radius=1 sides=4", 4},
    };
    for (const auto& [text, volume] : cases) {
        EXPECT_NEAR(Volume(Read(text).mesh), volume, 0.02f) << text;
        EXPECT_NEAR(Volume(Read("Mirror\n  " + std::string(text) + " at=(9, 0, 0)").mesh), volume * 2, 0.06f) << text;
    }
}

TEST(ModelReader, MirroredPartsTurnTheSameWayAndRepeatedOnesAreNumbered) {
    ModelData model = Read(R"(Mirror
    Part Arm at=(1, 2, 0)
        Box at=(0.5, 0, 0) size=0.2 centered=true
Row count=2 step=(0, 0, 1)
    Part Wheel
        Ball size=1
Clip Wave length=1
    LeftArm pitch 0=90
)");
    int left = model.FindPart("LeftArm");
    ASSERT_GE(left, 0);
    EXPECT_GE(model.FindPart("RightArm"), 0);
    EXPECT_GE(model.FindPart("Wheel2"), 0);
    EXPECT_NEAR(model.bounds.min.x, -1.6f, 0.001f);

    Vec3 ahead = Vec3(model.MoveOf(left, model.PoseAt(0, 0)) * Vec4(-1, 2, 1, 1));
    EXPECT_NEAR(glm::distance(ahead, Vec3(-1, 1, 0)), 0, 0.001f) << "pitch looks down on both sides";
}

TEST(ModelReader, UsedModelsCanBePaintedAndGetMoreOnTheirParts) {
    ModelData model =
        Read(R"(Use hut at=(5, 0, 0) wood=team
On Door
    Box size=1 color=blue
)",
             {{"hut", "Part Door at=(0, 1, 0)\n  Box size=1 color=wood\nClip Idle length=1\n  Window y 0=1"}});
    EXPECT_EQ(model.clips.size(), 1u);
    float team = 0;
    for (const Vertex& vertex : model.mesh.vertices) {
        team = std::max(team, vertex.team);
        EXPECT_GE(vertex.position.x, 4.4f);
        EXPECT_EQ(vertex.part, 1);
    }
    EXPECT_EQ(team, 1);
}

TEST(ModelReader, MistakesNameFileLineAndPart) {
    const std::pair<const char*, const char*> cases[] = {
        {"\nBox", "models/it.txt:2: Box in part Root: needs size="},
        {"Part Arm\n  Box size=x", "models/it.txt:2: Box in part Arm: size=x can't be read"},
        {"Box size=1 colour=wood", "'colour' means nothing here"},
        {"Box size=1 color=mud", "'mud' is neither a colour"},
        {"Box size=1 scale=0", "scale must not be 0"},
        {"Use nothing", "models/it.txt:1: there is no model 'nothing'"},
        {"Use it", "'it' uses itself"},
        {"Part A\nPart A", "there is a part 'A' already"},
        {"Row count=9999999 step=1\n  Box size=1", "count must be 1 to 200"},
        {"Clip A length=0", "length must be more than 0"},
        {"Clip A length=1\n  Arm y 0=1", "there is no such part"},
        {"Clip A length=1\n  Root y 2=1", "lies outside the clip"},
        {"Clip A length=1\n  Event Hit at=1.5", "lies outside the clip"},
    };
    for (const auto& [text, reason] : cases) {
        std::string mistake = MistakeIn([&, text = text] { Read(text); });
        EXPECT_NE(mistake.find(reason), std::string::npos) << text << ": " << mistake;
    }
}

TEST(ModelReader, AllModelsOfTheGameAreSoundAndCheapEnough) {
    ModelReader reader([](const std::string& name) { return Assets::Read("models/" + name + ".txt"); });
    for (std::string path : Assets::List("models", "*.txt")) {
        std::string name = path.substr(7, path.size() - 11);
        if (name == "palette" || name.starts_with("moves/")) continue;
        ModelData model;
        ASSERT_NO_THROW(model = reader.Read(name)) << name;
        EXPECT_LE(model.mesh.indices.size() / 3, 6000u) << name;
        for (const Clip& clip : model.clips) {
            if (clip.name != "Attack") continue;
            std::vector<std::string> events;
            for (const ClipEvent& event : clip.events) events.push_back(event.name);
            EXPECT_EQ(events, (std::vector<std::string>{"Attack_Trigger", "Attack_Finish"})) << name;
        }
    }
}

}  // namespace
}  // namespace engine
