/*
 * Packs a mesh into bytes and unpacks it again. EncodeMesh and DecodeMesh must go through the
 * lists in the same order, since nothing in the content names them. Reader remembers a failure, so
 * DecodeMesh reads everything first and then checks once. Content that is cut short, has bytes
 * left over or points to vertices that don't exist gives null.
 */
#include "engine/assets/MeshFile.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <vector>

namespace Engine {
namespace {

// Numbers are copied just as they lie in memory, so the content is little-endian.
static_assert(std::endian::native == std::endian::little);

// The mark, then each list: its number of entries, and they. Lists that a mesh lacks are empty; the last one, where
// parts end, is then missing.
constexpr std::string_view kMark = "QMESH1\n";

// Three triangle indices take 16 bytes: 4 for the count and 3 times 4 for the entries.
template <class T>
void Write(std::string& content, const std::vector<T>& list) {
    const auto count = static_cast<std::uint32_t>(list.size());
    content.append(reinterpret_cast<const char*>(&count), sizeof count);
    content.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T));
}

class Reader {
public:
    explicit Reader(std::string_view content) : rest_(content) {}

    template <class T>
    std::vector<T> List() {
        std::uint32_t count = 0;
        if (rest_.size() < sizeof count) return Fail<T>();
        std::memcpy(&count, rest_.data(), sizeof count);
        rest_.remove_prefix(sizeof count);
        // Dividing can't overflow as count * sizeof(T) might, and a wrong count is refused before
        // memory is reserved for it. With 10 bytes left and entries of 4, at most 2 fit.
        if (rest_.size() / sizeof(T) < count) return Fail<T>();
        std::vector<T> list(count);
        if (count > 0) std::memcpy(static_cast<void*>(list.data()), rest_.data(), count * sizeof(T));
        rest_.remove_prefix(count * sizeof(T));
        return list;
    }
    bool HasMore() const { return good_ && !rest_.empty(); }
    bool Ended() const { return good_ && rest_.empty(); }

private:
    template <class T>
    std::vector<T> Fail() {
        good_ = false;
        // With nothing left, the lists after this one fail too.
        rest_ = {};
        return {};
    }

    std::string_view rest_;
    bool good_ = true;
};

}  // namespace

std::string EncodeMesh(const Mesh& mesh) {
    std::string content(kMark);
    Write(content, mesh.Positions());
    Write(content, mesh.Normals());
    Write(content, mesh.Tangents());
    Write(content, mesh.Colors());
    Write(content, mesh.Uv());
    Write(content, mesh.Uv2());
    Write(content, mesh.Triangles());
    if (!mesh.PartEnds().empty()) Write(content, mesh.PartEnds());
    return content;
}

std::shared_ptr<Mesh> DecodeMesh(std::string_view content) {
    if (!content.starts_with(kMark)) return nullptr;
    Reader reader(content.substr(kMark.size()));
    auto mesh = std::make_shared<Mesh>();
    mesh->SetPositions(reader.List<Vector3>());
    mesh->SetNormals(reader.List<Vector3>());
    mesh->SetTangents(reader.List<Vector4>());
    mesh->SetColors(reader.List<Color32>());
    mesh->SetUv(reader.List<Vector2>());
    mesh->SetUv2(reader.List<Vector2>());
    const auto triangles = reader.List<std::uint32_t>();
    const auto ends = reader.HasMore() ? reader.List<std::uint32_t>() : std::vector<std::uint32_t>();
    const auto vertices = mesh->Positions().size();
    // Ended is false after a failed list as well as with bytes left over.
    if (!reader.Ended() || triangles.size() % 3 != 0 ||
        std::ranges::any_of(triangles, [&](std::uint32_t index) { return index >= vertices; }))
        return nullptr;
    if (ends.empty()) {
        mesh->SetTriangles(triangles);
        return mesh;
    }
    std::vector<std::vector<std::uint32_t>> parts;
    std::uint32_t begin = 0;
    for (const std::uint32_t end : ends) {
        // Each end is counted from the start of all indices, not of its part: ends of 6 and 9 give
        // the indices 0 to 5 and 6 to 8. They may not go backwards or cut a triangle.
        if (end < begin || end > triangles.size() || end % 3 != 0) return nullptr;
        parts.emplace_back(triangles.begin() + begin, triangles.begin() + end);
        begin = end;
    }
    mesh->SetParts(parts);
    return mesh;
}

}  // namespace Engine
