/*
 * Checks bodies against what is known of the real sky and against how they should look on the
 * screen. The usual path is to stop the date, put the viewer in place, add a body through the
 * fixture or a template, let frames pass until it is ready, and then read its material, the drawn
 * picture or the state of its surfaces. Positions are in Earth radii with the Sun at the origin,
 * and a frame lasts 0.1 s, so fades are counted in frames. Later steps of a test build on what
 * earlier ones left behind, so their order matters.
 */
#include <array>

#include "engine/render/RenderTexture.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/CometSolarObject.h"
#include "sky/model/bodies/SmallSolarObject.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/bodies/SolarObjectExtensions.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/bodies/SolarSceneObject.h"
#include "sky/render/bodies/SurfaceLoader.h"
#include "sky/render/bodies/TransparentSorter.h"
#include "sky/render/suns/Flares.h"
#include "sky/render/suns/NewStarSurface.h"
#include "sky/render/suns/Prominences.h"
#include "sky/render/surfaces/CastShadow.h"
#include "sky/render/surfaces/PathManager.h"
#include "sky/render/templates/BodyTemplates.h"
#include "sky/render/test/BodyFixture.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::Vector3;
using MathLib::Vector3D;

// Meeus, Astronomical Algorithms, chapters 43, 45, 48 and 53: the latitude from which the Earth sees a body, and the
// angle between Earth and Sun in the body's sky.
TEST_F(BodyTest, GlobesShowTheFaceAndThePhaseThatAlmanacsGive) {
    const struct {
        int id;
        const char* name;
        int parent;
        double tdb, latitude, phaseAngle;
    } bodies[] = {
        {31, "Moon", 3, 2448724.5, 4.2, 69.08},
        {6, "Saturn", 0, 2448972.50068, 16.44, 4.41},
        {5, "Jupiter", 0, 2448972.50068, -2.48, 9.9},
    };
    time.SetJdSpeed(0);
    for (const auto& b : bodies) {
        // The dates in the table are in the even time of almanacs, which ran about 59 s ahead of
        // universal time in 1992; 86400 turns seconds into days.
        time.SetJd(b.tdb - 59 / 86400.0);
        const auto earth = Planet(3, "Earth");
        const auto object = Planet(b.id, b.name, b.parent);
        // The almanac values hold for the Earth's centre, so the viewer stands right there and not
        // on the ground.
        viewer.place = earth->GetPosition(time.Jd(), navigator);
        BaseBody& body = AddBody(*object, {"Solid"});
        RunUntil([&] { return body.GetSurface("Solid")->IsReady(); });
        RunFrames(1);
        const auto& material = *body.GetSurface("Solid")->Object().Get<Engine::MeshRenderer>()->SharedMaterial();
        Vector3D eye = Vector3D(material.GetVector("_LocalEye").XYZ());
        eye.y *= material.GetFloat("_Polar");  // the mesh of a flattened globe is a sphere
        eye = eye.Normalized();
        const Vector3D sun = Vector3D(material.GetVector("_LightDir").XYZ());
        // In the globe's own axes y points to the pole, so the arc sine of a unit vector's y is
        // the latitude below the viewer. The angle between the directions to viewer and Sun is 0
        // for a full disc and 180 degrees for a new one.
        EXPECT_NEAR(std::asin(eye.y) * MathLib::MathEx::Rad2Deg, b.latitude, 0.5) << b.name;
        EXPECT_NEAR(Vector3D::Angle(eye, sun) * MathLib::MathEx::Rad2Deg, b.phaseAngle, 0.5) << b.name;
        body.Object().Destroy();
    }
}

TEST_F(BodyTest, TheMoonIsRedInTheEarthsShadow) {
    time.SetJdSpeed(0);
    camera->SetPerspective(53);
    AddDarkroom();
    const auto earth = Planet(3, "Earth");
    const auto moon = Planet(31, "Moon", 3);
    const auto photograph = [&](const char* surface, double jd) {
        time.SetJd(jd);
        const Vector3D place = moon->GetPosition(jd, navigator);
        const Vector3D toEarth = (earth->GetPosition(jd, navigator) - place).Normalized();
        // The viewer stands on the Earth's side, 4 radii from the Moon's centre. From there the
        // Moon is close to full on both dates, so darkness comes from the shadow and not from the
        // phase.
        viewer.place = place + toEarth * 4;
        viewer.turn = MathLib::QuaternionD::LookRotation(-toEarth);
        // Viewer and camera have to turn together: the one places bodies in the scene, the other
        // draws them.
        camera->Object().SetLocalRotation(Engine::Quaternion(viewer.turn));
        BaseBody& body = AddBody(*moon, {surface});
        body.SetOpacity(1);
        RunUntil([&] { return body.IsReady(); });
        RunFrames(1);
        const std::uint8_t* pixel = Draw().At(kWidth / 2, kHeight / 2);
        const std::array<int, 3> color{pixel[0], pixel[1], pixel[2]};
        body.Object().Destroy();
        return color;
    };
    for (const char* surface : {"Moon", "NewMoon"}) {
        SCOPED_TRACE(surface);
        // 27 July 2018, the middle of a total eclipse.
        const auto [red, green, blue] = photograph(surface, 2458327.3486);
        EXPECT_GT(red, 20);
        EXPECT_GT(red, 3 * blue);
        EXPECT_GT(red, green);
        const auto [nextRed, nextGreen, nextBlue] = photograph(surface, 2458328.3486);
        EXPECT_GT(nextBlue, 80);
        // A day later the shadow is gone, and grey ground has nearly equal channels.
        EXPECT_NEAR(nextRed, nextBlue, 25);
        EXPECT_NEAR(nextRed, nextGreen, 15);
    }
}

// Four pixels around the very middle miss it by the same, as if they were very small.
TEST_F(BodyTest, TheMiddleOfTheMoonIsAsBrightAsWhatIsAroundIt) {
    time.SetJdSpeed(0);
    const auto moon = Planet(31, "Moon", 3);
    const Vector3D place = moon->GetPosition(time.Jd(), navigator);
    // On the line from the Sun at the origin to the Moon, on the sunward side, so the middle of
    // the disc is lit straight on.
    viewer.place = place - place.Normalized() * 4;
    viewer.turn = MathLib::QuaternionD::LookRotation(place);
    camera->SetPerspective(53);
    camera->Object().SetLocalRotation(Engine::Quaternion(viewer.turn));
    BaseBody& body = AddBody(*moon, {"Moon"});
    body.SetOpacity(1);
    RunUntil([&] { return body.IsReady(); });
    RunFrames(1);
    // Even sizes put the centre of the picture between pixels: here it is the corner shared by
    // columns 50 and 51 and rows 40 and 41. Pixel (50, 40) is one of those four, and (49, 40) is
    // its neighbour outside them.
    const auto target = std::make_shared<Engine::RenderTexture>(102, 82, Engine::RenderTexture::DepthBuffer::Bits24);
    camera->SetTarget(target);
    auto& graphics = Global<Engine::Graphics>();
    graphics.Draw(*camera);
    // ReadPixels is given no target and takes the one set here, which is put back to none
    // afterwards so that later work does not land in it.
    graphics.SetTarget(target);
    const Engine::Image light = graphics.ReadPixels();
    graphics.SetTarget(nullptr);
    EXPECT_GT(light.At(50, 40)[1], 0.7 * light.At(49, 40)[1]);
}

TEST_F(BodyTest, AModelLiesBeforeAllThatIsFartherAway) {
    const auto earth = Planet(3, "Earth");
    const auto moon = Planet(31, "Moon", 3);
    const double jd = time.Jd();
    const Vector3D ahead = (moon->GetPosition(jd, navigator) - earth->GetPosition(jd, navigator)).Normalized();
    // Both bodies lie in one line of sight: the Earth 10 radii ahead, and the Moon some 60 radii
    // behind the Earth.
    viewer.place = earth->GetPosition(jd, navigator) - ahead * 10;
    viewer.turn = MathLib::QuaternionD::LookRotation(ahead);
    const auto depth = [&](const SolarObject& object, float along) {
        Engine::SceneObject& place = Root().AddChild("model");
        place.SetLocalPosition(viewer.AstroToScene(object.GetPosition(jd, navigator), true, false));
        const auto& m = SolarBodyProvider(object, time).ModelMatrix(place).m;
        const Vector3 p = Vector3(ahead) * along;
        // One row of the matrix times the point, whose fourth coordinate is 1. Row 2 over row 3 is
        // then the depth after the perspective division, which has to stay between 0 and 1.
        const auto row = [&](int i) { return m[i][0] * p.x + m[i][1] * p.y + m[i][2] * p.z + m[i][3]; };
        return row(2) / row(3);
    };
    const float inOrder[] = {0,
                             depth(*earth, -1),
                             depth(*earth, 0),
                             depth(*earth, 0.001f),
                             depth(*earth, 1),
                             depth(*moon, -1),
                             depth(*moon, 1),
                             1};
    constexpr float kStep = 1.0f / (1 << 23);  // of a depth buffer
    // Neighbours must differ by more than 4 / 2^23, about 4.8e-7, so that rounding cannot swap
    // them. That includes the Earth's middle and a point just 0.001 radii behind it.
    for (std::size_t i = 1; i < std::size(inOrder); ++i) EXPECT_GT(inOrder[i] - inOrder[i - 1], 4 * kStep) << i;
}

TEST_F(BodyTest, AStarGlowsAndThrowsFlaresWhereOneSeesThem) {
    time.SetJdSpeed(0);
    camera->SetPerspective(53.13f);
    AddDarkroom();
    const auto star = Planet(4, "Star");
    // This moves only the viewer. The object's position in the scene is set by hand to the same
    // distance, and the two have to agree.
    const auto stand = [&](double radii) {
        viewer.place = star->GetPosition(time.Jd(), navigator) - Vector3D{0, 0, radii};
    };
    stand(4);
    auto& object = Root().Instantiate(*Global<Engine::Templates>().Find("Templates/Solar/Sun"), "Sun");
    object.SetLocalPosition({0, 0, 4});
    auto& body = *object.Get<BaseBody>();
    body.Init(*star, time, "Sun");
    body.SetVisible(true);
    RunUntil([&] { return body.IsReady(); });
    const auto& flares = *object.GetBelow<ProManager>();
    EXPECT_EQ(flares.material->GetColor("_Color"), flares.color) << "already in their first frame";
    RunFrames(1);
    const auto light = [&](int up) {
        const std::uint8_t* pixel = picture.At(kWidth / 2, kHeight / 2 + up);
        return std::array<int, 3>{pixel[0], pixel[1], pixel[2]};
    };
    Draw();
    const auto [red, green, blue] = light(0);
    EXPECT_GT(red, 180);
    EXPECT_GT(red, green);
    EXPECT_GT(green, blue);
    // Seen from 4 radii, a globe has an angular radius of asin(1/4), whose tangent is 0.258. A
    // view of 53.13 degrees shows kHeight pixels per unit of tangent, so 80 rows put the edge at
    // 20.7, and 23 is just outside it.
    EXPECT_GT(light(23)[0], 50) << "beside its edge, which is at 20.7";
    EXPECT_LT(light(39)[0], light(23)[0]);

    // Kept as a number, since the next Draw replaces the picture that light reads.
    const int before = light(23)[0];
    dynamic_cast<NewStarSurface*>(body.GetSurface("Sun2"))->eclipseGlowAlpha = 8;
    RunFrames(1);
    Draw();
    EXPECT_GT(light(23)[0], before + 20) << "in an eclipse it glows more";

    RunFrames(1);
    EXPECT_TRUE(flares.Object().IsActive());
    object.SetLocalPosition({0, 0, 40});
    stand(40);
    // From 40 radii the disc measures only about 2 pixels from middle to edge, and there the
    // flares are expected to be switched off.
    Draw();
    RunFrames(1);
    EXPECT_FALSE(flares.Object().IsActive());

    body.DisableSurface("Corona", true);
    // Two frames are 0.2 s of the fade and five are 0.5 s; the surface counts as enabled until the
    // fade is over.
    RunFrames(2);
    EXPECT_TRUE(body.SurfaceEnabled("Corona")) << "it fades";
    RunFrames(3);
    EXPECT_FALSE(body.SurfaceEnabled("Corona"));
}

TEST_F(BodyTest, FlaresFadeWhenSomethingHidesTheStar) {
    time.SetJdSpeed(0);
    camera->SetPerspective(53.13f);
    const auto star = Planet(4, "Star");
    BaseBody& body = AddBody(*star, {});
    body.SetOpacity(1);
    auto& object = Root().AddChild("flares");
    // About one astronomical unit, counted in Earth radii.
    object.SetLocalPosition({0, 0, 23500});
    auto& flares = object.Add<Flares>();
    flares.items = {{{0, 0, 1, 1}, 0, 1, {}}};
    flares.baseBody = &body;
    bool isHidden = false;
    SkyHost host;
    // The flag is captured by reference, so changing it below changes the answer from the next
    // question on.
    host.IsHidden = [&](const Vector3&, const Vector3&) { return isHidden; };
    const auto opacity = [&] {
        Draw();
        // These 0.4 s let the opacity settle at its end value, so that the checks can ask for 0
        // and 0.3 and not for something in between.
        RunFrames(4);
        Draw();
        return object.Get<Engine::MeshRenderer>()->SharedMaterial()->GetFloat("_Opacity");
    };
    RunFrames(1);
    EXPECT_EQ(opacity(), 0) << "no camera has seen the star";
    BaseBody::WillRenderInfo info;
    info.camera = camera;
    // The body was given no surfaces that could be drawn, so the notice that a camera sees it is
    // sent by hand. Until then the flares stay at 0 even with nothing in the way.
    body.MainSurfaceWillRender(info);
    EXPECT_NEAR(opacity(), 0.3, 1e-5);
    isHidden = true;
    EXPECT_EQ(opacity(), 0);
    isHidden = false;
    EXPECT_NEAR(opacity(), 0.3, 1e-5);
    object.SetLocalPosition({0, 0, -23500});
    EXPECT_EQ(opacity(), 0) << "behind the camera";
    EXPECT_EQ(object.Get<Engine::MeshRenderer>()->SharedMaterial()->GetFloat("_Angle"), 0) << "never beside the middle";
}

TEST_F(BodyTest, APlanetsEdgeHidesTheGlareOfAStarSoftly) {
    host.SupportSunEffect = [] { return true; };
    time.SetJdSpeed(0);
    camera->SetPerspective(53.13f);
    camera->Object().SetName("ObserverCamera");
    const auto star = Planet(4, "Star");
    viewer.place = star->GetPosition(time.Jd(), navigator) - Vector3D{0, 0, 30};
    auto& object = Root().Instantiate(*Global<Engine::Templates>().Find("Templates/Solar/Sun"), "Sun");
    object.SetLocalPosition({0, 0, 30});
    auto& body = *object.Get<BaseBody>();
    body.Init(*star, time, "Sun");
    body.SetVisible(true);
    // Made from the star's record as well, for only its globe matters here; the position it gets
    // now is replaced in each call of glare.
    BaseBody& planet = AddBody(*star, {"Solid"});
    planet.SetOpacity(1);
    RunUntil([&] { return body.IsReady() && planet.IsReady(); });
    // Above the star, when a planet hides so much of it from below.
    const auto glare = [&](float hidden) {
        // Angles as the viewer sees them. The star's radius is about 1/30, so hidden = 0 puts the
        // planet's upper edge at the star's lower rim, -1/30, while 0.5 puts it at the middle and
        // 1 at the upper rim. A globe of radius 1 at distance 3 spans asin(1/3) to each side, so
        // its centre lies that far below its edge. For 0.5 this gives y = -1 and z = 2.83.
        const float edge = (2 * hidden - 1) / 30;
        const float middle = edge - std::asin(1 / 3.0f);
        planet.Object().SetLocalPosition({0, 3 * std::sin(middle), 3 * std::cos(middle)});
        RunFrames(1);
        // The star's own disc ends about kHeight / 30 above the middle, less than 3 pixels, so 6
        // pixels up there is only glare.
        return static_cast<int>(Draw().At(kWidth / 2, kHeight / 2 + 6)[0]);
    };
    const int whole = glare(0);
    const int half = glare(0.5f);
    EXPECT_GT(whole, 30);
    // A glare that went out at once at the edge would be near its whole strength or near 0 here,
    // and fail one of these two checks.
    EXPECT_GT(half, whole / 5);
    EXPECT_LT(half, whole * 4 / 5);
    EXPECT_LT(glare(1.1f), 8);
    // Without this callback there is no glare, although nothing hides the star any more.
    host.SupportSunEffect = {};
    EXPECT_LT(glare(0), 8);
}

TEST_F(BodyTest, TheSunHasDetailsForEachLevel) {
    time.SetJdSpeed(0);
    const auto sun = Planet(4, "Star");
    BaseBody& body = AddBody(*sun, {"Sun"});
    RunUntil([&] { return body.IsReady(); });
    const auto& material = *body.GetSurface("Sun")->Object().Get<Engine::MeshRenderer>()->SharedMaterial();
    for (const char* map : {"_LightTex", "_DetailLTex", "_DetailRTex"}) {
        EXPECT_TRUE(material.GetTexture(std::string_view(map))) << map;
    }

    // It gives way to another object, and stays while one flies to it.
    body.SetOpacity(1);
    Global<RenderShared>().surfaceFade = 0.25f;
    auto& info = Global<InfoState>();
    info.isInfoMode = true;
    // In info mode the Sun's alpha follows the surface fade as long as the Sun is not the chosen
    // object. Once skyObject is the Sun itself, the same fade of 0.25 no longer counts.
    RunFrames(1);
    EXPECT_EQ(material.GetColor("_Color").a, 0.25f);
    info.skyObject = sun;
    RunFrames(1);
    EXPECT_EQ(material.GetColor("_Color").a, 1);
}

// Where eclipses were, or will be, at their greatest.
TEST_F(BodyTest, TheMoonsShadowFallsWhereEclipsesAreSeen) {
    const auto earth = Planet(3, "Earth");
    const auto moon = Planet(31, "Moon", 3);
    const struct {
        double jd, latitude, longitude;
    } eclipses[] = {
        {2457987.26766, 36.97, -87.67},  // 21 August 2017, 18:25:26 UT, Kentucky
        {2461619.92141, 25.50, 33.18},   // 2 August 2027, 10:06:50 UT, Luxor
    };
    for (const auto& eclipse : eclipses) {
        const Vector3D center = earth->GetPosition(eclipse.jd, navigator);
        // The Moon's radius is written out in Earth radii, because Planet gives all its objects
        // the same 6371. The Sun's centre is the origin.
        const CastShadow shadow({moon->GetPosition(eclipse.jd, navigator), 0.2725}, {{}, kSunRadius}, {center, 1});
        const Vector3D fromCenter = shadow.apex - center;
        const double along = Vector3D::Dot(fromCenter, shadow.along);
        // Taking away the part along the axis leaves the point of the axis that is nearest to the
        // Earth's centre.
        const Vector3D nearest = fromCenter - shadow.along * along;
        // The axis meets the unit globe at two points, equally far before and behind the nearest
        // one, and the minus picks the one toward the Sun. If the axis passes 0.6 from the centre,
        // that is 0.8 back. An axis that misses the globe would give a root of a negative number,
        // so only eclipses whose axis hits the Earth fit the table.
        const Vector3D place = nearest - shadow.along * std::sqrt(1 - nearest.SqrMagnitude());
        // Undoing the Earth's rotation at that moment brings the place into the globe's own axes:
        // y to the pole, longitude from x toward z, positive to the east.
        const Vector3D local = earth->LocalRotation(eclipse.jd).Inverse() * place;
        EXPECT_NEAR(std::asin(local.y) * MathLib::MathEx::Rad2Deg, eclipse.latitude, 0.5);
        EXPECT_NEAR(std::atan2(local.z, local.x) * MathLib::MathEx::Rad2Deg, eclipse.longitude, 0.5);
    }
}

TEST_F(BodyTest, ABodyHasTheTemplateOfItsFirstTagThatHasOne) {
    const struct {
        int id;
        const char* name;
        int parent;
        std::vector<std::string> tags;
        const char* wanted;
    } bodies[] = {
        {31, "Moon", 3, {}, "PlanetBody"},
        {51, "Io", 5, {"Io"}, "PlanetMoon"},
        {51, "Io", 5, {"Io", "Mars", "Venus"}, "Mars"},
    };
    // Io has no template of its own, so that tag is passed over: alone it leads to the fallback
    // PlanetMoon, and ahead of Mars and Venus it leads to Mars. Without tags the Moon falls back
    // to PlanetBody.
    for (const auto& b : bodies) {
        auto& object = Root().AddChild("").Add<SolarSceneObject>();
        object.Create(Planet(b.id, b.name, b.parent), time, b.name, b.tags);
        EXPECT_EQ(object.BodyObject()->Object().Name(), b.wanted);
    }
}

TEST_F(BodyTest, AnObjectCanShowAnotherOne) {
    host.GetColorByKey = [](std::string_view key, std::string_view) {
        return key == "objectColorMars" ? Engine::Color{1, 0, 0, 1} : Engine::Color{};
    };
    auto& object = Root().AddChild("").Add<SolarSceneObject>();
    object.Create(Planet(3, "Earth"), time, "Earth", {});
    const auto mars = Planet(4, "Mars");
    // Body and point were made for the Earth. Both have to take the new object, its colour and its
    // place, and not just the one that is showing.
    object.ResetSolarObject(mars);
    RunFrames(1);
    EXPECT_EQ(object.GetSkyObject(), mars.get());
    EXPECT_EQ(object.Object().Position(), viewer.AstroToScene(mars->GetPosition(time.Jd(), navigator), true, false));
    for (const auto& [body, surface] : {std::pair(object.BodyObject(), "Solid"), {object.PointObject(), "Point"}}) {
        EXPECT_EQ(&body->Provider().Object(), mars.get());
        EXPECT_EQ(body->GetSurface(surface)->mainColor.g, 0);
    }
}

// A file of the data folder begins with a slash here.
TEST_F(BodyTest, SurfacesTakeWhatABodyHasOfItsOwnAndShareTheRest) {
    auto& paths = Global<PathManager>();
    paths.SmallSurfacePathPrefix = [] { return std::string("Small"); };
    paths.CometSurfacePathPrefix = [] { return std::string("Far"); };
    const auto sun = Planet(0, "Sun");
    // The parameter is generic because the three records have different types. All get the name
    // Ida, so that a path of the body's own can be told from a shared one such as Default or
    // Asteroid.
    const auto fill = [](auto record) {
        record.Name = "Ida";
        record.Orbit.emplace().semiMajorAxis = 3;
        return record;
    };
    const auto planet = Planet(4, "Ida");
    const auto moon = Planet(51, "Ida", 5);
    const auto asteroid = SolarConstructor::CreateAsteroid(fill(Data::Asteroid()), sun);
    const auto dwarf = SolarConstructor::CreateDwarf(fill(Data::Dwarf()), sun);
    const auto comet = SolarConstructor::CreateComet(fill(Data::Comet()), sun, *Planet(3, "Earth"));
    // The asteroid shows the rule: with nothing of its own it shares the mesh and maps of its
    // kind, its own maps go onto the default globe, and its own model without maps wears the
    // default ones.
    const struct {
        SolarObject& object;
        const char* surface;
        bool hasModel, hasMaps;
        const char *mesh, *textures;
    } cases[] = {
        {*planet, "Solid", false, false, "Planets/Default", "Planets/Ida"},
        {*planet, "Solid", true, false, "Planets/Ida", "Planets/Ida"},
        {*moon, "Solid", true, false, "Moons/Ida", "Moons/Ida"},
        {*moon, "PlanetMoon", false, false, "Planets/Default", "/Small/PlanetMoons/Ida"},
        {*moon, "PlanetMoon", true, false, "/Small/PlanetMoons/Ida", "/Small/PlanetMoons/Ida"},
        {*asteroid, "Small", false, false, "/Small/Asteroids/Asteroid", "/Small/Asteroids/Asteroid"},
        {*asteroid, "Small", false, true, "Planets/Default", "/Small/Asteroids/Ida"},
        {*asteroid, "Small", true, false, "/Small/Asteroids/Ida", "Planets/Default"},
        {*dwarf, "Small", false, false, "/Small/Dwarfs/Dwarf", "/Small/Dwarfs/Dwarf"},
        {*comet, "Comet", false, false, "Far/Comets/Default", "Far/Comets/Default"},
        {*comet, "Comet", true, false, "Far/Comets/Ida", "Far/Comets/Ida"},
    };
    for (const auto& c : cases) {
        // The objects serve several cases in turn, so both settings are written each time, back to
        // the default as well.
        c.object.ObjectModelType = c.hasModel ? ModelType::Custom : ModelType::Default;
        if (auto* small = dynamic_cast<SmallSolarObject*>(&c.object)) {
            small->TextureType = c.hasMaps ? std::optional(SourceType::Local) : std::nullopt;
        }
        auto& body = Root().AddChild("body").Add<SolarBody>();
        body.surfaceNames = {c.surface};
        body.Init(c.object, time, "Ida");
        const auto& loader = *body.GetSurface(c.surface)->Object().Get<LodResourceLoaderObject>();
        const auto file = [](ResourceSourceType source, const std::string& path) {
            return (source == ResourceSourceType::LocalAssetBundle ? "/" : "") + path;
        };
        EXPECT_EQ(file(loader.meshType, loader.meshPath), c.mesh);
        EXPECT_EQ(file(loader.texturesType, loader.texturesPath), c.textures);
    }
}

TEST_F(BodyTest, APointGrowsIntoAGlobeAndGivesItsMapsBack) {
    time.SetJdSpeed(0);
    const auto mars = Planet(4, "Mars");
    viewer.place = mars->GetPosition(time.Jd(), navigator) - Vector3D{0, 0, 10};
    viewer.pixels = 2;
    auto& object = Root().AddChild("").Add<SolarSceneObject>();
    object.Create(mars, time, "Mars", {"Mars"});
    RunFrames(10);
    ASSERT_TRUE(object.PointObject() && object.BodyObject());
    EXPECT_TRUE(object.PointObject()->Object().IsActive());
    EXPECT_FALSE(object.BodyObject()->Object().IsActive());
    // At exactly the least size of a point the globe is not needed yet, so after three frames it
    // must still not be ready.
    viewer.pixels = SolarObjectExtensions::MinAllowablePixelSize(*mars);
    RunFrames(3);
    EXPECT_FALSE(object.BodyObject()->IsReady());

    viewer.pixels = 50;
    // Stops in the frame in which the globe appears, to catch the time when both are shown. The
    // 0.8 s that follow are enough for the point to go.
    RunUntil([&] { return object.BodyObject()->Object().IsActive(); });
    EXPECT_TRUE(object.PointObject()->Object().IsActive()) << "both fade";
    RunFrames(8);
    EXPECT_FALSE(object.PointObject()->Object().IsActive());
    EXPECT_EQ(object.BodyObject()->Opacity(), 1);
    const auto& renderer = *object.BodyObject()->GetSurface("NewSolid")->Object().Get<Engine::MeshRenderer>();
    // A weak pointer tells whether the texture still lives without keeping it alive; a shared one
    // would make the check for its release fail.
    const std::weak_ptr<Engine::Texture> map = renderer.SharedMaterial()->MainTexture();
    EXPECT_FALSE(map.expired());

    // It keeps them as long as somebody follows it.
    for (const bool isFollowed : {true, false}) {
        viewer.tracked = isFollowed ? mars.get() : nullptr;
        // Preloading is allowed just when nobody follows the object, which shows that it does not
        // hold the maps by itself.
        if (!isFollowed) host.SupportPreloadSelectedObject = [] { return true; };
        viewer.pixels = 2;
        RunFrames(12);
        EXPECT_TRUE(object.PointObject()->Object().IsActive());
        EXPECT_FALSE(object.BodyObject()->Object().IsActive());
        EXPECT_EQ(map.expired(), !isFollowed);
    }
    // The size is still 2 pixels, so the globe stays hidden; being followed while preloading is
    // allowed is what loads its maps again.
    viewer.tracked = mars.get();
    RunUntil([&] { return object.BodyObject()->IsReady(); });
    EXPECT_FALSE(object.BodyObject()->Object().IsActive()) << "and gets them ahead";
}

TEST_F(BodyTest, APointIsDrawnAsFarAsItsLightReaches) {
    const auto sun = Planet(0, "Sun");
    auto& object = Root().Instantiate(*Global<Engine::Templates>().Find("Templates/Solar/Point"), "point");
    auto& body = *object.Get<BaseBody>();
    body.Init(*sun, time, "Sun");
    body.SetOpacity(1);
    const auto& renderer = *body.GetSurface("Point")->Object().Get<Engine::MeshRenderer>();
    // The light reaches beyond the point itself: 5 pixels outside the screen it still has to be
    // drawn, 70 pixels outside no longer.
    constexpr struct {
        float x, y;  // pixels from the middle of the screen
        bool isAhead, isDrawn;
    } kCases[] = {{0, 0, true, true},
                  {kWidth / 2 + 5, 0, true, true},
                  {kWidth / 2 + 70, 0, true, false},
                  {0, -kHeight / 2 - 5, true, true},
                  {0, -kHeight / 2 - 70, true, false},
                  {0, 0, false, false}};
    for (const auto& [x, y, isAhead, isDrawn] : kCases) {
        const double distance = isAhead ? Astronomy::AstroConstants::AU : -Astronomy::AstroConstants::AU;
        // Puts the viewer where the Sun, at the origin, appears x and y pixels from the middle.
        // Half the screen's height covers viewer.tan times the distance, so with a tan of 0.5 and
        // y = kHeight / 2 the viewer stands half the distance to the other side. A negative
        // distance leaves the Sun behind the viewer.
        viewer.place = Vector3D(-x, -y, -kHeight / 2 / viewer.tan) * (distance * viewer.tan / (kHeight / 2));
        object.SetPosition(viewer.AstroToScene({}, true, false));
        RunFrames(1);
        EXPECT_EQ(renderer.IsEnabled(), isDrawn) << x << " " << y;
        // A point outside the screen is looked for at the nearest pixel inside: x = kWidth / 2 + 5
        // gives kWidth + 5, held at kWidth - 1.
        const int edge = std::clamp(static_cast<int>(x) + kWidth / 2, 0, kWidth - 1);
        const int side = std::clamp(static_cast<int>(y) + kHeight / 2, 0, kHeight - 1);
        EXPECT_EQ(Draw().At(edge, side)[1] > 50, isDrawn) << x << " " << y;
    }
}

TEST_F(BodyTest, TheUsualModeForgetsWhatItHides) {
    time.SetJdSpeed(0);
    const auto saturn = Planet(6, "Saturn");
    BaseBody& body = AddBody(*saturn, {"Saturn", "Ring"});
    RunUntil([&] { return body.IsReady(); });
    // The flattening belongs to the globe alone; the ring beside it keeps its scale of 1.
    EXPECT_FLOAT_EQ(body.GetSurface("Saturn")->Object().LocalScale().y, 0.902f);
    EXPECT_EQ(body.GetSurface("Ring")->Object().LocalScale().y, 1);
    EXPECT_TRUE(body.IsMainSurface("Interior"));

    body.EnableSurface("Solid", true);
    RunUntil([&] {
        body.LoadResources();
        return body.IsReady();
    });
    // A mode that nobody has defined hides Solid but keeps the surface. The usual mode, which is
    // the empty name, drops it altogether, even though it was enabled again just before. The ring
    // stays, as it is among the body's own surfaceNames.
    body.SetSurfaceMode("no such mode");
    RunFrames(2);
    ASSERT_TRUE(body.GetSurface("Solid"));
    EXPECT_FALSE(body.SurfaceEnabled("Solid"));
    body.EnableSurface("Solid", true);
    body.SetSurfaceMode("");
    RunFrames(2);
    EXPECT_FALSE(body.GetSurface("Solid"));
    EXPECT_TRUE(body.SurfaceEnabled("Ring"));
}

TEST_F(BodyTest, ASurfaceIsInItsPlaceFromItsFirstFrame) {
    time.SetJdSpeed(0);
    const auto mars = Planet(4, "Mars");
    BaseBody& body = AddBody(*mars, {"NewSolid"});
    // A mode of the test's own, entered in the shared loader before the body is told to use it.
    Global<SurfaceLoader>().surfaceModes["OtherMode"] = {"Solid"};
    body.SetSurfaceMode("OtherMode");
    RunUntil([&] { return body.SurfaceEnabled("Solid"); });
    const auto place = [&] {
        return body.GetSurface("Solid")->Object().Get<Engine::MeshRenderer>()->SharedMaterial()->GetMatrix("mvp1");
    };
    // Read as soon as Solid is seen to be enabled. Date and viewer stand still, so a matrix that
    // is right from the start must be the same one frame later.
    const Engine::Matrix4x4 first = place();
    RunFrames(1);
    EXPECT_EQ(first, place());
}

TEST_F(BodyTest, TransparentObjectsLearnTheirOrderFromAfar) {
    auto& sorter = Root().AddChild("sorter").Add<TransparentSorter>();
    std::array<int, 3> orders{-1, -1, -1};
    std::array<Engine::MeshRenderer*, 3> objects{};
    const float distances[] = {10, 5, 20};
    for (std::size_t i = 0; i < 3; ++i) {
        Engine::SceneObject& object = Root().AddChild("object");
        object.SetLocalPosition({0, 0, distances[i]});
        objects[i] = &object.Add<Engine::MeshRenderer>();
        // The index is captured by value, because the loop variable is gone by the time Sort calls
        // back.
        sorter.AddObject(*objects[i], [&orders, i](const TransparentOrderInfo& info) { orders[i] = info.order; });
    }
    sorter.Sort();
    // The farthest gets the lowest order: distance 20 has 0, 10 has 1 and 5 has 2.
    EXPECT_EQ(orders, (std::array{1, 2, 0}));

    sorter.RemoveObject(*objects[2]);
    objects[0]->Object().Destroy();
    // This second entry for the same renderer writes into the slot of the destroyed object. Adding
    // 10 marks who wrote it: 11 is order 1 from this entry, while the first entry gets 0.
    sorter.AddObject(
        *objects[1], [&](const TransparentOrderInfo& info) { orders[0] = 10 + info.order; }, 4);
    // A frame passes before the next sort, so that the destroyed object is gone by then. The
    // removed one is not called again, and its slot keeps the 0 from the first sort.
    RunFrames(1);
    sorter.Sort();
    EXPECT_EQ(orders, (std::array{11, 0, 0})) << "the same one twice, the second time as if it were nearer";
}

}  // namespace
}  // namespace Tovu::Sky
