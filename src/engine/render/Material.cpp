/*
 * Reads materials from text files, shares them by name and hands their values to shaders. Load
 * goes through ReadMaterial, which sends each field to ReadField: known words set members, and the
 * rest become named shader values. Broken content travels up as an OutlineError, which Load logs
 * and turns into null. When drawing, Apply passes the values on through SetShaderValue, which
 * picks the right call for the type held.
 */
#include "engine/render/Material.h"

#include "engine/base/Outline.h"
#include "engine/base/Words.h"
#include "engine/files/Assets.h"
#include "engine/graphics/Shader.h"

namespace engine {
namespace {

bool ReadBlend(std::string_view text, DrawState::Blend& out) {
    using enum DrawState::Blend;
    return ReadWord(text, out, {{"none", None}, {"alpha", Alpha}, {"add", Add}, {"max", Max}, {"multiply", Multiply}});
}

/// Colours begin with #, tuples with (, numbers are numbers; all else is a picture.
std::optional<ShaderValue> ReadShaderValue(const std::string& text) {
    Color color;
    Vec4 tuple{0};
    float number;
    // The picture comes last because any text could be a name: "0.5" has to end as a number before
    // a file is looked for.
    if (ReadValue(text, color)) return color;
    if (ReadValue(text, number)) return number;
    if (ReadValue(text, tuple)) return tuple;
    std::shared_ptr<const Texture> picture = Texture::Load(text);
    return picture ? std::optional<ShaderValue>(picture) : std::nullopt;
}

// False means that the value can't be read, which makes ReadMaterial give up the whole material.
// An unknown name is no error: `glow=2` is kept as the number 2 for the shader.
bool ReadField(Material& material, const OutlineItem::Field& field) {
    // ReadMaterial has already used it, as the shader can only be given to the constructor.
    if (field.name == "shader") return true;
    if (field.name == "blend") return ReadBlend(field.value, material.blend);
    if (field.name == "order") return ReadValue(field.value, material.order);
    if (field.name == "depthBias") return ReadValue(field.value, material.depthBias);
    if (field.name == "showsBackFaces") return ReadValue(field.value, material.showsBackFaces);
    if (field.name == "isGhost") return ReadValue(field.value, material.isGhost);
    if (field.name == "isOnTop") return ReadValue(field.value, material.isOnTop);
    std::optional<ShaderValue> value = ReadShaderValue(field.value);
    if (value) material.Set(field.name, std::move(*value));
    return value.has_value();
}

Material ReadMaterial(const std::string& text, const std::string& file) {
    std::vector<OutlineItem> items = ParseOutline(text, file);
    if (items.size() != 1 || items[0].word != "Material") throw OutlineError(file + ": holds no Material");
    const std::string* shader = items[0].FindField("shader");
    Material material(shader ? *shader : "Lit");
    for (const OutlineItem::Field& field : items[0].fields) {
        if (ReadField(material, field)) continue;
        throw OutlineError(fmt::format("{}:{}: {} can't be {}", file, field.line, field.name, field.value));
    }
    return material;
}

}  // namespace

void SetShaderValue(Shader& shader, std::string_view name, const ShaderValue& value) {
    std::visit(
        [&](const auto& known) {
            // Decided at compile time, since the other types, such as float, can't be
            // dereferenced. A null picture becomes plain white.
            if constexpr (std::is_same_v<std::decay_t<decltype(known)>, std::shared_ptr<const Texture>>) {
                shader.Set(name, known ? *known : Texture::White());
            } else {
                shader.Set(name, known);
            }
        },
        value);
}

std::shared_ptr<Material> Material::Load(const std::string& name) {
    static std::unordered_map<std::string, std::shared_ptr<Material>> known;  // null for a broken one
    // The null entry goes in before reading, so a name that failed is neither read nor logged
    // again. The map also keeps each loaded material alive until the program ends.
    auto [entry, isNew] = known.try_emplace(name);
    if (!isNew) return entry->second;
    std::string file = "materials/" + name + ".txt";
    std::optional<std::string> text = Assets::Read(file);
    if (!text) return nullptr;
    try {
        entry->second = std::make_shared<Material>(ReadMaterial(*text, file));
        entry->second->name_ = name;
    } catch (const OutlineError& error) {
        Log::Error("{}", error.what());
    }
    return entry->second;
}

const std::shared_ptr<Material>& Material::Default() {
    static const std::shared_ptr<Material> material = std::make_shared<Material>();
    return material;
}

// Replaces a value in place, so each name occurs once. A new name may move the list in memory,
// which ends the use of pointers that Find gave out earlier.
void Material::Set(std::string_view name, ShaderValue value) {
    for (Value& known : values_) {
        if (known.name != name) continue;
        known.value = std::move(value);
        return;
    }
    values_.push_back({std::string(name), std::move(value)});
}

const ShaderValue* Material::Find(std::string_view name) const {
    for (const Value& known : values_) {
        if (known.name == name) return &known.value;
    }
    return nullptr;
}

Color Material::GetColor() const {
    const ShaderValue* value = Find("color");
    // The file may have given another type, as `color=1` gives a number; the default colour then
    // stands in. Picture does likewise with null.
    const Color* color = value ? std::get_if<Color>(value) : nullptr;
    return color ? *color : Color{};
}

const Texture* Material::Picture() const {
    const ShaderValue* value = Find("picture");
    auto* picture = value ? std::get_if<std::shared_ptr<const Texture>>(value) : nullptr;
    // The pointer is only borrowed: replacing the picture in the material may destroy it.
    return picture ? picture->get() : nullptr;
}

// Colour and picture are sent even when unset, so that these two don't depend on what another
// material left in the same shader. Other names have no such fallback here.
void Material::Apply(Shader& shader) const {
    if (!Find("color")) shader.Set("color", Color{});
    if (!Find("picture")) shader.Set("picture", Texture::White());
    for (const Value& value : values_) SetShaderValue(shader, value.name, value.value);
}

bool ReadValue(std::string_view text, std::shared_ptr<Material>& out) {
    // Overwrites `out` even on failure, with null.
    out = Material::Load(std::string(text));
    return out != nullptr;
}

}  // namespace engine
