#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/graphics/DrawState.h"
#include "engine/graphics/Texture.h"

namespace engine {

class Shader;

/// A value that shaders can read by its name.
using ShaderValue = std::variant<float, Color, Vec4, Mat4, std::shared_ptr<const Texture>>;
void SetShaderValue(Shader& shader, std::string_view name, const ShaderValue& value);

/// How a surface looks: a shader with its values. Shared by all that look the same, so that they are drawn at once; who
/// wants to look different takes a copy.
///
/// assets/materials/NAME.txt:
///
///     Material shader=Lit blend=alpha order=2
///         color=#88ccff80                     what the shader has: colours, numbers, (tuples), pictures
///         ("ui/Coin.png")
///
/// Shaders: "Lit" (sun and shadow) and "Unlit" have `color` and `picture`; others say in their source what they have.
class Material {
  public:
    explicit Material(std::string shader = "Lit") : shader_(std::move(shader)) {}

    /// The shared one of that name; null, and logged, when it is missing or broken.
    static std::shared_ptr<Material> Load(const std::string& name);
    /// What is drawn without a material.
    static const std::shared_ptr<Material>& Default();
    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

    const std::string& Name() const { return name_; }
    const std::string& ShaderName() const { return shader_; }

    void Set(std::string_view name, ShaderValue value);
    /// Null when it was never set.
    const ShaderValue* Find(std::string_view name) const;
    void SetColor(const Color& color) { Set("color", color); }
    Color GetColor() const;
    const Texture* Picture() const;

    /// Anything but None is see-through: drawn after what is solid, without hiding what is behind it.
    DrawState::Blend blend = DrawState::Blend::None;
    int order = 0;  ///< among see-through ones: higher is drawn later
    bool showsBackFaces = false;
    bool isGhost = false;  ///< see-through, but its own far sides don't shine through: previews of buildings
    float depthBias = 0;   ///< negative wins against what lies in the same plane
    bool isOnTop = false;  ///< in front of everything, while the feature "OnTopAll" is on

    /// For whoever draws: hands all values to the shader in use.
    void Apply(Shader& shader) const;

  private:
    struct Value {
        std::string name;
        ShaderValue value;
    };

    std::string name_;
    std::string shader_;
    std::vector<Value> values_;
};

/// For templates: `material=Ground`.
bool ReadValue(std::string_view text, std::shared_ptr<Material>& out);

}  // namespace engine
