#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/math/Color32.h"
#include "engine/math/Random.h"
#include "engine/math/Vector.h"
#include "engine/render/Mesh.h"

namespace DeepSky {

using Engine::Color;
using Engine::Vector3;

inline const Color kOldStars{1, 0.78f, 0.52f};
inline const Color kDiscStars{1, 0.87f, 0.72f};
inline const Color kYoungStars{0.62f, 0.76f, 1};
inline const Color kRedGas{1, 0.32f, 0.42f};

// Gathers stars, gas and dust about the origin into a mesh for the shader "Space/StarCloud". What comes later stands
// before what was there.
class Cloud {
public:
    explicit Cloud(std::uint32_t seed) : random_(seed) {}

    float Random() { return static_cast<float>(random_.NextDouble()); }
    float Between(float least, float most) { return least + (most - least) * Random(); }
    // About 0, mostly within 1.
    float Bell() { return (Random() + Random() + Random() - 1.5f) * 1.4f; }
    Vector3 Direction();

    void AddStar(const Vector3& place, const Color& color, float light) { Add(place, color, 0, 0, light); }
    // A soft piece, as flat in the plane across the y axis as it says.
    void AddGas(const Vector3& place, const Color& color, float width, float light, float flatness = 1) {
        Add(place, color, flatness, width, light);
    }
    void AddDust(const Vector3& place, float width, float cover);
    // The light of old stars, which falls evenly from the middle.
    void AddBall(float radius, float flatness, float light);

    // How gas falls off, by parts of its radius; and its light, for a square as wide.
    static float Shape(float away);
    static constexpr float kArea = 0.248f;

    std::shared_ptr<Engine::Mesh> Finish() const;

private:
    void Add(const Vector3& place, const Color& color, float flatness, float width, float light);

    Engine::Random random_;
    std::vector<Vector3> places_;
    std::vector<Engine::Color32> colors_;
    std::vector<Engine::Vector2> values_;
};

}  // namespace DeepSky
