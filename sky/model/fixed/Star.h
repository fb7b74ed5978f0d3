#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"
#include "sky/catalog/records/Records.h"
#include "sky/model/fixed/StaticObject.h"

namespace Tovu::Sky {

class Constellation;

// Of a text in the catalogue; 0 for what is no number.
int CatalogNumber(std::string_view text);

class Star : public StaticObject {
public:
    Star() = default;
    explicit Star(const Data::Star& record);

    float Bv = 0;  // colour index
    std::string SpectralType;
    std::vector<int> ConstellationIds;
    // In the Bright Star, Hipparcos and Henry Draper catalogues; 0 for none.
    int HR = 0;
    int HIP = 0;
    int HD = 0;
    std::string Tycho2;
    std::string Gaia;

    SkyObjectType type() const override { return SkyObjectType::Star; }
    double FakeDistance() const override;
    using StaticObject::TargetFov;
    double TargetFov() const override { return 4; }

    const Engine::Color& Color() const;
    float Temperature() const;  // kelvin
    // Only for a star whose distance is known; the radius is that of the Sun times this.
    float AbsoluteMagnitude() const;
    float Radius() const;
    // How large it is drawn, from 2 to 32; 5 for a star of the fifth magnitude.
    float MagnitudeIndex() const;
    // Among the smallest that are drawn.
    bool IsInSmallChain() const { return MagnitudeIndex() < 3.35; }

    // The one that gives the star its name: of those that the registry holds, the first that is no asterism.
    std::shared_ptr<Constellation> GetMainConstellation() const;
};

}  // namespace Tovu::Sky
