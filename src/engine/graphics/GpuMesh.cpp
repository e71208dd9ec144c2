/*
 * Keeps vertices and indices in GPU buffers and draws triangles from them. The constructor records
 * the vertex layout in a vertex array, so new data only refills the buffers and a plain draw only
 * binds the array. An instanced draw adds attributes from the caller's buffer and points at them
 * anew each time. Both ways of drawing add to the shared count in drawn.
 */
#include "engine/graphics/GpuMesh.h"

#include <utility>

#include "engine/graphics/Gl.h"

namespace engine {

DrawCount GpuMesh::drawn;

GpuMesh::GpuMesh(size_t vertexSize, std::vector<Attribute> attributes) : vertexSize_(vertexSize) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindVertexArray(array_);
    // The vertex array remembers this binding, so it has to be bound before.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    // Not remembered by the array itself: glVertexAttribPointer in Bind takes whichever buffer is
    // bound here at that moment.
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    Enable(attributes, 0);
    Bind(attributes, vertexSize, 0);
}

GpuMesh::~GpuMesh() {
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
}

void GpuMesh::Enable(const std::vector<Attribute>& attributes, unsigned divisor) {
    for (const Attribute& attribute : attributes) {
        glEnableVertexAttribArray(static_cast<unsigned>(attribute.location));
        // Divisor 0 takes a new value for each vertex, 1 for each instance.
        glVertexAttribDivisor(static_cast<unsigned>(attribute.location), divisor);
    }
}

void GpuMesh::Bind(const std::vector<Attribute>& attributes, size_t size, size_t start) {
    for (const Attribute& attribute : attributes) {
        auto location = static_cast<unsigned>(attribute.location);
        // With a buffer bound, GL reads this pointer as a distance in bytes: start 64 and offset
        // 12 give 76.
        const void* offset = reinterpret_cast<const void*>(start + attribute.offset);
        auto stride = static_cast<int>(size);
        switch (attribute.type) {
            case Attribute::Type::Float:
                glVertexAttribPointer(location, attribute.count, GL_FLOAT, GL_FALSE, stride, offset);
                break;
            case Attribute::Type::ByteAsFraction:
                glVertexAttribPointer(location, attribute.count, GL_UNSIGNED_BYTE, GL_TRUE, stride, offset);
                break;
            case Attribute::Type::Byte:
                // Not scaled, but still a float in the shader: 200 arrives as 200.0. Short works
                // alike.
                glVertexAttribPointer(location, attribute.count, GL_UNSIGNED_BYTE, GL_FALSE, stride, offset);
                break;
            case Attribute::Type::Short:
                glVertexAttribPointer(location, attribute.count, GL_UNSIGNED_SHORT, GL_FALSE, stride, offset);
                break;
        }
    }
}

void GpuMesh::SetVertices(const void* vertices, size_t count) {
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    // Replaces the whole content. The buffer keeps its name, so the layout in the vertex array
    // stays valid.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * vertexSize_), vertices, GL_DYNAMIC_DRAW);
}

void GpuMesh::SetIndices(const uint32_t* indices, size_t count) {
    // The index buffer is reached through the bound vertex array; without this line the indices
    // would land in the mesh that was bound last.
    glBindVertexArray(array_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(uint32_t)), indices, GL_DYNAMIC_DRAW);
    indexCount_ = count;
}

void GpuMesh::Draw(size_t firstIndex, size_t count) {
    if (!count) return;
    ++drawn.drawCalls;
    drawn.triangles += count / 3;
    glBindVertexArray(array_);
    // GL wants the start in bytes: firstIndex 6 becomes 24.
    glDrawElements(GL_TRIANGLES, static_cast<int>(count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
}

void GpuMesh::Draw(const Instances& instances) {
    if (!instances.count || !indexCount_) return;
    ++drawn.drawCalls;
    // 36 indices and 10 instances count as 120 triangles.
    drawn.triangles += indexCount_ / 3 * instances.count;
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, instances.buffer);
    // The vertex array keeps what is enabled and the divisors, so the first instanced draw sets
    // them for good.
    if (!std::exchange(hasInstances_, true)) Enable(instances.attributes, 1);
    // Buffer and offset may differ from draw to draw, so the pointers are set again.
    Bind(instances.attributes, instances.size, instances.offset);
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<int>(indexCount_), GL_UNSIGNED_INT, nullptr,
                            static_cast<int>(instances.count));
}

}  // namespace engine
