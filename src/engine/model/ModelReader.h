#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Outline.h"
#include "engine/model/Movement.h"
#include "engine/model/Solid.h"

namespace engine {

/// The text of "NAME", or nothing when there is none.
using ModelSource = std::function<std::optional<std::string>(const std::string& name)>;

/// Builds a model from its text:
///
///     Box size=(1, 0.4, 1) bevel=0.05 color=stone       shapes stand on their place, `at`
///     Use parts/flag at=(0, 1, 0) wood=darkWood         another model; `wood` there is painted `darkWood` here
///     Part Head at=(0, 0.8, 0)                          moves on its own, around its place
///         Ball size=0.3 color=skin
///     Mirror                                            what stands below, and again on the left; parts in it get
///         Part Arm at=(0.3, 0.6, 0)                     the names RightArm and LeftArm
///     Clip Attack length=0.8                            also loop=true, triggers=[Strike]
///         Head pitch 0=0 0.3=-20 0.45=30 0.8=0          channel and time=value, in seconds
///         Event Attack_Trigger at=0.45
///
/// Shapes: Box size bevel · Cylinder radius top height sides bevel · Lathe profile sides · Ball size detail ·
/// Extrude outline depth bevel · Loft rings (of equally many points, joined) · Tube path radius end sides.
/// Groups: Group · Mirror · Ring count radius (arc) · Row count step · Part NAME · On PART (adds to one that is there).
/// Place of both: at, turn (pitch, yaw, roll), yaw, scale.
/// Form of a shape: taper and lean (of its top), twist, centered, rough (crooked by so much) with seed.
/// Paint of both: color (a name from "palette", #rrggbb), fade (the colour at its top), vary (each a bit different).
/// Channels: move turn grow (x, y, z), x y z pitch yaw roll, squash (height, keeping the volume); then linear or step.
class ModelReader {
  public:
    explicit ModelReader(ModelSource source) : source_(std::move(source)) {}

    /// Throws OutlineError with file, line and part.
    ModelData Read(const std::string& name) { return Read(name, 0); }
    /// The mesh of a model that was read, for views from far away: what shows from there, in simpler shapes.
    MeshData ReadCoarse(const ModelData& model);

  private:
    struct Paint {
        Color color;
        float team = 0;
    };
    using Palette = std::map<std::string, Paint>;
    class Line;

    /// What a line hands down to the lines below it.
    struct Scope {
        const std::string* file = nullptr;
        int part = 0;
        Mat4 place{1};              ///< in the part
        std::string before, after;  ///< what repeated parts get around their names
        const Palette* palette = nullptr;
        Paint paint;
        std::optional<Paint> fade;
        float vary = 0;
    };
    struct FoundClip {
        OutlineItem item;
        std::string file;
        bool isShared;  ///< and so may move parts that this model lacks
    };

    ModelData Read(const std::string& name, float coarseness);
    std::vector<OutlineItem> Load(const std::string& name, const std::string& asker);
    void ReadPalette();
    void ReadItems(const std::vector<OutlineItem>& items, const Scope& scope);
    void ReadItem(const OutlineItem& item, const Scope& outer);
    void ReadRepeated(Line& line, const Scope& scope);
    void ReadUse(Line& line, Scope scope);
    int AddPart(Line& line, Scope& scope);
    bool ReadSolid(Line& line, Solid& solid);
    void AddSolid(Line& line, const Solid& solid, const Scope& scope);
    void ReadClip(const FoundClip& found);
    void ReadTrack(const FoundClip& found, const OutlineItem& item, Movement& movement);

    ModelSource source_;
    Palette palette_;
    ModelData model_;
    std::vector<Joint> joints_;  // of every part
    std::vector<FoundClip> clips_;
    std::vector<Movement> movements_;
    std::vector<std::string> beingRead_;
    float coarseness_ = 0;  ///< about a tenth of it doesn't show; 0 for the whole model
};

}  // namespace engine
