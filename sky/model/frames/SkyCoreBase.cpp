/*
 * Tells whether an object has somebody's attention, and builds the matrix that projects one object
 * with a depth range of its own. The matrix is put together column by column in double precision,
 * and only the finished cells become floats.
 */
#include "sky/model/frames/SkyCoreBase.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"

namespace Tovu::Sky {

using MathLib::QuaternionD;
using MathLib::Vector3D;

namespace {

using Row = std::array<double, 4>;

}  // namespace

bool SkyCoreBase::IsBusy(const SkyObject& object) {
    const auto& info = Engine::Global<InfoState>();
    const IViewer* viewer = Viewer();
    // Objects are compared by address, so another instance of the same catalogue entry does not
    // count. Without a viewer nothing is tracked.
    return &object == SelectedObject() || (viewer && &object == viewer->TrackedObject()) ||
           &object == info.skyObject.get() || &object == info.prevSkyObject.get();
}

Engine::Matrix4x4 SkyCoreBase::UpdateMatrix(const IViewer& viewer, const Vector3D& cameraPos,
                                            const Engine::Matrix4x4& objLocalToWorld, double near, double farMNear) {
    const auto& screen = Engine::Global<Engine::Screen>();
    const double scale = 1 / viewer.Tan();
    // Depth divided by p.z runs from 0 at near to 1 at the far end: with near 1 and farMNear 3
    // this is -4/3, and p.z = 4 gives 4/4.
    const double depth = -(near / farMNear + 1);
    const QuaternionD rotation = viewer.Rotation();

    // The camera looks along its negative z axis.
    const auto toClip = [&](const Vector3D& world, double w) {
        // The axes of the object have w = 0 and are only turned; its origin has w = 1 and also
        // loses the camera's position, before anything is rounded to float.
        const Vector3D p = QuaternionD::Inverse(rotation) * (world - cameraPos * w);
        return Row{p.x * scale * screen.Height() / screen.Width(), p.y * scale, depth * (near * w - p.z), p.z};
    };
    std::array<Row, 4> columns;
    // Starting from 1 keeps small matrices as they are and rules out a division by zero.
    double greatest = 1;
    for (int j = 0; j < 4; ++j) {
        const auto& m = objLocalToWorld.m;
        columns[j] = toClip({m[0][j], m[1][j], m[2][j]}, m[3][j]);
        for (const double cell : columns[j]) greatest = std::max(greatest, std::abs(cell));
    }
    Engine::Matrix4x4 result;
    for (int i = 0; i < 4; ++i) {
        // One common divisor for all cells, w included, cancels out in the perspective division,
        // so the picture stays the same.
        for (int j = 0; j < 4; ++j) result.m[i][j] = static_cast<float>(columns[j][i] / greatest);
    }
    return result;
}

}  // namespace Tovu::Sky
