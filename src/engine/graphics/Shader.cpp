/*
 * Turns a .glsl file and its includes into a GPU program and sets its uniforms. The first Use
 * compiles: Source gathers the text, CompileStage takes that same text twice with another define
 * in front, and FindUniforms lists what the linked program has, so that Set finds locations by
 * name without asking GL. program_ stays 0 when a step fails, and since there is only one attempt,
 * each later Use just returns false. Set writes into the program in use, so Use has to come first.
 */
#include "engine/graphics/Shader.h"

#include <sstream>

#include "engine/files/Assets.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

/// The text of a shader with what it includes; the compiler's messages then name file and line.
struct Source {
    std::string text;
    std::vector<std::string> files;

    bool Add(const std::string& file) {
        std::optional<std::string> content = Assets::Read("shaders/" + file);
        if (!content) return false;
        size_t number = files.size();
        files.push_back(file);
        // The second number is the file's place in `files`. Drivers repeat it in their messages,
        // and Explain turns it back into a name.
        text += fmt::format("#line 1 {}\n", number);
        std::istringstream lines(*content);
        std::string line;
        for (int i = 1; std::getline(lines, line); ++i) {
            // Only at the very start of a line; an indented include is passed on as it is.
            if (line.rfind("#include \"", 0) != 0) {
                text += line + "\n";
                continue;
            }
            // The name begins behind the 10 characters of `#include "` and ends before the next
            // quote. What it includes itself is added on the way.
            if (!Add(line.substr(10, line.find('"', 10) - 10))) return false;
            text += fmt::format("#line {} {}\n", i + 1, number);
        }
        return true;
    }

    /// "2:17(5): error" is what drivers write for line 17 of the third file.
    std::string Explain(const std::string& message) const {
        std::string out;
        std::istringstream lines(message);
        for (std::string line; std::getline(lines, line);) {
            size_t colon = line.find(':');
            // A line without a colon gets a number that no file has, and so stays as it is.
            size_t number = colon == std::string::npos ? files.size() : std::strtoul(line.c_str(), nullptr, 10);
            // strtoul makes 0 of words, too; without the test for a digit, `error: ...` would be
            // blamed on the first file.
            bool isPlace = colon != std::string::npos && colon > 0 && std::isdigit(static_cast<unsigned char>(line[0]));
            if (isPlace && number < files.size()) line = "shaders/" + files[number] + line.substr(colon);
            out += "\n" + line;
        }
        return out;
    }
};

unsigned CompileStage(unsigned stage, const std::string& head, const Source& source) {
    // The source starts with its own #line, so however long the head is, the line numbers in
    // messages stay right.
    std::string text = head + source.text;
    const char* start = text.c_str();
    unsigned shader = glCreateShader(stage);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    int isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (isFine) return shader;
    char message[4096] = "";
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    Log::Error("shader {} doesn't compile:{}", source.files[0], source.Explain(message));
    glDeleteShader(shader);
    return 0;
}

}  // namespace

Shader::Shader(std::string name, std::vector<std::string> defines)
    : name_(std::move(name)), defines_(std::move(defines)) {}

Shader::~Shader() {
    if (program_) glDeleteProgram(program_);
}

bool Shader::Use() {
    if (!isCompiled_) Compile();
    if (program_) glUseProgram(program_);
    return program_ != 0;
}

void Shader::Compile() {
    // Set before anything can fail, so that a broken shader isn't compiled and logged again with
    // each Use.
    isCompiled_ = true;
    Source source;
    if (!source.Add(name_ + ".glsl")) return;
    // GLSL wants #version before all else, so the defines follow it. ES has no default precision
    // for floats in fragment shaders, nor for shadow samplers.
    std::string head =
        "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2DShadow;\n";
    for (const std::string& define : defines_) head += "#define " + define + "\n";

    unsigned vertex = CompileStage(GL_VERTEX_SHADER, head + "#define VERTEX\n", source);
    // Left out when the vertex stage is broken, so that a mistake in what both share is logged
    // once.
    unsigned fragment = vertex ? CompileStage(GL_FRAGMENT_SHADER, head + "#define FRAGMENT\n", source) : 0;
    if (!fragment) {
        if (vertex) glDeleteShader(vertex);
        return;
    }
    unsigned program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    // This only marks them: GL keeps both as long as the program that they are attached to.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int isFine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isFine);
    if (!isFine) {
        char message[4096] = "";
        glGetProgramInfoLog(program, sizeof(message), nullptr, message);
        Log::Error("shader {}.glsl: its stages don't fit together: {}", name_, message);
        glDeleteProgram(program);
        return;
    }
    program_ = program;
    FindUniforms();
}

void Shader::FindUniforms() {
    int count = 0, unit = 0;
    // glUniform1i below writes into the program in use.
    glUseProgram(program_);
    glGetProgramiv(program_, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        char name[256] = "";
        int size = 0;
        unsigned type = 0;
        // GL lists an array as `name[0]`, so that is the name by which Set finds it.
        glGetActiveUniform(program_, static_cast<unsigned>(i), sizeof(name), nullptr, &size, &type, name);
        Uniform uniform{name, glGetUniformLocation(program_, name), -1};
        // Members of uniform blocks are listed, too, but have no location.
        if (uniform.location < 0) continue;
        if (type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW) {
            // Each sampler keeps a unit of its own, counted from 0 past all other uniforms, so two
            // textures never push each other out and Set needs only to bind.
            uniform.textureUnit = unit++;
            glUniform1i(uniform.location, uniform.textureUnit);
        }
        uniforms_.push_back(std::move(uniform));
    }
}

const Shader::Uniform* Shader::Find(std::string_view name) const {
    for (const Uniform& uniform : uniforms_) {
        if (uniform.name == name) return &uniform;
    }
    return nullptr;
}

void Shader::Set(std::string_view uniform, float value) {
    if (const Uniform* found = Find(uniform)) glUniform1f(found->location, value);
}

void Shader::Set(std::string_view uniform, int value) {
    if (const Uniform* found = Find(uniform)) glUniform1i(found->location, value);
}

void Shader::Set(std::string_view uniform, Vec2 value) {
    if (const Uniform* found = Find(uniform)) glUniform2f(found->location, value.x, value.y);
}

void Shader::Set(std::string_view uniform, Vec3 value) {
    if (const Uniform* found = Find(uniform)) glUniform3f(found->location, value.x, value.y, value.z);
}

void Shader::Set(std::string_view uniform, Vec4 value) {
    if (const Uniform* found = Find(uniform)) glUniform4f(found->location, value.x, value.y, value.z, value.w);
}

void Shader::Set(std::string_view uniform, const Mat4& value) {
    // glm keeps a matrix column by column, just as GL reads it, so nothing is transposed.
    if (const Uniform* found = Find(uniform)) glUniformMatrix4fv(found->location, 1, GL_FALSE, &value[0][0]);
}

void Shader::Set(std::string_view uniform, const Texture& texture) {
    const Uniform* found = Find(uniform);
    // Binding also sends pixels that have changed. A uniform that isn't a sampler has unit -1 and
    // is passed over.
    if (found && found->textureUnit >= 0) texture.Bind(found->textureUnit);
}

}  // namespace engine
