#include "engine/graphics/GpuMesh.h"

#include "engine/graphics/Gl.h"

namespace engine {

DrawCount GpuMesh::drawn;

GpuMesh::GpuMesh(size_t vertexSize, std::vector<Attribute> attributes) : vertexSize_(vertexSize) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindVertexArray(array_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    BindAttributes(vertexSize, 0, attributes, 0);
    glBindVertexArray(0);
}

GpuMesh::~GpuMesh() {
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
}

void GpuMesh::BindAttributes(size_t size, size_t start, const std::vector<Attribute>& attributes, unsigned divisor) {
    for (const Attribute& attribute : attributes) {
        auto location = static_cast<unsigned>(attribute.location);
        const void* offset = reinterpret_cast<const void*>(start + attribute.offset);
        auto stride = static_cast<int>(size);
        glEnableVertexAttribArray(location);
        glVertexAttribDivisor(location, divisor);
        switch (attribute.type) {
            case Attribute::Type::Float:
                glVertexAttribPointer(location, attribute.count, GL_FLOAT, GL_FALSE, stride, offset);
                break;
            case Attribute::Type::ByteAsFraction:
                glVertexAttribPointer(location, attribute.count, GL_UNSIGNED_BYTE, GL_TRUE, stride, offset);
                break;
            case Attribute::Type::Byte:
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
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * vertexSize_), vertices, GL_DYNAMIC_DRAW);
}

void GpuMesh::SetIndices(const uint32_t* indices, size_t count) {
    glBindVertexArray(array_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(uint32_t)), indices, GL_DYNAMIC_DRAW);
    glBindVertexArray(0);
    indexCount_ = count;
}

void GpuMesh::Draw(size_t firstIndex, size_t count) {
    if (!count) return;
    ++drawn.drawCalls;
    drawn.triangles += count / 3;
    glBindVertexArray(array_);
    glDrawElements(GL_TRIANGLES, static_cast<int>(count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
    glBindVertexArray(0);
}

void GpuMesh::SetInstances(unsigned buffer, size_t offset, size_t instanceSize,
                           const std::vector<Attribute>& attributes) {
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    BindAttributes(instanceSize, offset, attributes, 1);
}

void GpuMesh::DrawInstanced(size_t instances) {
    if (!instances || !indexCount_) return;
    ++drawn.drawCalls;
    drawn.triangles += indexCount_ / 3 * instances;
    glBindVertexArray(array_);
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<int>(indexCount_), GL_UNSIGNED_INT, nullptr,
                            static_cast<int>(instances));
    glBindVertexArray(0);
}

}  // namespace engine
