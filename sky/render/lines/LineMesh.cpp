/*
 * Turns samples of a curve into a mesh whose material gives it its width. Places are stored as
 * offsets from a base position, and the object is moved to that position through the viewer.
 * GenerateMesh rebuilds the vertices, while RefreshParameters only moves the object and changes
 * the visible range; OnUpdate repeats the placing and sends widths and colours. PlainLineMesh
 * fills the same places from a ring buffer and places itself.
 */
#include "sky/render/lines/LineMesh.h"

#include "common/foundation/device/PixelScale.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/ITrajectoryObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky {

using Engine::Color;
using Engine::Vector2;
using Engine::Vector3;
using Engine::Vector4;

Engine::MeshRenderer& LineMesh::Renderer() {
    if (!renderer_) {
        renderer_ = &Object().GetOrAdd<Engine::MeshRenderer>();
        // The material is taken on the first call only; assigning another one later has no effect
        // here.
        renderer_->SetMaterial(material);
    }
    return *renderer_;
}

void LineMesh::GenerateMesh(double jd, const MathLib::IndexedDeque<Vector3D>& pos, const Range& range,
                            const Vector3D& current, const Vector3D& shift) {
    basePos_ = current;
    places.clear();
    // Subtracting in double precision before narrowing to float keeps the digits that large
    // coordinates would lose.
    for (int i = pos.FirstIndex(); i <= pos.LastIndex(); ++i) places.emplace_back(pos[i] - basePos_);
    BuildMesh(pos.FirstIndex());
    if (places.size() > 1) RefreshParameters(jd, range, current, shift);
}

void LineMesh::BuildMesh(int firstIndex) {
    Engine::Mesh& mesh = Renderer().GetMesh();
    const std::size_t count = places.size();
    if (count < 2) {
        mesh.Clear();
        return;
    }
    positions_.clear();
    before_.clear();
    after_.clear();
    for (std::size_t i = 0; i < count; ++i) {
        const Vector3& place = places[i];
        // Beyond its ends the curve goes on as it came.
        const Vector3 before = i > 0 ? places[i - 1] : place * 2 - places[1];
        // Ends are mirrored: with a last pair of 3 and 5, the place after it is 7.
        const Vector3 after = i + 1 < count ? places[i + 1] : place * 2 - places[i - 1];
        const auto index = static_cast<float>(firstIndex + static_cast<int>(i));
        positions_.insert(positions_.end(), 4, place);
        before_.insert(before_.end(), 4, before);
        // The sample's index travels as the fourth component, in the same numbering as the range,
        // which need not begin at 0.
        after_.insert(after_.end(), 4, {after.x, after.y, after.z, index});
    }
    mesh.SetPositions(positions_);
    mesh.SetNormals(before_);
    mesh.SetTangents(after_);

    // Corners are the same for each sample, so a shorter curve can keep them. Triangles must match
    // the count exactly, or they would point at vertices that are gone.
    if (mesh.Uv().size() < 4 * count) {
        std::vector<Vector2> corners;
        for (std::size_t i = 0; i < count; ++i) corners.insert(corners.end(), {{-1, -1}, {-1, 1}, {1, -1}, {1, 1}});
        mesh.SetUv(corners);
    }
    if (mesh.Triangles().size() != 6 * count) {
        std::vector<std::uint32_t> triangles;
        for (std::uint32_t i = 0; i < 4 * count; i += 4) {
            // Each sample has two triangles of its own; the second sample uses 4, 5, 6 and 6, 5,
            // 7. Its four vertices share one place, so they cover nothing until the material
            // spreads them.
            triangles.insert(triangles.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
        }
        mesh.SetTriangles(triangles);
    }
}

void LineMesh::RefreshParameters(double jd, const Range& range, const Vector3D& current, const Vector3D& shift) {
    if (trajectoryObject && viewer) {
        realRot_ = trajectoryObject->TrajectoryRotation(jd);
        // Uses the base position and not the present one, because the mesh is measured from there.
        realPos_ = realRot_ * basePos_ + shift;
        Place(*viewer, realPos_, realRot_);
    }
    // Zero right after GenerateMesh; later it is how far the present place has moved since.
    ShowRange(range, Vector3(current - basePos_));
}

void LineMesh::ShowRange(const Range& range, const Vector3& fromPoint) {
    Engine::Material& own = *Renderer().OwnMaterial();
    own.SetInt("_From", range.from);
    own.SetInt("_FirstVisible", range.firstVisible);
    own.SetInt("_LastVisible", range.lastVisible);
    own.SetVector("_FromPoint", {fromPoint.x, fromPoint.y, fromPoint.z, 0});
}

void LineMesh::Place(const IViewer& from, const Vector3D& position, const MathLib::QuaternionD& rotation) {
    Object().SetLocalPosition(from.AstroToScene(position, true, false));
    Object().SetLocalRotation(from.AstroToScene(rotation, true));
}

void LineMesh::OnUpdate() {
    // The viewer moves from frame to frame.
    if (trajectoryObject && viewer) Place(*viewer, realPos_, realRot_);
    Engine::Material& own = *Renderer().OwnMaterial();
    own.SetFloat("_LineWidth", lineWidth * PixelScale(1));
    own.SetFloat("_DotWidth", dotWidth * PixelScale(1));
    own.SetColor("_LineColor", lineColor.WithAlpha(lineColor.a * alpha));
    own.SetColor("_DotColor", dotColor.WithAlpha(dotColor.a * alpha));
}

void PlainLineMesh::GenerateMesh(std::span<const Vector3D> ring, int from, const Vector3D& current) {
    if (ring.empty()) return;
    const int last = static_cast<int>(ring.size()) - 1;
    places.clear();
    for (int i = 0; i < last; ++i) {
        // The newest sample is left out, as `current` stands for it. With five places and `from`
        // at 3 this takes 3, 4, 0 and 1, and the zero offset added below is the fifth.
        places.emplace_back(ring[static_cast<std::size_t>(from + i) % ring.size()] - current);
    }
    places.emplace_back();
    BuildMesh(0);
    // The present place is the last index, so all of it is line and nothing is dots.
    ShowRange({.from = last, .firstVisible = 0, .lastVisible = last}, {});
    // Whatever it hangs on.
    if (const IViewer* eye = SkyCoreBase::Viewer()) {
        Object().SetPosition(eye->AstroToScene(current, true, false));
        Object().SetRotation(eye->AstroToScene(MathLib::QuaternionD::identity, true));
    }
}

}  // namespace Tovu::Sky
