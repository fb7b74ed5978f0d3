#pragma once

#include <map>
#include <span>
#include <vector>

#include "engine/math/Rect.h"
#include "mathlib/AnimatedEntity.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

struct FlareItem {
    Engine::Rect sprite;  // in pixels of the texture
    float position = 0;   // from the star to the middle of the picture, and on from 1
    float size = 1;
    Engine::Color color;
};

// What a lens makes of a star's light: sprites on a line through the star and the middle of the picture. They fade when
// the star leaves the picture or something hides it. The object stands where the star is.
class Flares : public Engine::Component {
public:
    // Set in the template.
    std::vector<FlareItem> items;
    std::shared_ptr<Engine::Texture> texture;  // of all sprites
    BaseBody* baseBody = nullptr;
    bool immediateFlares = false;  // without fades

    struct Visibility {
        float distance;  // from which on it holds
        float opacity;
        float size;
    };
    // Between two entries it goes over from the one to the other.
    static Visibility GetOpacityAndSizeByParam(std::span<const Visibility> table, float distance);

    void OnStart() override;
    void OnUpdate() override;

protected:
    virtual std::span<const Visibility> VisibilityInfoArray() const;
    virtual float GetParam(const Engine::Vector3& camera, const Engine::Vector3& star) const {
        return Length(star - camera);
    }

private:
    struct View {
        float angle = 0;
        MathLib::AnimatedFloat visibility;
    };

    void Build(Engine::Mesh& mesh) const;
    void BeforeDraw(const Engine::Camera& camera);
    // Where the star is on the picture, from -1 to 1, tells the shader where to draw.
    void Aim(const Engine::Camera& camera, Engine::Vector2 star, View& view) const;

    std::shared_ptr<Engine::Material> material_;
    std::map<const Engine::Camera*, View> views_;
    Engine::Subscription willRender_;
    Engine::Subscription beforeDraw_;
};

}  // namespace Tovu::Sky
