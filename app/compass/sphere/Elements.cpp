/*
 * Dresses scene objects with the meshes, materials and components of the sky's sphere. Builders
 * make new materials, so settings put on one object leave the others alone, and the queue given to
 * a material fixes when it is drawn. Sizes meant for the screen are multiplied by PixelScale(1)
 * here, except some widths that the components scale in their OnCreate. The horizon and the grid
 * get their meshes at once, which spares their OnCreate the fallback. Child objects reach the
 * components as plain pointers, so they must live as long as those use them.
 */
#include "app/compass/sphere/Elements.h"

#include <cmath>
#include <memory>

#include "app/compass/sphere/AimArrow.h"
#include "app/compass/sphere/AimSight.h"
#include "app/compass/sphere/DynamicLine.h"
#include "app/compass/sphere/Grid.h"
#include "app/compass/sphere/Horizon.h"
#include "app/compass/sphere/MilkyWay.h"
#include "app/compass/sphere/SkyDirection.h"
#include "app/compass/sphere/SkyLight.h"
#include "common/foundation/device/PixelScale.h"
#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/render/Texture.h"

namespace Tovu::Quenvar::Elements {

using Engine::Color;
using Engine::Material;
using Engine::MeshRenderer;
using Engine::SceneObject;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr Color kInk{0.914f, 0.933f, 0.965f, 1};
constexpr Color kQuiet{0.659f, 0.706f, 0.788f, 1};

// What is drawn above what; within one of them, the farther first.
enum Queue { kGlobe = 3000, kGalaxy, kNet, kGround, kWays, kSides, kBalls, kPoints, kCaptions, kAims };

// A new material for each call. This is why the builders may set properties through SharedMaterial
// without changing another object.
std::shared_ptr<Material> Make(const char* shader, Queue queue) {
    auto material = std::make_shared<Material>(shader);
    material->SetQueue(queue);
    return material;
}

MeshRenderer& AddRenderer(SceneObject& object, std::shared_ptr<Material> material) {
    // An object that already has a renderer keeps it and only changes its material. The mesh is
    // left for the caller or a component to fill.
    auto& renderer = object.GetOrAdd<MeshRenderer>();
    renderer.SetMaterial(std::move(material));
    return renderer;
}

// For shaders that place the corners themselves.
MeshRenderer& AddSquare(SceneObject& object, std::shared_ptr<Material> material) {
    MeshRenderer& renderer = AddRenderer(object, std::move(material));
    renderer.GetMesh().SetRectangle({1, 1});
    return renderer;
}

MeshRenderer& AddLineRenderer(SceneObject& object, Queue queue) {
    auto material = Make("Sky/Line", queue);
    material->SetFloat("_Edge", 1.5f * PixelScale(1));
    return AddRenderer(object, std::move(material));
}

// Size and gap are given before scaling, and AddLabel multiplies them by the pixel scale. Fields
// left out of an initializer are zero or false, as in BuildAimSight.
struct LabelLook {
    float size;
    bool bold;
    bool isOutward;
    bool isOnlyAbove;
    float gap;
};

Caption& AddLabel(SceneObject& object, const LabelLook& look) {
    const float scale = PixelScale(1);
    auto& text = object.Add<Engine::TextMesh>();
    // The font takes whole pixels: 9.5 becomes 10 at a scale of 1 and 19 at a scale of 2.
    text.SetStyle({.font = &Engine::Global<Engine::Fonts>().Default(),
                   .pixelSize = Engine::Truncate<int>(Engine::RoundHalfUp(look.size * scale)),
                   .bold = look.bold});
    text.SetAnchor(look.isOutward ? Engine::TextAlignment::Center : Engine::TextAlignment::Left);
    // The margin has to be no narrower than the _Edge set below, or the edge would be cut off at
    // the border of a letter. At a scale of 2 they are 3 and 2.4.
    text.SetMargin(std::ceil(1.5f * scale));
    auto& caption = object.Add<Caption>();
    caption.textMaterial = Make("Sky/Caption", kCaptions);
    caption.textMaterial->SetFloat("_Edge", 1.2f * scale);
    caption.textMaterial->SetFloat("_Gap", look.gap * scale);
    caption.textMaterial->SetFloat("_Outward", look.isOutward ? 1 : 0);
    caption.textMaterial->SetFloat("_OnlyAbove", look.isOnlyAbove ? 1 : 0);
    // The caption and the renderer hold the same material, so what is set through the caption's
    // pointer shows on the text.
    text.Renderer().SetMaterial(caption.textMaterial);
    return caption;
}

// A strip of the sphere around the observer, with the whole texture on it.
void BuildStrip(Engine::Mesh& mesh, int lowest, int highest, int step) {
    std::vector<Vector3> positions;
    std::vector<Vector2> uv;
    std::vector<std::uint32_t> triangles;
    // Azimuth 360 repeats the places of 0 with u at 1 instead of 0; without this extra column the
    // last strip would squeeze the whole texture backwards. A step of 5 gives 73 corners in a row.
    // The step must divide both 360 and the height of the strip.
    const auto row = static_cast<std::uint32_t>(360 / step + 1);
    for (int altitude = lowest; altitude <= highest; altitude += step) {
        for (int azimuth = 0; azimuth <= 360; azimuth += step) {
            const auto i = static_cast<std::uint32_t>(positions.size());
            if (altitude < highest && azimuth < 360) {
                // Two triangles join this corner to the next column and the next row. The indices
                // of that row are used before its corners exist, so the topmost row and the last
                // column start no square.
                triangles.insert(triangles.end(), {i, i + row, i + 1, i + 1, i + row, i + row + 1});
            }
            positions.emplace_back(AzimuthAltitudeToDecart(azimuth, altitude));
            // Both coordinates run from 0 to 1: for a strip from -35 to 35, azimuth 90 and
            // altitude 0 give 0.25 and 0.5.
            uv.push_back({static_cast<float>(azimuth) / 360,
                          static_cast<float>(altitude - lowest) / static_cast<float>(highest - lowest)});
        }
    }
    mesh.SetPositions(positions);
    mesh.SetUv(uv);
    mesh.SetTriangles(triangles);
}

}  // namespace

Engine::Material& MaterialOf(const SceneObject& object) {
    // The object itself must carry a renderer, as there is no check. BuildMilkyWay, for one, puts
    // its renderer on a child.
    return *object.Get<Engine::MeshRenderer>()->OwnMaterial();
}

void BuildLine(SceneObject& object) {
    AddLineRenderer(object, kWays);
    object.Add<ColorizedLineMesh>();
}

void BuildGroundLine(SceneObject& object) {
    AddLineRenderer(object, kGround);
    object.Add<ColorizedLineMesh>();
}

void BuildDynamicLine(SceneObject& object) {
    AddLineRenderer(object, kGround);
    object.Add<DynamicLine>();
}

void BuildPoint(SceneObject& object) {
    // Only the look is made here; unlike BuildDynamicLine, this adds no component that would move
    // the object.
    Material& material = *AddSquare(object, Make("Sky/Point", kPoints)).SharedMaterial();
    material.SetFloat("_Edge", PixelScale(1));
    material.SetFloat("_OnlyAbove", 1);
}

void BuildVolumePoint(SceneObject& object) {
    AddSquare(object, Make("Sky/Volume", kPoints));
}

void BuildRegularLabel(SceneObject& object) {
    AddLabel(object, {.size = 9.5f, .bold = false, .isOutward = true, .isOnlyAbove = true, .gap = 7});
}

void BuildBoldLabel(SceneObject& object) {
    AddLabel(object, {.size = 12, .bold = true, .isOutward = false, .isOnlyAbove = false, .gap = 3});
}

void BuildArrow(SceneObject& object) {
    AddSquare(object, Make("Sky/Arrow", kAims));
    object.Add<AimArrow>();
}

void BuildHorizon(SceneObject& object) {
    constexpr float kSidesRadius = 0.84f;
    constexpr float kLetterHeight = 0.085f;  // in radii of the sphere
    constexpr int kLetterPixels = 20;

    AddRenderer(object, Make("Sky/Ticks", kGround));
    // Horizon's OnCreate reads the labels and the center body that are filled in further down, so
    // it must not run before this builder is done.
    auto& horizon = object.Add<Horizon>();
    horizon.BuildMesh();
    object.Add<SkyLight>();

    horizon.horizonPlane = &object.AddChild("Globe");
    AddSquare(*horizon.horizonPlane, Make("Sky/Globe", kGlobe));

    SceneObject& circle = object.AddChild("Circle");
    Material& line = *AddLineRenderer(circle, kGround).SharedMaterial();
    // Left unscaled, because HorizonCircle scales its line width in OnCreate. The same goes for
    // the _Width of the center body, which Horizon scales, while the _Edge values are already in
    // pixels.
    line.SetFloat("_LineWidth", 1.5f);
    line.SetColor("_LineColor", kInk.WithAlpha(0.8f));
    circle.Add<HorizonCircle>().BuildMesh();
    horizon.horizonCircle = &circle;

    SceneObject& center = object.AddChild("Observer");
    horizon.centerBody = &AddSquare(center, Make("Sky/Point", kPoints));
    horizon.centerBody->SharedMaterial()->SetFloat("_Edge", PixelScale(1));
    horizon.centerBody->SharedMaterial()->SetColor("_Color", kInk);

    // The order matters: labels and backs share one index, and Horizon names them from north
    // through east. Azimuth 90 comes third and so becomes E.
    for (int azimuth = 0; azimuth < 360; azimuth += 45) {
        const bool isMain = azimuth % 90 == 0;
        const Vector3 place(AzimuthAltitudeToDecart(azimuth, 0) * kSidesRadius);

        SceneObject& back = object.AddChild("Back");
        back.SetLocalPosition(place);
        // The back stands upright, while the label below is tilted by 90 degrees to lie on the
        // ground. Horizon::SetInsideMode raises the labels and shows the backs together.
        back.SetLocalRotation(Engine::Quaternion::Euler(0, static_cast<float>(azimuth), 0));
        AddRenderer(back, Make("Sky/Plate", kSides)).GetMesh().SetRectangle({0.088f, 0.055f});
        back.SetActive(false);
        horizon.worldSideBacks.push_back(&back);

        SceneObject& label = object.AddChild("Side");
        label.SetLocalPosition(place);
        label.SetLocalRotation(Engine::Quaternion::Euler(90, static_cast<float>(azimuth), 0));
        auto& text = label.Add<Engine::TextMesh>();
        const int pixels = Engine::Truncate<int>(kLetterPixels * PixelScale(1));
        text.SetStyle({.font = &Engine::Global<Engine::Fonts>().Default(), .pixelSize = pixels, .bold = isMain});
        // Dividing by the pixels keeps the letters equally large in the scene whatever the screen:
        // 20 pixels give 0.0425 and 40 give 0.02125, the same product. A denser screen only makes
        // them sharper.
        text.SetCharacterSize(10 * kLetterHeight / static_cast<float>(pixels));
        text.SetColor(isMain ? kInk : kQuiet);
        const float edge = (isMain ? 2.4f : 1.4f) * PixelScale(1);
        text.SetMargin(std::ceil(edge));
        const auto look = Make("Sky/Side", kSides);
        look->SetFloat("_Edge", edge);
        // Horizon::BoxOfSide reads this value back to find how much room the letters take on the
        // screen, since the mesh alone doesn't include it.
        look->SetFloat("_Scale", isMain ? 1.8f : 1.2f);
        text.Renderer().SetMaterial(look);
        horizon.worldSideLabels.push_back(&text);
    }
}

void BuildGrid(SceneObject& object) {
    AddLineRenderer(object, kNet).SharedMaterial()->SetFloat("_LineWidth", 0.8f);
    // Replaces the edge that AddLineRenderer has just set. The width above stays unscaled for
    // Grid::OnCreate.
    object.Get<MeshRenderer>()->SharedMaterial()->SetFloat("_Edge", 0);
    object.Add<Grid>().BuildMesh();
}

void BuildMilkyWay(SceneObject& object) {
    constexpr int kReach = 35;  // degrees to each side of the galaxy's plane
    SceneObject& galaxy = object.AddChild("Galaxy");
    MeshRenderer& picture = AddRenderer(galaxy, Make("Sky/Galaxy", kGalaxy));
    BuildStrip(picture.GetMesh(), -kReach, kReach, 5);
    const auto texture = Engine::Global<Engine::Assets>().FindTexture("Textures/Sky/galaxy");
    picture.SharedMaterial()->SetMainTexture(texture);
    // Without its texture the strip is switched off, but the template for the balls is still set.
    picture.SetEnabled(texture != nullptr);

    auto& milkyWay = object.Add<MilkyWay>();
    milkyWay.galaxy = &galaxy;
    // Runs once for each ball it is given, so every ball has a material of its own.
    milkyWay.pointTemplate = [](SceneObject& ball) { AddSquare(ball, Make("Sky/Ball", kBalls)); };
}

void BuildAimSight(SceneObject& object) {
    const float scale = PixelScale(1);
    Material& material = *AddSquare(object, Make("Sky/Sight", kAims)).SharedMaterial();
    material.SetFloat("_Width", 116 * scale);
    material.SetFloat("_Edge", scale);
    auto& sight = object.Add<AimSight>();
    for (std::size_t i = 0; i < sight.labels.size(); ++i) {
        SceneObject& label = object.AddChild(i == 0 ? "Azimuth" : "Altitude");
        sight.labels[i] = &AddLabel(label, {.size = 12, .bold = true});
        // The first label starts 44 units to the left and the second 12 to the right, both at the
        // same height.
        sight.labelPos[i] = {(i == 0 ? -44.0f : 12.0f) * scale, -74 * scale};
    }
}

void BuildGradient(SceneObject& object) {
    // From straight down up to the horizon. In the lowest row all corners meet in one place, so
    // half of its triangles have no area.
    BuildStrip(AddRenderer(object, Make("Sky/Ground", kGlobe)).GetMesh(), -90, 0, 10);
}

namespace {
void BuildPole(SceneObject& object, float height) {
    // The sphere has a radius of 1, so 1 and -1 are its top and bottom.
    object.SetLocalPosition({0, height, 0});
    Material& material = *AddSquare(object, Make("Sky/Pole", kNet)).SharedMaterial();
    material.SetFloat("_Width", 10 * PixelScale(1));
    material.SetFloat("_Edge", PixelScale(1));
}
}  // namespace

void BuildZenith(SceneObject& object) {
    BuildPole(object, 1);
}

void BuildNadir(SceneObject& object) {
    BuildPole(object, -1);
}

}  // namespace Tovu::Quenvar::Elements
