#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/math/Color.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "mathlib/IndexedDeque.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// A curve through samples that keeps its width on the screen, however far one zooms. Up to the present place it is a
// line, beyond it dots.
//
//   auto& path = object.Add<LineMesh>();
//   path.lineWidth = 3;
//   path.GenerateMesh(jd, samples, {.from = 40, .firstVisible = 12, .lastVisible = 80}, present, {});
//
// Samples are astronomical positions; the mesh holds only how far they are from the present place. The object goes to
// that place through the viewer. Without a trajectory object or a viewer it stays where its owner puts it.
class LineMesh : public Engine::Component {
public:
    using Vector3D = MathLib::Vector3D;

    // Indices of samples: the one at the present place, and those that show.
    struct Range {
        int from;
        int firstVisible;
        int lastVisible;
    };

    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    const ITrajectoryObject* trajectoryObject = nullptr;
    const IViewer* viewer = nullptr;
    std::shared_ptr<Engine::Material> material = std::make_shared<Engine::Material>("Line");
    float lineWidth = 10;  // in design points, as is that of dots
    float dotWidth = 10;
    Engine::Color lineColor;
    Engine::Color dotColor;
    float alpha = 1;

    // For new samples; fewer than two leave nothing to see.
    void GenerateMesh(double jd, const MathLib::IndexedDeque<Vector3D>& pos, const Range& range,
                      const Vector3D& current, const Vector3D& shift);
    // For a new date or range alone.
    virtual void RefreshParameters(double jd, const Range& range, const Vector3D& current, const Vector3D& shift);

    // The present place when the mesh was made.
    const Vector3D& BasePosition() const { return basePos_; }

    void OnCreate() override { Renderer(); }
    void OnUpdate() override;

protected:
    // Through `places`; the first has this index.
    void BuildMesh(int firstIndex);
    void ShowRange(const Range& range, const Engine::Vector3& fromPoint);
    void Place(const IViewer& from, const Vector3D& position, const MathLib::QuaternionD& rotation);

    std::vector<Engine::Vector3> places;  // of the samples, measured from the object's own

private:
    Engine::MeshRenderer& Renderer();

    Engine::MeshRenderer* renderer_ = nullptr;
    Vector3D basePos_;
    Vector3D realPos_;
    MathLib::QuaternionD realRot_;
    // Four vertices for each sample; kept, because curves change often.
    std::vector<Engine::Vector3> positions_;
    std::vector<Engine::Vector3> before_;
    std::vector<Engine::Vector4> after_;
};

// The way that something has just come.
class PlainLineMesh : public LineMesh {
public:
    // The places form a ring, the oldest at `from`. The line ends at `current`, which stands for the newest.
    void GenerateMesh(std::span<const Vector3D> ring, int from, const Vector3D& current);
};

}  // namespace Tovu::Sky
