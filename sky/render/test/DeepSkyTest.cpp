/*
 * Puts deep-sky objects, the Orion nebula's volume and constellation figures into a small scene
 * and checks how they show, fade and load. The fixture points a viewer at a catalogue object, and
 * a test sets that viewer's pixel size or field of view, runs frames of fixed length, and reads
 * alpha values or the drawn picture. Frames are the only clock here, so their number and the step
 * length belong to each expectation about fading. Pictures and meshes arrive some frames after
 * they are asked for, so tests wait for them before they measure.
 */
#include <algorithm>
#include <cmath>

#include "common/foundation/device/Device.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/assets/MeshFile.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/test/RenderFixture.h"
#include "engine/scene/test/Frames.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/deepsky/ConstellationSceneObject.h"
#include "sky/render/deepsky/DSOInfoProvider.h"
#include "sky/render/deepsky/DeepSkyTemplates.h"
#include "sky/render/deepsky/TomographySceneObject.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"
#include "sky/render/test/GlobeViewer.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

// Sees objects as large as they are, or as it is told.
struct Eye : GlobeViewer {
    // When set, PixelSize gives the inherited pixels as it stands; otherwise it works the size out
    // from the object's angular diameter and tan.
    bool isTold = false;
    bool isWide = false;  // and sees nothing that is small
    float fieldOfView = 20;

    float UniversalFieldOfView() const override { return fieldOfView; }
    bool IsVisible(const SkyObject&, double) const override { return !isWide; }
    float PixelSize(const SkyObject& object, double) const override {
        // The cast to a reference throws std::bad_cast for anything but a DeepSpaceObject, so this
        // viewer serves scenes of such objects only.
        const double width = std::tan(dynamic_cast<const DeepSpaceObject&>(object).AngularDiameter() * Deg2Rad);
        // An object whose tangent equals tan comes out at half the height. With tan 0.02, a height
        // of 200 and an object one degree wide (tangent 0.01746), that is 0.01746 * 200 / 2 /
        // 0.02, or about 87 pixels.
        return isTold ? pixels : static_cast<float>(width * Height() / 2 / tan);
    }
};

// Shared setup for the three groups of tests. The host hands out the viewer and navigator by
// address, so a test changes what the scene sees simply by writing to the members here.
class DeepSkyTest : public Engine::RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Dispatcher::Instance();
        Global<Engine::Folders>().KeepAllIn(folder / "own");
        // A frame lasts a quarter of a second. The fading tests count frames on this ground: eight
        // of them make two seconds.
        Global<Engine::Clock>().SetFixedStep(0.25);
        host.GetViewer = [this] { return &viewer; };
        host.GetNavigator = [this] { return &navigator; };
        host.GetProjectionHighQuality = [] { return true; };
        for (const char* archives : {"DSO", "DSOTomography"}) LodResourceLoaderHelper::InstallArchives(archives);
        viewer.tan = 0.02;
        // The info provider shares the records that Add reads, so both speak of the same
        // catalogue.
        ServiceInitializer::RegisterInstance<DSOInfoProvider>(std::make_shared<DSOInfoProvider>(records));
        RegisterDeepSkyTemplates();
    }

    template <class Condition>
    static void WaitFor(const Condition& condition) {
        // ASSERT_TRUE leaves only the function it stands in, so after a wait that fails the test
        // is marked as failed but still runs its next line.
        ASSERT_TRUE(Engine::WaitFor(condition));
    }

    // One of Messier's, looked at.
    DeepSpaceSceneObject& Add(int messier) {
        // The object is a copy of its own, so a changed MinPixelSize does not reach the catalogue
        // record.
        const auto object = std::make_shared<DeepSpaceObject>(*records->Get<Data::DeepSpace>(messier));
        // Sizes in the first test are multiples of this: 9 least sizes are 36 pixels.
        object->MinPixelSize = 4;
        // Looks straight at the object with the celestial north pole as the upward hint, so it
        // stands in the middle of the picture with north at the top. The test of angles relies on
        // this.
        viewer.turn = QuaternionD::LookRotation(object->Direction(), SkyUtils::RaDecToWorld(0, 90));
        return AddDeepSpaceObject(Root(), object, time, "M" + std::to_string(messier));
    }
    // Large enough to show its body, and with all of it.
    void ShowBody(const DeepSpaceSceneObject& object) {
        viewer.isTold = true;
        // This is 250 least sizes, far past the 9 at which the point is gone, so the wait lasts
        // just until the object has caught up. The viewer stays told afterwards; a test that wants
        // true sizes must clear isTold itself.
        viewer.pixels = 1000;
        WaitFor([&] { return !object.point->Object().IsActive(); });
    }
    static float AlphaOf(Engine::MeshRenderer& renderer) { return renderer.SharedMaterial()->GetColor("_Color").a; }
    static float BodyAlpha(const DeepSpaceSceneObject& object) {
        return AlphaOf(*object.Object().Get<Engine::MeshRenderer>());
    }

    Engine::TemporaryFolder folder;
    std::shared_ptr<SkyObjectsDataProvider> records = std::make_shared<SkyObjectsDataProvider>();
    SunNavigator navigator;
    Eye viewer;
    SkyHost host;
    TimeManager time;
};

// Starts with the body already loaded, so that alpha depends on size alone and not on how far
// loading has come.
TEST_F(DeepSkyTest, GivesWayFromAPointToABodyAsItGrows) {
    auto& nebula = Add(42);
    ShowBody(nebula);
    // The point comes in first, then hands over to the body. At 7 least sizes, which is 28 pixels,
    // both stand at one half; at 9 the point is gone and its object is switched off.
    constexpr struct {
        float size;  // in least sizes
        float point, body;
    } kCases[] = {{1, 0, 0}, {3, 0.5f, 0}, {5, 1, 0}, {7, 0.5f, 0.5f}, {9, 0, 1}, {40, 0, 1}};
    for (const auto& c : kCases) {
        viewer.pixels = c.size * nebula.dso->MinPixelSize;
        Engine::RunFrames(1);
        EXPECT_EQ(nebula.point->Object().IsActive(), c.point > 0) << c.size;
        // An alpha of zero is expected as an inactive object, so the material is read only where
        // the point should show.
        if (c.point > 0) {
            EXPECT_FLOAT_EQ(AlphaOf(*nebula.point), c.point) << c.size;
        }
        EXPECT_FLOAT_EQ(BodyAlpha(nebula), c.body) << c.size;
    }

    // In a wide view a picture steps back.
    for (const auto& [degrees, left] : {std::pair(40.0f, 1.0f), {60.0f, 0.5f}, {100.0f, 0.3f}}) {
        // The size is still 160 pixels from the last case, where the body is at full strength, so
        // the field of view alone accounts for what is lost here.
        viewer.fieldOfView = degrees;
        Engine::RunFrames(1);
        EXPECT_NEAR(BodyAlpha(nebula), left, 1e-6) << degrees;
    }
    // Back to the narrow view, or its dimming would mix with that of infoFade below.
    viewer.fieldOfView = 20;

    // While something else is read about, it fades; whoever is looked at stays, however small.
    Global<InfoState>().infoFade = 0.25f;
    Engine::RunFrames(1);
    EXPECT_FLOAT_EQ(BodyAlpha(nebula), 0.25f);
    viewer.isWide = true;
    Engine::RunFrames(1);
    EXPECT_FALSE(nebula.Object().Get<Engine::MeshRenderer>()->IsEnabled());
    // Being tracked outweighs everything set before: infoFade is still 0.25, the viewer still
    // calls the object invisible, and one pixel is below the least size of 4, yet the point shows
    // in full.
    viewer.tracked = nebula.dso.get();
    viewer.pixels = 1;
    Engine::RunFrames(1);
    EXPECT_FLOAT_EQ(AlphaOf(*nebula.point), 1);
    EXPECT_TRUE(nebula.point->IsEnabled());
}

// ShowVisible asks for a state and returns whether it has been reached, so a host can call it
// again until it gives true. A frame of 0.25 seconds takes away half of the alpha, and a whole
// fade needs two such frames.
TEST_F(DeepSkyTest, FadesWhenItsHostHidesIt) {
    auto& nebula = Add(42);
    EXPECT_TRUE(nebula.ShowVisible(false)) << "nothing shows yet";
    ShowBody(nebula);
    Engine::RunFrames(1);
    EXPECT_TRUE(nebula.ShowVisible(true));
    EXPECT_FALSE(nebula.ShowVisible(false));
    Engine::RunFrames(1);
    EXPECT_FLOAT_EQ(BodyAlpha(nebula), 0.5f);
    EXPECT_FALSE(nebula.ShowVisible(false)) << "it is on its way";
    Engine::RunFrames(2);
    EXPECT_TRUE(nebula.ShowVisible(false));
    // The point keeps its own alpha of 1, so the fade is not left behind in its material.
    EXPECT_FLOAT_EQ(AlphaOf(*nebula.point), 1);
}

// An edge is dimmer than a disc.
TEST_F(DeepSkyTest, DrawsGalaxiesByTheirTypeAndHowTheyLie) {
    // For Messier 31 the brightness follows the cosine of the tilt: 0.5 seen from above, 0.5 * cos
    // 60 = 0.25 when tilted, and 0.1 instead of zero from the edge. Messier 49 has the same value
    // however it lies.
    constexpr struct {
        int messier;
        double tilt;  // of the pole from the line of sight, degrees
        float brightness;
    } kCases[] = {{31, 0, 0.5f}, {31, 60, 0.25f}, {31, 90, 0.1f}, {49, 0, 0.25f}, {49, 90, 0.25f}, {82, 90, 0.225f}};
    for (const auto& c : kCases) {
        auto& galaxy = Add(c.messier);
        ShowBody(galaxy);
        // Starts from the line of sight and turns away from it by the tilt, about an axis at right
        // angles. At 0 degrees the pole lies along the line of sight, at 90 across it.
        const Vector3D pole =
            QuaternionD::AngleAxis(c.tilt * Deg2Rad, galaxy.dso->Direction().Orthogonal()) * galaxy.dso->Direction();
        galaxy.Rotate(QuaternionD::FromToRotation(Vector3D::up, pole));
        Engine::RunFrames(1);
        EXPECT_NEAR(BodyAlpha(galaxy), c.brightness, 0.001) << c.messier << " " << c.tilt;
        // Removed before the next case, which adds an object of its own, sometimes for the same
        // record.
        galaxy.Object().Destroy();
    }
}

// Its light lies where the catalogue has it, as long and as slanted.
TEST_F(DeepSkyTest, StandsInItsPlaceAtItsSizeAndAngle) {
    for (const int messier : {31, 13, 42, 81}) {
        auto& object = Add(messier);
        ShowBody(object);
        // From here on the true angular size counts, where ShowBody had set a fixed one.
        viewer.isTold = false;
        viewer.tan = std::tan(object.dso->AngularDiameter() * Deg2Rad);  // half of the picture's height
        Engine::RunFrames(1);
        Draw();
        // Sums of light and of its first and second moments about the middle of the picture. They
        // give the centre of the light, its spread and the direction of its long axis.
        double light = 0, x = 0, y = 0, xx = 0, xy = 0, yy = 0;
        for (int row = 0; row < kHeight; ++row) {
            for (int column = 0; column < kWidth; ++column) {
                const double here = picture.At(column, row)[0] + picture.At(column, row)[1];
                // The half leads to the middle of a pixel. Rows count from the bottom, so up grows
                // with the row.
                const double right = column + 0.5 - kWidth / 2.0, up = row + 0.5 - kHeight / 2.0;
                light += here, x += here * right, y += here * up;
                xx += here * right * right, xy += here * right * up, yy += here * up * up;
            }
        }
        // A dark picture ends the test here, before anything is divided by the light.
        ASSERT_GT(light, 1000) << messier;
        // A nebula is not the same on all sides.
        EXPECT_LT(std::hypot(x / light, y / light), messier == 42 ? 8 : 1) << messier;
        // Root of the mean squared distance from the middle, in pixels. It must lie between a
        // tenth and six tenths of half the height, so a picture that is far too small or too large
        // is noticed.
        const double wide = std::sqrt((xx + yy) / light);
        EXPECT_GT(wide, 0.1 * kHeight / 2) << messier;
        EXPECT_LT(wide, 0.6 * kHeight / 2) << messier;
        // Only these two are compared with the catalogue's angle, which is optional and is read
        // here without a check.
        if (messier == 31 || messier == 81) {
            // From north to east, which is to the left.
            const double angle = std::atan2(2 * xy, yy - xx) / 2 / Deg2Rad;
            // The measured angle runs from up to the right, the catalogue's to the left, hence the
            // minus. An axis looks the same after half a turn, so the remainder by 180 makes 179
            // and 1 degrees differ by 2, not by 178.
            EXPECT_NEAR(std::remainder(-angle - *object.dso->OrientationAngle, 180), 0, 4) << messier;
        }
        object.Object().Destroy();
    }
}

// --- Tomography

class TomographyTest : public DeepSkyTest {
protected:
    TomographySceneObject& AddOrion() {
        // The cast throws if the templates build Messier 42 as any other kind of object.
        auto& nebula = dynamic_cast<TomographySceneObject&>(Add(42));
        ShowBody(nebula);
        return nebula;
    }
    static void SetInfoMode(bool on) { Global<InfoState>().isInfoMode = on; }
    static Engine::Material& PlateOf(const TomographySceneObject& nebula) { return *nebula.infoBody->SharedMaterial(); }
};

// Follows one whole visit: the volume's camera wakes, its first picture is drawn, the plate with
// that picture replaces the body, and on leaving all of it is given back.
TEST_F(TomographyTest, ShowsTheVolumeWhileSomethingIsReadAbout) {
    auto& nebula = AddOrion();
    const TomographyCamera& eye = *nebula.tomographyCamera;
    SetInfoMode(true);
    WaitFor([&] { return eye.Object().IsActive(); });
    EXPECT_FALSE(nebula.infoBody->Object().IsActive());  // nothing is drawn yet
    // The plate waits for a first drawn picture, so without this call its alpha would not reach 1.
    Draw();
    WaitFor([&] { return AlphaOf(*nebula.infoBody) == 1; });
    EXPECT_EQ(BodyAlpha(nebula), 0);
    Draw();
    EXPECT_NE(At(0, 0), "000000");

    // It fades for two seconds, and only then goes.
    SetInfoMode(false);
    // The first frame after the change still leaves the plate at 1. The next seven take an eighth
    // each, from 0.875 down to 0.125, and the texture has to last as long as the plate shows.
    Engine::RunFrames(1);
    for (int quarter = 1; quarter <= 7; ++quarter) {
        Engine::RunFrames(1);
        EXPECT_FLOAT_EQ(AlphaOf(*nebula.infoBody), 1 - static_cast<float>(quarter) / 8);
        EXPECT_TRUE(eye.renderTexture);
    }
    Engine::RunFrames(2);
    EXPECT_FALSE(nebula.infoBody->Object().IsActive());
    EXPECT_FALSE(eye.Object().IsActive());
    // Texture, material and mesh are released once the fade is over, not merely hidden.
    EXPECT_FALSE(eye.renderTexture || eye.material || eye.mesh);
    EXPECT_EQ(BodyAlpha(nebula), 1);
}

TEST_F(TomographyTest, ComesBackWhenSomebodyReadsOnBeforeItHasGone) {
    auto& nebula = AddOrion();
    SetInfoMode(true);
    WaitFor([&] { return nebula.tomographyCamera->Object().IsActive(); });
    Draw();
    WaitFor([&] { return AlphaOf(*nebula.infoBody) == 1; });
    SetInfoMode(false);
    // Three frames are well inside the two seconds of the fade, so the plate is turned back half
    // way and nothing has been released yet.
    Engine::RunFrames(3);
    SetInfoMode(true);
    WaitFor([&] { return AlphaOf(*nebula.infoBody) == 1; });
}

TEST_F(TomographyTest, TakesAsMuchDetailAsTheDeviceCanDraw) {
    auto& nebula = AddOrion();
    const TomographyCamera& eye = *nebula.tomographyCamera;
    Global<Device>().SetDynamicQuality(1);
    SetInfoMode(true);
    // Five seconds at this step. The lowest quality must not wake the camera at all.
    Engine::RunFrames(20);
    EXPECT_FALSE(eye.Object().IsActive());

    Global<Device>().SetDynamicQuality(2);
    WaitFor([&] { return eye.Object().IsActive(); });
    EXPECT_EQ(eye.renderTexture->Width(), 128);
    const float fade = eye.material->GetFloat("_Fade");
    const auto grid = eye.mesh;

    Global<Device>().SetDynamicQuality(3);
    WaitFor([&] { return eye.mesh != grid; });
    // Twice the vertices go with half of _Fade, which keeps the sum of what they add the same. A
    // change to one needs the other.
    EXPECT_EQ(eye.mesh->VertexCount(), 2 * grid->VertexCount());
    EXPECT_FLOAT_EQ(eye.material->GetFloat("_Fade"), fade / 2);
    SetInfoMode(false);
    WaitFor([&] { return !eye.Object().IsActive(); });
    SetInfoMode(true);
    WaitFor([&] { return eye.Object().IsActive(); });
    // The mesh changes while the volume is showing; the texture's width is checked only after it
    // has gone and come back.
    EXPECT_EQ(eye.renderTexture->Width(), 256);
}

// --- Figures of constellations

class FigureTest : public DeepSkyTest {
protected:
    ConstellationSceneObject& AddFigure(const std::string& name) {
        for (const auto& record : records->GetAll<Data::Constellation>()) {
            // Each figure gets a fresh copy, and the member then holds the newest one. After a
            // second AddFigure, constellation no longer speaks of the first figure.
            if (record->LatinName == name) constellation = std::make_shared<Constellation>(*record);
        }
        auto& object = *Global<Engine::Templates>().Instantiate("Templates/Constellation", Root());
        auto& figure = *object.Get<ConstellationSceneObject>();
        figure.Create(constellation, time);
        viewer.fieldOfView = 90;
        return figure;
    }

    std::shared_ptr<Constellation> constellation;
};

TEST_F(FigureTest, FadesInOnceItIsLoaded) {
    auto& figure = AddFigure("Orion");
    figure.UpdateParameters(true, {});
    EXPECT_EQ(constellation->Brightness, 0);
    WaitFor([&] { return figure.ImageLodMesh() != nullptr; });
    Global<Engine::Clock>().SetFixedStep(0.01);
    // Lets a frame pass so that the new step is in force before UpdateParameters uses it.
    Engine::RunFrames(1);
    // A call adds 0.05 in a step of 0.01 seconds, so a full fade takes 0.2 seconds. The twentieth
    // call reaches 1 and the twenty-first shows that it stops there.
    for (int i = 1; i <= 21; ++i) {
        figure.UpdateParameters(true, {1, 1, 1, 0.5f});
        EXPECT_NEAR(constellation->Brightness, std::min(0.05f * static_cast<float>(i), 1.0f), 1e-5);
    }
    EXPECT_FLOAT_EQ(AlphaOf(*figure.image), 0.5f);

    // Others fade while something is read about.
    auto& info = Global<InfoState>();
    info.infoFade = 0.5f;
    figure.UpdateParameters(true, {});
    // While something else is read about, the figure sinks to a sixteenth. Once it is the subject
    // itself and the view has narrowed to 0, it stands at 0.5.
    EXPECT_FLOAT_EQ(constellation->Brightness, 0.0625f);
    info.skyObject = constellation;
    viewer.fieldOfView = 0;
    figure.UpdateParameters(true, {});
    EXPECT_FLOAT_EQ(constellation->Brightness, 0.5f);

    info = {};
    viewer.fieldOfView = 90;
    // One call more than a fade from 1 to 0 needs at 0.05 each. After it the mesh is let go and
    // the image switched off.
    for (int i = 0; i < 21; ++i) figure.UpdateParameters(false, {});
    EXPECT_FALSE(figure.ImageLodMesh());
    EXPECT_FALSE(figure.image->Object().IsActive());
}

TEST_F(FigureTest, TakesOverADrawingThatShowsAlready) {
    auto& first = AddFigure("Orion");
    first.UpdateParameters(true, {});
    WaitFor([&] { return first.ImageLodMesh() != nullptr; });
    auto& second = AddFigure("Orion");
    // The second figure starts at the brightness it is handed instead of at 0, so the next step
    // gives 0.75 + 0.05 = 0.8 and a change of figures does not flicker.
    second.SetLodMesh(first.ImageLodMesh(), 0.75f);
    EXPECT_EQ(second.image->SharedMesh(), first.image->SharedMesh());
    EXPECT_TRUE(second.image->Object().IsActive());
    Global<Engine::Clock>().SetFixedStep(0.01);
    Engine::RunFrames(1);
    second.UpdateParameters(true, {});
    EXPECT_FLOAT_EQ(constellation->Brightness, 0.8f);
    // Switching the object off clears the brightness at once, without a fade.
    second.Object().SetActive(false);
    EXPECT_EQ(constellation->Brightness, 0);
}

// The catalogue says where a drawing lies, and how large it is.
TEST_F(FigureTest, FillsItsPictureInEveryConstellation) {
    for (const auto& record : records->GetAll<Data::Constellation>()) {
        if (record->ConstellationType != ConstellationType::Regular) continue;
        SCOPED_TRACE(record->LatinName);
        const std::string file = Engine::Folders::Shipped() + "/Constellations/" + record->Model + "00.mesh";
        const auto mesh = Engine::DecodeMesh(Engine::Files::Read(file).value_or(""));
        ASSERT_TRUE(mesh);
        float reach = 0;
        // The farthest vertex should lie at a distance of about 1 from the origin, so that the
        // catalogue's size alone decides how large a drawing becomes.
        for (const Engine::Vector3& place : mesh->Positions()) reach = std::max(reach, Length(place));
        EXPECT_NEAR(reach, 1, 0.05);
    }
}

TEST_F(FigureTest, AsksOnceForADrawingThatIsMissing) {
    auto& figure = AddFigure("Orion");
    // The name must be changed before the first update, which is what starts the loading.
    constellation->Model = "Nobody";
    figure.UpdateParameters(true, {});
    Engine::RunFrames(20);
    // Even with a good name the figure stays empty, because a failed request is remembered and not
    // repeated in each frame.
    constellation->Model = "Orion";
    for (int i = 0; i < 20; ++i) {
        figure.UpdateParameters(true, {});
        Engine::RunFrames(1);
    }
    EXPECT_FALSE(figure.ImageLodMesh());

    auto& plain = AddFigure("Orion");
    // Here the name is good and the type alone keeps the drawing from being loaded.
    constellation->Type = ConstellationType::Valdrin;
    for (int i = 0; i < 20; ++i) {
        plain.UpdateParameters(true, {});
        Engine::RunFrames(1);
    }
    EXPECT_FALSE(plain.ImageLodMesh());
}

// The belt of Orion is drawn along its stars, the swan's beak at Albireo.
TEST_F(FigureTest, LiesOnItsStars) {
    for (const auto& [name, star] : {std::pair("Orion", "Alnilam"), {"Cygnus", "Albireo"}, {"Crux", "Acrux"}}) {
        auto& figure = AddFigure(name);
        figure.UpdateParameters(true, {});
        WaitFor([&] { return figure.ImageLodMesh() != nullptr; });
        Vector3D place;
        for (const auto& record : records->GetAll<Data::Star>()) {
            if (record->L10nTag == star) place = SkyUtils::RaDecToWorld(record->Ra, record->Dec);
        }
        // The largest angle there can be, so the first vertex already lowers it.
        double nearest = 180;
        for (const auto& point : figure.image->GetMesh().Positions()) {
            // The scene has the axes of the sky and the viewer stands at its origin, so a vertex
            // in world space can be compared with a star's direction directly.
            const Vector3D seen(figure.image->Object().LocalToWorld().Point(point));
            nearest = std::min(nearest, Vector3D::Angle(seen, place) / Deg2Rad);
        }
        EXPECT_LT(nearest, 0.75) << name;
        for (const auto& stroke : figure.image->GetMesh().Normals()) ASSERT_GT(stroke.z, 0) << name;
    }
}

}  // namespace
}  // namespace Tovu::Sky
