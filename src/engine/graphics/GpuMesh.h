#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

/// What the GPU was told to draw since somebody set it back.
struct DrawCount {
    int drawCalls = 0;
    size_t triangles = 0;
};

/// Vertices and triangles on the GPU, in any layout: only for whoever draws, with a GPU.
class GpuMesh {
  public:
    /// One value of a vertex: `layout(location = LOCATION) in …` in the shader.
    struct Attribute {
        enum class Type { Float, Byte, ByteAsFraction, Short };  ///< a fraction: 0 to 255 arrives as 0 to 1

        int location;
        Type type;
        int count;      ///< of numbers, 1 to 4
        size_t offset;  ///< in the vertex
    };

    static DrawCount drawn;

    GpuMesh(size_t vertexSize, std::vector<Attribute> attributes);
    ~GpuMesh();
    GpuMesh(const GpuMesh&) = delete;
    GpuMesh& operator=(const GpuMesh&) = delete;

    void SetVertices(const void* vertices, size_t count);
    void SetIndices(const uint32_t* indices, size_t count);

    /// Triangles, with the shader in use.
    void Draw() { Draw(0, indexCount_); }
    void Draw(size_t firstIndex, size_t count);

    /// Further attributes, one value an instance, come from another buffer: always the same ones for a mesh.
    struct Instances {
        unsigned buffer;
        size_t offset, count;
        size_t size;  ///< of one
        const std::vector<Attribute>& attributes;
    };
    void Draw(const Instances& instances);

  private:
    static void Enable(const std::vector<Attribute>& attributes, unsigned divisor);
    static void Bind(const std::vector<Attribute>& attributes, size_t size, size_t start);

    size_t vertexSize_;
    unsigned array_ = 0;
    unsigned vertices_ = 0;
    unsigned indices_ = 0;
    size_t indexCount_ = 0;
    bool hasInstances_ = false;
};

}  // namespace engine
