#pragma once

#include <functional>
#include <vector>

#include "sky/render/surfaces/Gradient.h"
#include "sky/render/surfaces/SolidSurface.h"

namespace Tovu::Sky {

// A globe with air: its light changes colour towards the night, its edge glows, and other bodies cast shadows on it.
class NewSolidSurface : public SolidSurface {
public:
    // Set in the template.
    float power = 3;                              // how narrow the glowing edge is
    float density = 10;                           // and how bright
    Gradient lightingColor{{{0, {}}}};            // from sunset to noon
    Gradient shadowColor = Gradient::Darkness();  // from the middle of a shadow outward

    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateMaterial() override;

protected:
    void LoadingComplete(int level) override;
    // Also while the view tells about another object.
    Engine::Color ShownColor() const override;
    // What may stand between this body and the Sun.
    virtual std::vector<const SolarObject*> Casters() const { return Moons(); }

private:
    void TellHowItIsSeen(const Engine::Camera& camera);

    std::shared_ptr<Engine::Texture> lightingLut_;
    std::shared_ptr<Engine::Texture> shadowLut_;
    Engine::Subscription beforeDraw_;
};

// A moon that is dark in its planet's shadow. Drawn larger than it is, it would show a shadow that is not there.
class NewMoonSurface : public NewSolidSurface {
protected:
    std::vector<const SolarObject*> Casters() const override;
};

}  // namespace Tovu::Sky
