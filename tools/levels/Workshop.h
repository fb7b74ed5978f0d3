#pragma once

#include <memory>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Color32.h"
#include "engine/math/Matrix.h"
#include "engine/math/Quaternion.h"
#include "engine/render/Mesh.h"

// What a part is made of, as the shader "Space/Craft" knows it: metal is smoother than 0.5, paint rougher.
struct Stuff {
    Engine::Color color;  // as it looks on the screen
    float roughness = 0.8f;
    float crumpled = 0;
};

// Builds a model from simple parts. Each is closed, because only fronts are drawn.
//
//   Workshop craft;
//   craft.Box({0, 0, 0}, {0.2f, 0.1f, 0.2f}, foil);
//   craft.At({0.3f, 0, 0}, Quaternion::Euler(0, 30, 0), [&] { craft.Rod({0, 0, 0}, {1, 0, 0}, 0.01f, metal); });
//   PackMesh(name, *craft.Finish());
class Workshop {
public:
    using Vector2 = Engine::Vector2;
    using Vector3 = Engine::Vector3;

    // By its middle and its whole size.
    void Box(const Vector3& middle, const Vector3& size, const Stuff& stuff);
    // From one point to another, with as many sides.
    void Rod(const Vector3& from, const Vector3& to, float radius, const Stuff& stuff, int sides = 6) {
        Cone(from, to, radius, radius, stuff, sides);
    }
    void Cone(const Vector3& from, const Vector3& to, float fromRadius, float toRadius, const Stuff& stuff,
              int sides = 24);
    // Turns an outline about the y axis: distances from it and heights, outside to the right of the way. An edge
    // between two pieces stays sharp where they meet at more than 40 degrees.
    void Lathe(const std::vector<Vector2>& outline, const Stuff& stuff, int sides = 32);
    // Like a bowl that opens along y.
    void Dish(float radius, float depth, const Stuff& inside, const Stuff& outside);
    // A flat part with corners in the x-z plane, so thick about y = 0.
    void Plate(const std::vector<Vector2>& corners, float thickness, const Stuff& stuff);

    // What the function adds stands there, and so turned.
    template <class F>
    void At(const Vector3& place, const Engine::Quaternion& turn, const F& add) {
        const Engine::Matrix4x4 before = place_;
        place_ = place_ * Engine::Matrix4x4::TRS(place, turn, {1, 1, 1});
        add();
        place_ = before;
    }

    // The model, with what each corner sees of the sky around it.
    std::shared_ptr<Engine::Mesh> Finish() const;

private:
    struct Corner {
        Vector3 place;
        Vector3 normal;
    };
    void Triangle(const Corner& a, const Corner& b, const Corner& c, const Stuff& stuff);
    void Quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d, const Stuff& stuff);
    Corner Placed(const Corner& corner) const;
    // The part of the half sphere above it that is free.
    float Openness(const Corner& corner) const;

    struct Point : Corner {
        Engine::Color32 color;
        float crumpled;
    };
    std::vector<Point> points_;  // three for each triangle
    Engine::Matrix4x4 place_;
};
