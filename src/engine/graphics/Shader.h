#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Texture;

/// A program for the GPU from assets/shaders/NAME.glsl, which holds both stages: `#ifdef VERTEX … #else … #endif`.
/// `#include "Other.glsl"` works. Compiled when first used.
class Shader {
  public:
    /// Each of `defines` is #defined in front of the source.
    explicit Shader(std::string name, std::vector<std::string> defines = {});
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    const std::string& Name() const { return name_; }

    /// Draws with it from now on. False when it is missing or broken, which is logged once with file and line.
    bool Use();

    // Values for the shader in use; those that it doesn't have are ignored. Colours arrive as they are written (sRGB).
    void Set(std::string_view uniform, float value);
    void Set(std::string_view uniform, int value);
    void Set(std::string_view uniform, Vec2 value);
    void Set(std::string_view uniform, Vec3 value);
    void Set(std::string_view uniform, Vec4 value);
    void Set(std::string_view uniform, const Color& value) { Set(uniform, Vec4(value.r, value.g, value.b, value.a)); }
    void Set(std::string_view uniform, const Mat4& value);
    void Set(std::string_view uniform, const Texture& texture);

  private:
    struct Uniform {
        std::string name;
        int location = -1;
        int textureUnit = -1;  ///< for samplers
    };

    void Compile();
    void FindUniforms();
    const Uniform* Find(std::string_view name) const;

    std::string name_;
    std::vector<std::string> defines_;
    std::vector<Uniform> uniforms_;
    unsigned program_ = 0;
    bool isCompiled_ = false;
};

}  // namespace engine
