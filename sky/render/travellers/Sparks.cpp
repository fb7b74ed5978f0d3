/*
 * Keeps a queue of glowing points and turns it into a single mesh. Each late update ages and moves
 * them, drops the expired, adds those that have come due and then rebuilds the mesh. They are
 * stored in the axes of space, so they stay behind when their own object moves on; without space
 * the update does nothing.
 */
#include "sky/render/travellers/Sparks.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/Mathfx.h"

namespace Tovu::Sky {

using Engine::Vector3;

namespace {

constexpr float kLongestLife = 1.5f;  // seconds
constexpr float kSpeed = 0.25f;

}  // namespace

// All that fly out in this time have room: otherwise the trail would break off whenever they are too many.
float Sparks::Life() const {
    // With room for 150 and 150 a second a spark lives 1 second; at 50 a second it would be 3, so
    // the limit of 1.5 holds.
    return std::min(kLongestLife, static_cast<float>(maxCount) / rate);
}

void Sparks::OnLateUpdate() {
    if (!space) return;
    const float seconds = Engine::Global<Engine::Clock>().FrameTime();
    for (Spark& spark : sparks_) {
        spark.age += seconds;
        spark.place += spark.way * seconds;
    }
    while (!sparks_.empty() && sparks_.front().age >= Life()) sparks_.pop_front();
    Emit(seconds);
    Draw();
}

void Sparks::Emit(float seconds) {
    const Vector3 place = space->WorldToLocal().Point(Object().Position());
    const float size = Length(Object().LocalToWorld().Direction({1, 0, 0}));
    const auto any = [&] { return MathLib::Mathfx::RandomNumber(random_, -1, 1) * kSpeed * size; };
    // The fraction is carried over: at 150 a second a frame of 0.01 s makes 1.5, so one spark now
    // and 0.5 kept.
    for (due_ += rate * seconds; due_ >= 1; --due_) {
        const auto light = static_cast<float>(random_.NextDouble());
        if (Count() >= maxCount) sparks_.pop_front();
        sparks_.push_back({place, {any(), any(), any()}, startColor.WithAlpha(startColor.a * light), 0});
    }
}

void Sparks::Draw() {
    static constexpr Engine::Vector2 kCorners[] = {{-1, -1}, {-1, 1}, {1, -1}, {1, 1}};
    const Engine::Matrix4x4 toObject = Object().WorldToLocal() * space->LocalToWorld();
    std::vector<Vector3> places;
    std::vector<Engine::Vector2> corners;
    std::vector<Engine::Color32> colors;
    std::vector<std::uint32_t> triangles;
    for (const Spark& spark : sparks_) {
        const float left = std::max(1 - spark.age / Life(), 0.0f);
        const auto i = static_cast<std::uint32_t>(places.size());
        // All four corners share one place; only the UV, from -1 to 1, tells them apart.
        places.insert(places.end(), 4, toObject.Point(spark.place));
        corners.insert(corners.end(), std::begin(kCorners), std::end(kCorners));
        colors.insert(colors.end(), 4, spark.color.WithAlpha(spark.color.a * left * left));
        triangles.insert(triangles.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
    }
    Engine::Mesh& mesh = Object().Get<Engine::MeshRenderer>()->GetMesh();
    mesh.Clear();
    mesh.SetPositions(places);
    mesh.SetUv(corners);
    mesh.SetColors(colors);
    mesh.SetTriangles(triangles);
}

}  // namespace Tovu::Sky
