/*
 * Gathers the triangles of many meshes in one vertex list and one index list, with the positions
 * already moved by their matrix, and hands both to OpenGL. Add and AddQuad change the lists in
 * memory, Upload copies them into the buffers, and Draw reads the buffers alone. So after a change
 * Upload has to run before Draw. Upload and Draw need a current OpenGL context.
 */
#include "engine/render/Batch.h"

#include <cstddef>
#include <span>

namespace Engine::Detail {
namespace {

template <class T>
const T* WholeList(const std::vector<T>& list, std::size_t vertices) {
    // A list that is shorter than the positions counts as absent, and Add then gives all vertices
    // the default value instead of reading past its end.
    return list.size() >= vertices ? list.data() : nullptr;
}

}  // namespace

void Batch::Clear() {
    vertices_.clear();
    triangles_.clear();
}

bool Batch::Add(const Mesh& mesh, const Mesh::Range& range, const Matrix4x4& place) {
    const std::size_t count = mesh.Positions().size();
    const auto base = static_cast<std::uint32_t>(vertices_.size());
    const std::size_t begin = triangles_.size();
    triangles_.resize(begin + range.count);
    std::uint32_t highest = 0;
    std::uint32_t* next = triangles_.data() + begin;
    // The range has to lie inside the mesh's triangle list, as subspan() does not check it.
    // Copying and the search for the highest corner share one pass, so the indices are already
    // written when the test below fails and have to be cut off again.
    for (const std::uint32_t corner : std::span(mesh.Triangles()).subspan(range.first, range.count)) {
        highest = corner > highest ? corner : highest;
        *next++ = base + corner;
    }
    // A mesh without vertices is refused here too, because highest starts at 0.
    if (highest >= count) {
        triangles_.resize(begin);
        return false;
    }

    const Vector3* positions = mesh.Positions().data();
    const Color32* colors = WholeList(mesh.Colors(), count);
    const Vector2* uv = WholeList(mesh.Uv(), count);
    const Vector2* uv2 = WholeList(mesh.Uv2(), count);
    // All vertices of the mesh are copied, also those outside the range, so that an index needs no
    // more than the base added: corner 2 after 4 older vertices is 6.
    vertices_.resize(base + count);
    Vertex* vertex = vertices_.data() + base;
    const auto& m = place.m;
    for (std::size_t i = 0; i < count; ++i, ++vertex) {
        const Vector3& p = positions[i];
        vertex->position = {m[0][0] * p.x + m[0][1] * p.y + m[0][2] * p.z + m[0][3],
                            m[1][0] * p.x + m[1][1] * p.y + m[1][2] * p.z + m[1][3],
                            m[2][0] * p.x + m[2][1] * p.y + m[2][2] * p.z + m[2][3]};
        vertex->color = colors ? colors[i] : Color32();
        vertex->uv = uv ? uv[i] : Vector2{};
        vertex->uv2 = uv2 ? uv2[i] : Vector2{};
    }
    return true;
}

void Batch::AddQuad(const Vertex (&corners)[4]) {
    const auto base = static_cast<std::uint32_t>(vertices_.size());
    vertices_.insert(vertices_.end(), std::begin(corners), std::end(corners));
    // The triangles 0 1 2 and 2 1 3 share the diagonal from 1 to 2 and turn the same way. The
    // corners therefore come row by row, not around the edge.
    for (const std::uint32_t corner : {0u, 1u, 2u, 2u, 1u, 3u}) triangles_.push_back(base + corner);
}

void Batch::Upload() {
    // The OpenGL objects are made at the first upload, so a Batch can be created and filled before
    // there is a context.
    if (!layout_) {
        GLuint names[2] = {};
        glGenVertexArrays(1, names);
        layout_ = {names[0], [](GLuint n) { glDeleteVertexArrays(1, &n); }};
        glGenBuffers(2, names);
        vertexBuffer_ = {names[0], [](GLuint n) { glDeleteBuffers(1, &n); }};
        triangleBuffer_ = {names[1], [](GLuint n) { glDeleteBuffers(1, &n); }};
        glBindVertexArray(layout_.Name());
        glBindBuffer(GL_ARRAY_BUFFER, names[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, names[1]);
        const auto part = [](Attribute attribute, GLint components, GLenum type, std::size_t offset) {
            glEnableVertexAttribArray(attribute);
            // Bytes are normalized, so a colour value of 255 reaches the shader as 1.0; floats
            // pass as they are.
            glVertexAttribPointer(attribute, components, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                                  reinterpret_cast<const void*>(offset));
        };
        part(kPosition, 3, GL_FLOAT, offsetof(Vertex, position));
        part(kColor, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        part(kUv, 2, GL_FLOAT, offsetof(Vertex, uv));
        part(kUv2, 2, GL_FLOAT, offsetof(Vertex, uv2));
    }
    glBindVertexArray(layout_.Name());
    // The vertex array remembers the index buffer but not the current GL_ARRAY_BUFFER, so this one
    // is bound anew before its data is replaced.
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Name());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(Vertex)), vertices_.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles_.size() * sizeof(std::uint32_t)),
                 triangles_.data(), GL_STREAM_DRAW);
    glBindVertexArray(0);
}

void Batch::Draw(std::uint32_t first, std::uint32_t count) const {
    glBindVertexArray(layout_.Name());
    // With an index buffer bound, the pointer is an offset in bytes: index 6 starts at byte 24.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::size_t{first} * sizeof(std::uint32_t)));
    glBindVertexArray(0);
}

}  // namespace Engine::Detail
