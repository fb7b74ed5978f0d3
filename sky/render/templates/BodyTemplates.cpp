/*
 * Fills the engine's table of templates with functions that build bodies and surfaces. A template
 * for a body adds the body component and the names of its surfaces; a template for a surface adds
 * a loader or renderer, the surface component and its settings. Components that others point to
 * are added first and stay on the same object or on a child of it. RegisterBodyTemplates ties the
 * functions to their names at the end.
 */
#include "sky/render/templates/BodyTemplates.h"

#include <cmath>
#include <numbers>
#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"
#include "sky/render/atlas/AtlasSurface.h"
#include "sky/render/lines/LineMesh.h"
#include "sky/render/resources/ArchivedParts.h"
#include "sky/render/suns/BaseStarBody.h"
#include "sky/render/suns/CoronaSurface.h"
#include "sky/render/suns/EffectSun.h"
#include "sky/render/suns/Flares.h"
#include "sky/render/suns/HaloSurface.h"
#include "sky/render/suns/NewStarSurface.h"
#include "sky/render/suns/ProminencesSurface.h"
#include "sky/render/suns/SunSurface.h"
#include "sky/render/surfaces/CloudsSurface.h"
#include "sky/render/surfaces/InteriorSurface.h"
#include "sky/render/surfaces/MoonSurface.h"
#include "sky/render/surfaces/NewSolidSurface.h"
#include "sky/render/surfaces/RingSurface.h"
#include "sky/render/surfaces/SolarBody.h"
#include "sky/render/surfaces/SpriteSurface.h"
#include "sky/render/tiles/HDSurface.h"
#include "sky/render/travellers/CometTailSurface.h"
#include "sky/render/travellers/MissionSurface.h"

namespace Tovu::Sky {
namespace {

using Engine::SceneObject;

template <class Body>
Engine::Template BodyOf(std::vector<std::string> surfaces) {
    // The list is captured by value, as the template is called long after this function has
    // returned.
    return [surfaces](SceneObject& object) { object.Add<Body>().surfaceNames = surfaces; };
}

template <class Surface>
Engine::Template Loading(std::string shader, std::string folder = "Planets") {
    return [shader, folder](SceneObject& object) {
        // The loader is added before the surface, which works with it. Both paths hold just a
        // folder at this point; SolidSurface::ConfigureLoader, for one, joins the tag of the body
        // to it later.
        auto& loader = object.Add<LodResourceLoaderObject>();
        loader.shaders = {shader};
        loader.texturesPath = folder;
        loader.meshPath = folder;
        object.Add<Surface>();
    };
}

// Its map is a raw file, which the device reads as it is.
void BuildMercury(SceneObject& object) {
    Loading<SolidSurface>("Space/Planet")(object);
    // This lasts, because SolidSurface::ConfigureLoader sets paths but leaves texturesType alone.
    object.Get<LodResourceLoaderObject>()->texturesType = ResourceSourceType::StreamingAssetsFile;
}

// The Earth's shadow on it is copper, and paler towards its edge.
void BuildNewMoon(SceneObject& object) {
    Loading<NewMoonSurface>("Space/Planet")(object);
    // The keys run from 0 in the middle of the shadow to 1 at its edge.
    object.Get<NewMoonSurface>()->shadowColor = {
        {{0, {0.05f, 0.01f, 0.004f}}, {0.25f, {0.16f, 0.04f, 0.013f}}, {0.5f, {0.3f, 0.12f, 0.05f}}, {1, {}}}};
}

// What the maps of rings show, in radii of their planet.
constexpr float kRingsBegin = 1.2345f;
constexpr float kRingsEnd = 2.3296f;

Engine::Template WithRings(std::string planet, float kilometres) {
    // Radii count in units of 6371 km. Saturn's 58232 km make 9.14, so its rings reach from about
    // 11.28 to 21.29.
    return [planet, radius = kilometres / 6371](SceneObject& object) {
        Loading<SolidRingSurface>("Space/Saturn")(object);
        auto& surface = *object.Get<SolidRingSurface>();
        surface.minRingRadius = kRingsBegin * radius;
        surface.maxRingRadius = kRingsEnd * radius;
        // The texture may arrive after this template has returned, so the surface has to do
        // without shadowTexture until then. The callback refers to the surface itself, which is
        // why the surface is also passed to Then.
        Engine::Global<Engine::Assets>()
            .Load<Engine::Texture>("Textures/PlanetRings/Main/" + planet)
            .Then(&surface, [&surface](const auto& rings) { surface.shadowTexture = rings; });
    };
}

// --- The Sun

// Its lens flares are a soft light, without rings.
void BuildSunBody(SceneObject& object) {
    auto& body = object.Add<BaseStarBody>();
    body.surfaceNames = {"Halo", "Sun2", "Corona", "Prominences"};
    auto& flares = object.AddChild("Flares").Add<Flares>();
    // The flares keep a bare pointer to the body, which sits on the parent of their object.
    flares.baseBody = &body;
    flares.texture = Engine::Global<Engine::Assets>().FindTexture("Textures/Flare");
    const Engine::Rect all{0, 0, 128, 128};
    // Both items use the whole picture and differ in place, size and colour.
    flares.items = {{all, 0, 1, {1, 0.72f, 0.5f}}, {all, 0.05f, 0.6f, {0.4f, 0.25f, 0.2f}}};

    constexpr float kReach = 8;  // of the glare, in radii
    SceneObject& glare = object.AddChild("Glare");
    // Two corners without triangles draw nothing; they only give the mesh bounds, a box 16 radii
    // wide around the Sun.
    const Engine::Vector3 corners[] = {{-kReach, -kReach, -kReach}, {kReach, kReach, kReach}};
    glare.Add<Engine::MeshRenderer>().GetMesh().SetPositions(corners);
    auto& effect = glare.Add<EffectSun>();
    effect.maskShader = Engine::Shader::Find("Space/GlareMask");
    effect.effectShader = Engine::Shader::Find("Space/Glare");
    effect.largest = 0.31f;  // "Space/GlareMask" ends there
    effect.blurIterations = 3;
}

// A square that lies flat, with its middle so far along z.
void Lay(Engine::Mesh& mesh, float size, float middle) {
    mesh.SetRectangle({size, size});
    std::vector<Engine::Vector3> places;
    // What was y in the upright square becomes z, and y becomes 0. With size 2 and middle 1, as
    // for a flare, z runs from 0 to 2, so the sheet begins at the ground and not below it. The
    // places are gathered apart, since the mesh's own list is being read meanwhile.
    for (const Engine::Vector3& corner : mesh.Positions()) places.push_back({corner.x, 0, corner.y + middle});
    mesh.SetPositions(places);
}

Engine::MeshRenderer& AddGlow(SceneObject& object) {
    auto& glow = object.AddChild("Glow").Add<Engine::MeshRenderer>();
    // A side of 4 around the middle reaches 2 to each side, twice the radius of a globe of radius
    // 1.
    Lay(glow.GetMesh(), 4, 0);
    glow.SetMaterial(std::make_shared<Engine::Material>("Space/Glow"));
    return glow;
}

void BuildSun(SceneObject& object) {
    Loading<SunSurface>("Space/Sun")(object);
    // Get works here because Loading has just added the surface. The glow is a child of this
    // object, and the surface keeps a bare pointer to its renderer.
    object.Get<SunSurface>()->glow = &AddGlow(object);
}

void BuildStar(SceneObject& object) {
    Loading<NewStarSurface>("Space/Star")(object);
    // The same glow as for the other Sun, but handed over as eclipseGlow.
    object.Get<NewStarSurface>()->eclipseGlow = &AddGlow(object);
}

void BuildHalo(SceneObject& object) {
    auto& halo = object.Add<HaloSurface>();
    halo.color = {1, 0.55f, 0.18f, 1};
    halo.radius = 3;
}

void BuildCorona(SceneObject& object) {
    auto& corona = object.Add<CoronaSurface>();
    corona.seed = 719;  // its planes cover all sides evenly
    corona.radius = 4;
}

void BuildProminences(SceneObject& object) {
    // This path names the template "Prominences" registered below, which BuildFlares fills, so the
    // two names must change together.
    object.Add<TemplateResourceLoaderObject>().sourcePath = "Templates/Solar/Prominences";
    object.Add<ProminencesSurface>();
}

// A sheet that stands on the ground: its z axis leads up.
void BuildFlare(SceneObject& object) {
    Lay(object.Add<Engine::MeshRenderer>().GetMesh(), 2, 1);
}

// Flares come out everywhere; a few of them are large.
void BuildFlares(SceneObject& object) {
    constexpr int kPlaces = 90;
    constexpr float kGoldenAngle = 137.508f;
    auto& flares = object.Add<ProManager>();
    flares.material = std::make_shared<Engine::Material>("Space/Prominence");
    // A fixed seed starts the same series of random numbers each time.
    flares.random = Engine::Random(5);
    for (int i = 0; i < kPlaces; ++i) {
        // Equal steps in height cut a ball into bands of equal area, so the places are spread
        // evenly. With 90 places the height goes from 0.989 for the first to -0.989 for the last,
        // and none falls on a pole.
        const float height = 1 - (2 * static_cast<float>(i) + 1) / kPlaces;
        // The angle from the pole in degrees, as Euler takes it: about 8.5 for the first place.
        const float across = std::acos(height) * 180 / std::numbers::pi_v<float>;
        SceneObject& place = object.AddChild("Emitter");
        // The tilt away from the pole acts first and the turn around the axis second. Swapped, the
        // turn would spin a place about its own y axis and leave them all on one meridian.
        place.SetLocalRotation(Engine::Quaternion::Euler(0, static_cast<float>(i) * kGoldenAngle, 0) *
                               Engine::Quaternion::Euler(across, 0, 0));
        // The y axis of the place points outwards; 0.99 puts it a hundredth inside a globe of
        // radius 1.
        place.SetLocalPosition(place.LocalRotation() * Engine::Vector3{0, 0.99f, 0});
        auto& emitter = place.Add<ProEmitter>();
        // The emitters share one manager, and with it its material and random numbers. It sits on
        // the parent object.
        emitter.manager = &flares;
        emitter.shape = BuildFlare;
        emitter.count = 2;
        // The range lies around 270, with 25 to either side.
        emitter.rotation[0] = {245, 295};
        // Places 0, 6, 12 and so on to 84 are large: 15 of the 90, spread from pole to pole
        // because the places are numbered along the axis.
        const bool isLarge = i % 6 == 0;
        if (isLarge) emitter.scale = {{{0.8f, 1.1f}, {1, 1}, {0.8f, 1}}};
        if (!isLarge) emitter.scale = {{{0.2f, 0.5f}, {1, 1}, {0.15f, 0.35f}}};
    }
}

// Letters are drawn once, and look well from half that size to twice as large.
void BuildAtlas(SceneObject& object) {
    auto& names = object.Add<AtlasSurface>();
    names.font = &Engine::Global<Engine::Fonts>().Find("Inter Medium");
    names.fontSize = 48;
}

// The ground takes its look from that of the body.
void BuildInterior(SceneObject& object) {
    auto& interior = object.Add<InteriorSurface>();
    const auto half = [&](const char* name, std::vector<const char*> shaders) {
        auto& renderer = object.AddChild(name).Add<Engine::MeshRenderer>();
        std::vector<std::shared_ptr<Engine::Material>> materials;
        for (const char* shader : shaders) materials.push_back(std::make_shared<Engine::Material>(shader));
        // The first material, that of the ground, alone gets the keyword; the cut and the core are
        // left as they are.
        materials.front()->EnableKeyword("HALF");
        renderer.SetMaterials(std::move(materials));
        // The renderer belongs to the new child object, so the pointer stays good after the lambda
        // has returned.
        return &renderer;
    };
    // The core lies before both faces.
    interior.o2 = half("Moving", {"Space/Planet", "Space/Cut"});
    interior.o1 = half("Staying", {"Space/Planet", "Space/Cut", "Space/Core"});
}

// Paths lie behind all bodies.
void BuildTrajectory(SceneObject& object) {
    auto& line = object.Add<LineMesh>();
    line.material->SetQueue(1900);
    line.lineWidth = 1;
    line.dotWidth = 2;
}

template <class Surface>
void Model(SceneObject& object) {
    // The surfaces of missions share this source; the type of the surface is what sets their
    // templates apart.
    object.Add<TemplateResourceLoaderObject>().sourcePath = "Missions";
    object.Add<Surface>();
}

void BuildComet(SceneObject& object) {
    auto& coma = object.Add<Engine::MeshRenderer>();
    coma.GetMesh().SetRectangle({2, 2});
    coma.SetMaterial(std::make_shared<Engine::Material>("Space/Coma"));
    auto& surface = object.Add<CometTailSurface>();
    // The name serves twice, for the child object and for its shader: "DustTail" is drawn with
    // "Space/DustTail".
    const auto tail = [&](const char* name) {
        SceneObject& child = object.AddChild(name);
        child.SetActive(false);  // most comets are far from the Sun, and never make one
        auto& mesh = child.Add<CometMesh>();
        mesh.material = std::make_shared<Engine::Material>(std::string("Space/") + name);
        return &mesh;
    };
    // The surface gets pointers to meshes on children that are still inactive, so a tail does not
    // show until its object is activated.
    surface.dustTail = tail("DustTail");
    surface.gasTail = tail("GasTail");
    surface.dustColor = {1, 0.83f, 0.6f};
    surface.gasColor = {0.22f, 0.5f, 1};
}

void BuildPoint(SceneObject& object) {
    auto& renderer = object.Add<Engine::MeshRenderer>();
    // A square of side 2, from -1 to 1. How large it looks is settled by "_Scale", which
    // SpriteSurface writes at its updates.
    renderer.GetMesh().SetRectangle({2, 2});
    renderer.SetMaterial(std::make_shared<Engine::Material>("Space/Point"));
    // The surface comes last, as it prepares and writes the material set above.
    object.Add<SpriteSurface>();
}

}  // namespace

void RegisterBodyTemplates() {
    auto& templates = Engine::Global<Engine::Templates>();
    // "Point" stands for the whole table: once it is found, the rest counts as registered and a
    // further call does nothing. Its entry must therefore stay in the list below.
    if (templates.Find("Templates/Solar/Point")) return;
    // The names get the prefix "Templates/Solar/" in the loop at the end. A short name in the list
    // of a body, such as "Small", goes with an entry such as "Surface/SmallSurface", so a new kind
    // of surface needs both.
    const std::pair<const char*, Engine::Template> all[] = {
        {"PlanetBody", BodyOf<SolarBody>({"Solid"})},
        {"PlanetMoon", BodyOf<SolarBody>({"PlanetMoon"})},
        {"Asteroid", BodyOf<SolarBody>({"Small"})},
        {"Dwarf", BodyOf<SolarBody>({"Small"})},
        {"Comet", BodyOf<SolarBody>({"Comet"})},
        {"Point", BodyOf<PointBody>({"Point"})},
        {"CometPoint", BodyOf<PointBody>({"Point", "CometPointTail"})},
        {"MissionPoint", BodyOf<PointBody>({"Point"})},
        {"Mission", BodyOf<SolarBody>({"Mission"})},
        {"LandingMission", BodyOf<SolarBody>({"FakeLand", "Mission"})},
        {"UFO", BodyOf<SolarBody>({"UFO"})},

        // Bodies with templates of their own, by their tags.
        {"Sun", BuildSunBody},
        {"Mercury", BodyOf<SolarBody>({"Mercury"})},
        {"Venus", BodyOf<SolarBody>({"NewSolid"})},
        {"Earth", BodyOf<SolarBody>({"BumpCloud"})},
        {"Moon", BodyOf<SolarBody>({"Moon"})},
        {"Mars", BodyOf<SolarBody>({"NewSolid"})},
        {"Jupiter", BodyOf<SolarBody>({"NewSolid"})},
        {"Saturn", BodyOf<SolarBody>({"Saturn", "Ring"})},
        {"Uranus", BodyOf<SolarBody>({"Uranus", "Ring"})},
        {"Neptune", BodyOf<SolarBody>({"NewSolid"})},
        // Too small to be round.
        {"Phobos", BodyOf<SolarBody>({"Small"})},
        {"Deimos", BodyOf<SolarBody>({"Small"})},
        {"Hyperion", BodyOf<SolarBody>({"Small"})},
        {"Larissa", BodyOf<SolarBody>({"Small"})},
        {"Nereid", BodyOf<SolarBody>({"Small"})},
        {"Helene", BodyOf<SolarBody>({"Small"})},
        {"Telesto", BodyOf<SolarBody>({"Small"})},
        {"Calypso", BodyOf<SolarBody>({"Small"})},

        {"Surface/SolidSurface", Loading<SolidSurface>("Space/Planet")},
        {"Surface/BumpSurface", Loading<SolidSurface>("Space/Planet")},
        {"Surface/MercurySurface", BuildMercury},
        {"Surface/NewSolidSurface", Loading<NewSolidSurface>("Space/Planet")},
        {"Surface/PlanetMoonSurface", Loading<PlanetMoonSurface>("Space/Planet")},
        {"Surface/SmallSurface", Loading<SmallSurface>("Space/Rock")},
        {"Surface/CometSurface", Loading<CometSurface>("Space/Rock")},
        {"Surface/MoonSurface", Loading<MoonSurface>("Space/Moon")},
        {"Surface/NewMoonSurface", BuildNewMoon},
        {"Surface/BumpCloudsSurface", Loading<CloudsSurface>("Space/Earth")},
        {"Surface/SaturnSurface", WithRings("Saturn", 58232)},
        {"Surface/UranusSurface", WithRings("Uranus", 25362)},
        {"Surface/RingSurface", Loading<RingSurface>("Space/Ring", "PlanetRings")},
        {"Surface/PointSurface", BuildPoint},
        {"Surface/CometPointTailSurface", BuildComet},
        {"Surface/MissionSurface", Model<MissionSurface>},
        {"Surface/FakeLandSurface", Model<FakeLandSurface>},
        {"Surface/UFOSurface", Model<UFOSurface>},
        {"Surface/MissionsSurface", [](SceneObject& object) { object.Add<MissionsSurface>(); }},
        {"Surface/SunSurface", BuildSun},
        {"Surface/SunSurface2", BuildStar},
        {"Surface/HDSurface", [](SceneObject& object) { object.Add<HDSurface>(); }},
        {"Surface/HaloSurface", BuildHalo},
        {"Surface/CoronaSurface", BuildCorona},
        {"Surface/ProminencesSurface", BuildProminences},
        {"Surface/AtlasSurface", BuildAtlas},
        {"Surface/InteriorSurface", BuildInterior},
        {"Prominences", BuildFlares},
    };
    RegisterArchivedModel();
    // Registered by itself because it lies outside "Templates/Solar/", which the loop puts before
    // its names.
    templates.Register("Templates/Trajectory", BuildTrajectory);
    // "Surface/PointSurface" becomes "Templates/Solar/Surface/PointSurface".
    for (const auto& [name, build] : all) templates.Register(std::string("Templates/Solar/") + name, build);
}

}  // namespace Tovu::Sky
