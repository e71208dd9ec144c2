/*
 * Builds a model from its outline text. Read parses the text into items and walks their tree; each
 * item gets its own copy of a Scope, which carries place, paint, part and name additions down to
 * its children. Shapes go straight into one mesh in model space, and other models are read in
 * place through ReadUse. Clips are set aside until the walk is over, because their tracks look up
 * parts by name. The model and its lists are members that Read starts anew, so one reader does one
 * model at a time; only the palette is kept.
 */
#include "engine/model/ModelReader.h"

#include <fmt/ranges.h>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtx/matrix_decompose.hpp>

#include "engine/base/StringHash.h"

namespace engine {
namespace {

[[noreturn]] void Fail(const std::string& file, int line, const std::string& reason) {
    throw OutlineError(fmt::format("models/{}.txt:{}: {}", file, line, reason));
}

// What the player could not tell apart at the usual distance isn't worth its triangles.
constexpr float kSmallestBevel = 0.018f;
// Balls narrower than this are made with detail 0, whatever they ask for.
constexpr float kSmallestRound = 0.17f;
// Nor are these from far away, where the model is one unit large.
constexpr float kSmallestCoarse = 0.1f;
// Both coarse limits are multiplied by the coarseness, so they are shares of the model's size
// until that reaches its cap.
constexpr float kSmallestCoarseRound = 0.25f;

constexpr float kLargestCoarseness = 1;  // so that shadows of large things keep what shows from near

// Takes the radius divided by the coarseness: 0.05 in a model of size 0.5 counts as 0.1 and gets 4
// sides.
int CoarseSides(float radius) {
    return radius < 0.05f ? 3 : radius < 0.12f ? 4 : 6;
}

// Mirrors left and right. It undoes itself, so multiplying by it twice changes nothing, which
// AddPart relies on.
const Mat4 kFlip = glm::scale(Mat4(1), Vec3(-1, 1, 1));

/// Triangles of one face come one after the other, so a corner that they share is among the latest ones.
uint32_t AddVertex(MeshData& mesh, size_t first, const Vertex& vertex) {
    // Looks at the last six vertices at most, and never before `first`, where the current solid
    // begins. Normals more than about 0.8 degrees apart keep their own vertices, so edges stay
    // hard. Colour and team aren't compared, as within a solid they follow from the point's
    // height.
    size_t count = mesh.vertices.size();
    for (size_t i = count; i > first && i + 6 > count; --i) {
        const Vertex& other = mesh.vertices[i - 1];
        if (other.position == vertex.position && glm::dot(other.normal, vertex.normal) > 0.9999f)
            return static_cast<uint32_t>(i - 1);
    }
    mesh.vertices.push_back(vertex);
    return static_cast<uint32_t>(count);
}

/// A number from 0 to 1 that depends on nothing but the point, so that neighbours agree about their common corners.
float Chance(Vec3 point, float seed) {
    // Points are rounded to 1/2000 of a unit first, so that the small errors of different ways to
    // the same corner seldom matter. The top 24 bits are used because a float holds them exactly,
    // which keeps the result below 1. Other constants here would reshape every rough model and
    // change every varied shade.
    auto mix = static_cast<uint32_t>(static_cast<int>(seed * 977)) * 2654435761u;
    for (int i = 0; i < 3; ++i) {
        mix ^= static_cast<uint32_t>(static_cast<int>(std::lround(point[i] * 2000)));
        mix *= 2246822519u;
        mix ^= mix >> 15;
    }
    return static_cast<float>((mix * 3266489917u) >> 8) / static_cast<float>(1u << 24);
}

Vec3 Crooked(Vec3 point, float amount, float seed) {
    // Each axis moves by up to `amount` either way and has a seed of its own, or points would only
    // move along one diagonal.
    return point + (Vec3(Chance(point, seed), Chance(point, seed + 1), Chance(point, seed + 2)) * 2.0f - 1.0f) * amount;
}

// Works by the height t, from 0 at the bottom to 1 at the top: a taper of 0.5 leaves 0.75 of the
// width halfway up. The order counts: narrowed first, then twisted about the upright axis, then
// leaned, so the twist doesn't turn the direction of the lean. A flat solid has its height raised
// to 0.0001 to keep the division possible.
void Deform(Solid& solid, Vec2 taper, Vec2 lean, float twist, bool isCentered) {
    float low = 1e9f, high = -1e9f;
    for (Vec3 point : solid) low = std::min(low, point.y), high = std::max(high, point.y);
    float height = std::max(high - low, 0.0001f);
    for (Vec3& point : solid) {
        float t = (point.y - low) / height, angle = twist * kDegrees * t;
        Vec2 flat = Vec2(point.x, point.z) * glm::mix(Vec2(1), taper, t);
        flat = Vec2(flat.x * std::cos(angle) + flat.y * std::sin(angle),
                    flat.y * std::cos(angle) - flat.x * std::sin(angle));
        flat += lean * t;
        point = Vec3(flat.x, isCentered ? point.y - (low + high) / 2 : point.y, flat.y);
    }
}

/// Judged by the sides of the box around it.
bool ShowsFromAfar(const Solid& solid, const Mat4& place, float coarseness) {
    Vec3 low(1e9f), high(-1e9f);
    for (Vec3 point : solid) low = glm::min(low, point), high = glm::max(high, point);
    Vec3 size = high - low;
    // The lengths of the columns are the scale along each axis, so a turn doesn't change the
    // result.
    for (int i = 0; i < 3; ++i) size[i] *= glm::length(Vec3(place[i]));
    // Compares half the box's surface with that of a cube with sides of 0.1 times the coarseness.
    // At coarseness 1 the limit is 0.03: a pole of 1 by 0.02 by 0.02 has 0.0404 and stays, though
    // it is thin.
    return size.x * size.y + size.y * size.z + size.z * size.x > 3 * std::pow(kSmallestCoarse * coarseness, 2.0f);
}

}  // namespace

/// A line whose fields are taken one by one, so that those left over are mistakes.
class ModelReader::Line {
  public:
    // The item and the file name are only referred to, so both must outlive the line; the part's
    // name is copied.
    Line(const OutlineItem& what, const std::string& fileName, std::string partName)
        : item(what), file(fileName), part_(std::move(partName)), isTaken_(what.fields.size()) {}

    [[noreturn]] void Fail(const std::string& reason) const {
        engine::Fail(file, item.line, fmt::format("{} in part {}: {}", item.word, part_, reason));
    }

    // Marks just the first field of that name. A second one stays untaken and is reported with
    // those left over.
    const std::string* Take(std::string_view name) {
        for (size_t i = 0; i < item.fields.size(); ++i) {
            if (item.fields[i].name != name) continue;
            isTaken_[i] = true;
            return &item.fields[i].value;
        }
        return nullptr;
    }
    template <class Value>
    Value Take(std::string_view name, Value fallback) {
        // A missing field gives the fallback, but one that can't be read is an error and never
        // falls back silently.
        const std::string* text = Take(name);
        if (text && !ReadValue(*text, fallback)) Fail(fmt::format("{}={} can't be read", name, *text));
        return fallback;
    }
    template <class Value>
    Value Need(std::string_view name) {
        // Asked for beforehand, since Take alone can't tell a missing field from one that holds
        // the default.
        if (!item.FindField(name)) Fail(fmt::format("needs {}=", name));
        return Take(name, Value{});
    }
    float NeedPositive(std::string_view name) {
        auto value = Need<float>(name);
        if (value <= 0) Fail(fmt::format("{} must be more than 0", name));
        return value;
    }
    std::string NeedValue() const {
        if (item.values.empty()) Fail("needs a name");
        return item.values[0];
    }
    std::vector<const OutlineItem::Field*> Left() const {
        std::vector<const OutlineItem::Field*> left;
        for (size_t i = 0; i < item.fields.size(); ++i) {
            if (!isTaken_[i]) left.push_back(&item.fields[i]);
        }
        return left;
    }

    const Paint& PaintNamed(const std::string& name, const Palette& palette) const {
        auto found = palette.find(name);
        if (found == palette.end()) Fail(fmt::format("'{}' is neither a colour of the palette nor #rrggbb", name));
        return found->second;
    }
    Paint ToPaint(const std::string& text, const Palette& palette) const {
        Paint paint;
        // What reads as a colour is taken as one; only other text is looked up in the palette.
        return ReadValue(text, paint.color) ? paint : PaintNamed(text, palette);
    }

    const OutlineItem& item;
    const std::string& file;

  private:
    std::string part_;
    std::vector<bool> isTaken_;
};

// Needs a model that Read has finished, for its name and bounds. The longest side becomes the
// coarseness, up to 1: 0.8 for a model 0.4 by 0.8 by 0.3, and 1 for a house 3 wide. Parts are
// added in the same order whatever the coarseness, so the part numbers in this mesh fit the full
// model.
MeshData ModelReader::ReadCoarse(const ModelData& model) {
    const Vec3 size = model.bounds.max - model.bounds.min;
    return Read(model.name, std::min(std::max({size.x, size.y, size.z}), kLargestCoarseness)).mesh;
}

ModelData ModelReader::Read(const std::string& name, float coarseness) {
    coarseness_ = coarseness;
    model_ = {};
    model_.name = name;
    // Part 0 is the root, to which shapes outside of any Part belong. Joints are kept under the
    // same indices as parts, so both lists have to grow together.
    model_.parts.push_back({"Root"});
    joints_ = {{}};
    clips_.clear();
    movements_.clear();
    if (palette_.empty()) ReadPalette();

    Scope scope;
    scope.file = &name;
    scope.palette = &palette_;
    std::vector<OutlineItem> items = Load(name, "");
    // Set anew, so names left behind by a reading that failed don't count as being read.
    beingRead_ = {name};
    ReadItems(items, scope);
    // In the order they were found, which decides between clips of the same name: the later one
    // wins.
    for (const FoundClip& clip : clips_) ReadClip(clip);
    // A coarse reading is only used for its mesh, so its movements needn't be baked.
    if (coarseness_ == 0) BakeMovements(model_, joints_, movements_);
    model_.bounds = model_.mesh.ComputeBounds();
    return std::move(model_);
}

// `asker` is put before the message as it stands: the file and line of a Use, or nothing for a
// model that was asked for directly.
std::vector<OutlineItem> ModelReader::Load(const std::string& name, const std::string& asker) {
    std::optional<std::string> text = source_(name);
    if (!text) throw OutlineError(fmt::format("{}there is no model '{}'", asker, name));
    return ParseOutline(*text, "models/" + name + ".txt");
}

void ModelReader::ReadPalette() {
    const std::string file = "palette";
    for (const OutlineItem& item : Load(file, "")) {
        Line line(item, file, "palette");
        Paint paint;
        if (!ReadValue(line.NeedValue(), paint.color)) line.Fail("isn't a colour like #b9ab95");
        paint.team = line.Take("team", 0.0f);
        palette_[item.word] = paint;
    }
}

void ModelReader::ReadItems(const std::vector<OutlineItem>& items, const Scope& scope) {
    for (const OutlineItem& item : items) {
        if (item.word == "Clip") {
            // The last value marks a clip that comes from a used model. What is stored must not
            // depend on `items`, because ReadUse drops its list before the clips are read.
            clips_.push_back({item, *scope.file, beingRead_.size() > 1});
        } else {
            ReadItem(item, scope);
        }
    }
}

void ModelReader::ReadItem(const OutlineItem& item, const Scope& outer) {
    // A copy, so that what this item changes reaches its children but not its siblings.
    Scope scope = outer;
    Line line(item, *scope.file, model_.parts[scope.part].name);

    Vec3 turn = line.Take("turn", Vec3(0));
    turn.y += line.Take("yaw", 0.0f);
    Mat4 place = glm::translate(Mat4(1), line.Take("at", Vec3(0))) * glm::mat4_cast(FromEuler(turn));
    // Scaled first, then turned, then moved, all within the place of the parent.
    scope.place = scope.place * glm::scale(place, line.Take("scale", Vec3(1)));
    // A side scaled to nothing would leave shapes without volume and a part's place that can't be
    // taken apart into move, turn and scale.
    if (std::abs(glm::determinant(scope.place)) < 1e-12f) line.Fail("scale must not be 0");
    if (const std::string* color = line.Take("color")) {
        scope.paint = line.ToPaint(*color, *scope.palette);
        // A new colour ends a fade from further out. The item's own fade is read afterwards, so
        // both can stand on one line.
        scope.fade.reset();
    }
    if (const std::string* fade = line.Take("fade")) scope.fade = line.ToPaint(*fade, *scope.palette);
    scope.vary = line.Take("vary", scope.vary);

    // Goes before the check for fields left over, because for a Use those are colours to replace.
    if (item.word == "Use") return ReadUse(line, scope);
    Solid solid;
    if (ReadSolid(line, solid)) {
        AddSolid(line, solid, scope);
    } else if (item.word == "Part") {
        scope.part = AddPart(line, scope);
    } else if (item.word == "On") {
        // The additions let "On Arm" inside a Mirror find the right arm in the first round and the
        // left one in the second. Only parts that were added earlier can be found.
        scope.part = model_.FindPart(scope.before + line.NeedValue() + scope.after);
        if (scope.part < 0) line.Fail(fmt::format("there is no part '{}' above", line.NeedValue()));
        // What is below counts from the named part and not from the groups around this item. Only
        // their mirroring is kept, so that shapes on the left stay flipped.
        scope.place = glm::determinant(glm::mat3(outer.place)) < 0 ? kFlip * place : place;
    } else if (item.word == "Ring" || item.word == "Row" || item.word == "Mirror") {
        return ReadRepeated(line, scope);
    } else if (item.word != "Group") {
        line.Fail("is no shape and no group");
    }
    // By now each kind has taken the fields it knows, so the rest are misspelt or out of place. A
    // field that is only taken under some condition would be reported here.
    if (!line.Left().empty()) line.Fail(fmt::format("'{}' means nothing here", line.Left()[0]->name));
    if (!solid.empty() && !item.children.empty()) line.Fail("a shape has nothing below it; put both in a Group");
    ReadItems(item.children, scope);
}

void ModelReader::ReadRepeated(Line& line, const Scope& scope) {
    bool isRing = line.item.word == "Ring", isMirror = line.item.word == "Mirror";
    int count = isMirror ? 2 : line.Need<int>("count");
    if (count < 1 || count > 200) line.Fail("count must be 1 to 200");
    float radius = isRing ? line.Take("radius", 0.0f) : 0;
    float arc = isRing ? line.Take("arc", 360.0f) : 0;
    Vec3 step = isRing || isMirror ? Vec3(0) : line.Need<Vec3>("step");
    if (!line.Left().empty()) line.Fail(fmt::format("'{}' means nothing here", line.Left()[0]->name));

    for (int i = 0; i < count; ++i) {
        Scope one = scope;
        auto number = static_cast<float>(i);
        if (isMirror) {
            // The first round stays as written and is the right side. Flipping comes last in the
            // product, so it happens in the space of the children, before the group's own place.
            if (i == 1) one.place = one.place * kFlip;
            one.before = (i == 0 ? "Right" : "Left") + one.before;
        } else if (isRing) {
            // A full circle leaves out its end, which is also its start: 4 copies stand at 0, 90,
            // 180 and 270 degrees. A shorter arc has a copy at both ends: 4 over 90 degrees stand
            // at 0, 30, 60 and 90. A single copy would divide by 0 without the max.
            float steps = arc >= 360 ? static_cast<float>(count) : std::max(1.0f, static_cast<float>(count - 1));
            one.place = glm::rotate(one.place, number * arc / steps * kDegrees, Vec3(0, 1, 0));
            // Moved out after the turn, along the copy's own z, so each one faces away from the
            // middle.
            one.place = glm::translate(one.place, Vec3(0, 0, radius));
        } else {
            // The row is centred on its place: 4 copies stand at -1.5, -0.5, 0.5 and 1.5 steps.
            one.place = glm::translate(one.place, step * (number - static_cast<float>(count - 1) / 2));
        }
        // Numbers from 1 keep the names of repeated parts apart, as AddPart allows a name only
        // once. Those of nested rows follow each other, the outer one first.
        if (!isMirror) one.after += std::to_string(i + 1);
        ReadItems(line.item.children, one);
    }
}

void ModelReader::ReadUse(Line& line, Scope scope) {
    std::string name = line.NeedValue();
    // Only models still being read are refused; using the same one twice side by side is fine.
    if (std::find(beingRead_.begin(), beingRead_.end(), name) != beingRead_.end())
        line.Fail(fmt::format("'{}' uses itself", name));
    Palette palette = *scope.palette;
    for (const OutlineItem::Field* field : line.Left()) {
        // Called for its error alone: a field must name a colour that the palette has. Values are
        // looked up in the outer palette and not in the copy, so two colours can be swapped on one
        // line.
        line.PaintNamed(field->name, *scope.palette);
        palette[field->name] = line.ToPaint(field->value, *scope.palette);
    }
    std::vector<OutlineItem> items = Load(name, fmt::format("models/{}.txt:{}: ", line.file, line.item.line));
    // The scope points to `name` and `palette` here, which live until the items are read. Place,
    // paint, part and name additions stay, so the used model hangs on the current part and its
    // parts are named like those around it.
    scope.file = &name;
    scope.palette = &palette;
    beingRead_.push_back(name);
    ReadItems(items, scope);
    beingRead_.pop_back();
}

int ModelReader::AddPart(Line& line, Scope& scope) {
    ModelPart part;
    part.name = scope.before + line.NeedValue() + scope.after;
    Joint joint{scope.part};
    if (model_.FindPart(part.name) >= 0) line.Fail(fmt::format("there is a part '{}' already", part.name));
    // Vertices store their part in a byte, so the limit has to fit into one.
    if (model_.parts.size() >= ModelData::kMostParts)
        line.Fail(fmt::format("more than {} parts", ModelData::kMostParts));

    // A part on the left side keeps a place without mirroring, so that turns mean the same there; its shapes are
    // flipped.
    bool isFlipped = glm::determinant(glm::mat3(scope.place)) < 0;
    // With a mirrored place that also moves by 0.5 along x, kFlip * move(0.5) * kFlip is a plain
    // move by -0.5. The flip that was taken out goes into the scope's place below, so the shapes
    // end up where they would have been.
    Mat4 place = isFlipped ? scope.place * kFlip : scope.place;
    Vec3 skew;
    Vec4 perspective;
    // The joint keeps move, turn and scale. Skew, as from a turn inside an uneven scale, is left
    // out.
    glm::decompose(place, joint.scale, joint.rotation, joint.position, skew, perspective);
    // The place at rest in model space, which needs the parent's to be known. It is, as parents
    // are added before their children.
    part.place = model_.parts[scope.part].place * joint.ToParent();
    scope.place = isFlipped ? kFlip : Mat4(1);
    model_.parts.push_back(std::move(part));
    joints_.push_back(joint);
    return static_cast<int>(model_.parts.size()) - 1;
}

// Returns false for a word that is no shape, with `solid` still empty. After true it is never
// empty, and ReadItem tells shapes from groups by that.
bool ModelReader::ReadSolid(Line& line, Solid& solid) {
    const std::string& shape = line.item.word;
    const auto takeBevel = [&] {
        // Taken even when it is then dropped, or a coarse reading would report the field as left
        // over.
        float bevel = line.Take("bevel", 0.0f);
        return coarseness_ > 0 || bevel < kSmallestBevel ? 0 : bevel;
    };
    const auto takeSides = [&](int usual, float radius) {
        const int sides = line.Take("sides", usual);
        // Fewer sides than the coarse limit are kept: 3 stay 3 where 6 are allowed.
        return coarseness_ > 0 ? std::min(sides, CoarseSides(radius / coarseness_)) : sides;
    };
    if (shape == "Box") {
        solid = MakeBox(line.Need<Vec3>("size"), takeBevel());
    } else if (shape == "Cylinder") {
        float radius = line.Need<float>("radius"), top = line.Take("top", radius), height = line.Need<float>("height");
        float bevel = takeBevel();
        std::vector<Vec2> profile{{radius, 0}, {top, height}};
        // Points go from bottom to top as radius and height. The bevel cuts each rim with one more
        // point, inwards at the ends and along the wall.
        if (bevel > 0) profile = {{radius - bevel, 0}, {radius, bevel}, {top, height - bevel}, {top - bevel, height}};
        solid = MakeLathe(profile, takeSides(8, std::max(radius, top)));
    } else if (shape == "Lathe") {
        const auto profile = line.Need<std::vector<Vec2>>("profile");
        float radius = 0;
        for (Vec2 point : profile) radius = std::max(radius, point.x);
        solid = MakeLathe(profile, takeSides(8, radius));
    } else if (shape == "Ball") {
        auto size = line.Need<Vec3>("size");
        const int detail = line.Take("detail", 1);
        const float widest = std::max({size.x, size.y, size.z});
        // At coarseness 1 balls below 0.25 get -1, those below 0.5 get 0 and larger ones what they
        // ask for. At coarseness 0 a ball with any width skips this branch, and 0.17 is the only
        // limit.
        if (widest < kSmallestCoarseRound * coarseness_) {
            solid = MakeBall(size, -1);
        } else {
            // Of what is nearly all ball, such as a rock, the shadow would shrink with fewer sides.
            solid = MakeBall(size, widest < std::max(kSmallestRound, coarseness_ / 2) ? 0 : detail);
        }
    } else if (shape == "Extrude") {
        auto outline = line.Need<std::vector<Vec2>>("outline");
        solid = MakeExtrusion(outline, line.Need<float>("depth"), takeBevel());
    } else if (shape == "Loft") {
        solid = MakeLoft(line.Need<std::vector<std::vector<Vec3>>>("rings"));
    } else if (shape == "Tube") {
        float radius = line.Need<float>("radius"), end = line.Take("end", radius);
        auto path = line.Need<std::vector<Vec3>>("path");
        solid = MakeTube(path, radius, end, takeSides(6, std::max(radius, end)));
    } else {
        return false;
    }
    if (solid.empty()) line.Fail("has no volume");
    return true;
}

void ModelReader::AddSolid(Line& line, const Solid& shape, const Scope& scope) {
    Solid solid = shape;
    Vec2 taper = line.Take("taper", Vec2(1)), lean = line.Take("lean", Vec2(0));
    Deform(solid, taper, lean, line.Take("twist", 0.0f), line.Take("centered", false));
    // All fields are taken before a coarse reading may drop the solid, so that both readings
    // accept the same text.
    float rough = line.Take("rough", 0.0f), seed = line.Take("seed", 0.0f);

    Mat4 place = model_.parts[scope.part].place * scope.place;
    if (coarseness_ > 0 && !ShowsFromAfar(solid, place, coarseness_)) return;
    // Measured after Deform, which may have moved the solid to its centre. The fade runs over this
    // height in the solid's own space, so it turns along with the shape.
    float low = 1e9f, high = -1e9f;
    for (Vec3 point : solid) low = std::min(low, point.y), high = std::max(high, point.y);
    // One shade for the whole solid, between 1 - vary and 1 + vary. It comes from the place alone,
    // so it is the same at each reading, while copies in a row differ.
    float light = 1 + (Chance(Vec3(place[3]), 5) * 2 - 1) * scope.vary;
    const Paint &bottom = scope.paint, &top = scope.fade ? *scope.fade : bottom;
    bool isFlipped = glm::determinant(glm::mat3(place)) < 0;

    MeshData& mesh = model_.mesh;
    size_t first = mesh.vertices.size();
    for (size_t i = 0; i < solid.size(); i += 3) {
        Vertex corners[3];
        for (size_t j = 0; j < 3; ++j) {
            Vec3 point = solid[i + j];
            float t = high > low ? (point.y - low) / (high - low) : 0;
            Vertex& vertex = corners[j];
            vertex.position = Vec3(place * Vec4(point, 1));
            // Done in model space, so corners that two solids share move together if `rough` and
            // `seed` are the same, and copies at different places get different dents.
            if (rough > 0) vertex.position = Crooked(vertex.position, rough, seed);
            vertex.color = {glm::mix(bottom.color.r, top.color.r, t) * light,
                            glm::mix(bottom.color.g, top.color.g, t) * light,
                            glm::mix(bottom.color.b, top.color.b, t) * light, 1};
            vertex.team = glm::mix(bottom.team, top.team, t);
            vertex.part = static_cast<uint8_t>(scope.part);
        }
        // Mirroring turns the order of corners around, and the normal below is worked out from
        // that order. Without the swap it would point inwards.
        if (isFlipped) std::swap(corners[1], corners[2]);
        // One normal for the whole triangle, from the corners as they finally lie. The factor
        // keeps small triangles from giving a product near zero.
        Vec3 normal = SafeNormalize(glm::cross((corners[1].position - corners[0].position) * 1000.0f,
                                               (corners[2].position - corners[0].position) * 1000.0f));
        for (Vertex& vertex : corners) {
            vertex.normal = normal;
            mesh.indices.push_back(AddVertex(mesh, first, vertex));
        }
    }
}

void ModelReader::ReadClip(const FoundClip& found) {
    Line line(found.item, found.file, "Clip");
    Movement movement;
    Clip& clip = movement.clip;
    clip.name = line.NeedValue();
    // The clip answers to its own name first and then to each of its triggers.
    clip.ids = {StringHash(clip.name)};
    movement.length = line.NeedPositive("length");
    clip.isLooping = line.Take("loop", false);
    for (const std::string& trigger : line.Take("triggers", std::vector<std::string>{}))
        clip.ids.push_back(StringHash(trigger));
    if (!line.Left().empty()) line.Fail(fmt::format("'{}' means nothing here", line.Left()[0]->name));

    for (const OutlineItem& item : found.item.children) {
        if (item.word != "Event") {
            // Any other word is the name of a part. The length has been read by now, as keys and
            // events are checked against it.
            ReadTrack(found, item, movement);
            continue;
        }
        Line event(item, found.file, clip.name);
        float time = event.Need<float>("at");
        if (time < 0 || time > movement.length) event.Fail("lies outside the clip");
        clip.events.push_back({time, event.NeedValue(), StringHash(event.NeedValue())});
    }
    // Events at the same time keep the order of the text.
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](const ClipEvent& a, const ClipEvent& b) { return a.time < b.time; });
    // A later clip replaces an earlier one of the same name, so a model can give its own version
    // below a Use.
    std::erase_if(movements_, [&](const Movement& other) { return other.clip.name == clip.name; });
    movements_.push_back(std::move(movement));
}

void ModelReader::ReadTrack(const FoundClip& found, const OutlineItem& item, Movement& movement) {
    using Channel = Curve::Channel;
    // The first channel and how many follow it. Triples are reached by counting up, so X, Y, Z,
    // then Pitch, Yaw, Roll, and the three scales must each stand in a row in the enum.
    static const std::map<std::string, std::pair<Channel, int>> kChannels{
        {"move", {Channel::X, 3}},       {"turn", {Channel::Pitch, 3}}, {"grow", {Channel::ScaleX, 3}},
        {"x", {Channel::X, 1}},          {"y", {Channel::Y, 1}},        {"z", {Channel::Z, 1}},
        {"pitch", {Channel::Pitch, 1}},  {"yaw", {Channel::Yaw, 1}},    {"roll", {Channel::Roll, 1}},
        {"squash", {Channel::Squash, 1}}};
    static const std::map<std::string, Curve::Ease> kEases{
        {"smooth", Curve::Ease::Smooth}, {"linear", Curve::Ease::Linear}, {"step", Curve::Ease::Step}};

    Line line(item, found.file, "clip " + movement.clip.name);
    int part = model_.FindPart(item.word);
    // A clip of a used model may move parts that this one lacks or has under another name. Such a
    // track is skipped before anything else in it is checked.
    if (part < 0 && found.isShared) return;
    if (part < 0) line.Fail("there is no such part");
    auto channel = kChannels.find(line.NeedValue());
    if (channel == kChannels.end()) line.Fail(fmt::format("'{}' is no channel", item.values[0]));
    auto ease = kEases.find(item.values.size() > 1 ? item.values[1] : "smooth");
    if (ease == kEases.end()) line.Fail(fmt::format("'{}' is no ease", item.values[1]));
    if (item.fields.empty()) line.Fail("has no keys");

    auto [first, count] = channel->second;
    for (int i = 0; i < count; ++i) {
        // Each channel gets a curve of its own: a "turn" key of 0, 90, 0 puts 0 into the pitch
        // curve, 90 into yaw and 0 into roll. A track of one channel uses only the first number of
        // its keys.
        Curve curve(part, static_cast<Channel>(static_cast<int>(first) + i), ease->second);
        for (const OutlineItem::Field& key : item.fields) {
            float time = 0;
            Vec3 value(0);
            if (!ReadValue(key.name, time) || !ReadValue(key.value, value))
                line.Fail(fmt::format("{}={} is no key", key.name, key.value));
            if (time < 0 || time > movement.length) line.Fail(fmt::format("the key at {} lies outside the clip", time));
            curve.Add(time, value[i]);
        }
        // Called once all keys are in, with the length and whether the clip loops, which the keys
        // alone don't tell.
        curve.Finish(movement.length, movement.clip.isLooping);
        movement.curves.push_back(std::move(curve));
    }
}

}  // namespace engine
