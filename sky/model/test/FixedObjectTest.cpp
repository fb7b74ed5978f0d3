/*
 * Checks what stars, constellations, deep sky objects and meteor showers derive from their data
 * records. Most tests fill a record, build the object from it and compare the derived values,
 * including those that stand in for absent or unusable fields. A star knows its constellations by
 * id and finds them through a registry shared by the whole process, so the test that needs it
 * resets the globals before and after.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Global.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/fixed/DeepSpaceObject.h"
#include "sky/model/fixed/Meteor.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/registry/SimpleObjects.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

Data::Star StarRecord(int id, std::vector<int> constellations = {}) {
    Data::Star record;
    record.Id = id;
    record.ConstellationIds = std::move(constellations);
    return record;
}

TEST(FixedObject, AStarComesFromItsRecord) {
    Data::Star record = StarRecord(32262);
    record.Name = "Sirius";
    record.Ra = 6.752481;
    record.Dec = -16.716116;
    record.Magnitude = -1.46;
    record.Distance = 2.64;
    record.Bv = 0.009;
    record.Hip = "32349";
    record.Hr = "12a";
    const Star sirius(record);
    EXPECT_EQ(sirius.HIP, 32349);
    // "12a" is not wholly a number, and such a text gives 0 instead of the 12 it begins with.
    EXPECT_EQ(sirius.HR, 0);
    EXPECT_NEAR(sirius.FakeDistance(), 1.32e8, 1e2);
    EXPECT_EQ(sirius.MagnitudeIndex(), 32);
    EXPECT_NEAR(sirius.Temperature(), 9940, 500);
    EXPECT_NEAR(sirius.Radius(), 1.7, 0.2);

    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(48.85, 2.35);
    // The right ascension is held as a float and does not depend on date or observer, so the
    // comparison can be exact.
    EXPECT_EQ(sirius.GetRa(2460000, navigator), 6.752481f);
    EXPECT_FALSE(sirius.IsInSmallChain());
    record.Magnitude = 5.8;
    EXPECT_FALSE(Star(record).IsInSmallChain());
    record.Magnitude = 5.9;
    EXPECT_TRUE(Star(record).IsInSmallChain());
    // A record without a distance puts the star at 1e12, far behind those whose distance is known.
    EXPECT_EQ(Star(StarRecord(1)).FakeDistance(), 1e12);
}

TEST(FixedObject, TheSunWouldBeAStarLikeTheSun) {
    Data::Star record;
    record.Magnitude = -26.74;
    // One astronomical unit in parsecs. Magnitude -26.74 from there means an absolute magnitude of
    // about 4.83, and with the colour 0.65 that must give one solar radius.
    record.Distance = 4.848e-6;
    record.Bv = 0.65;
    EXPECT_NEAR(Star(record).Radius(), 1, 0.05);
}

TEST(FixedObject, AStarBelongsToAConstellationBeforeAnAsterism) {
    Engine::ResetGlobals();
    const auto objects = std::make_shared<SimpleObjects>();
    Initializer::ServiceInitializer::RegisterInstance<SimpleObjects>(Initializer::ServiceRef(objects));
    for (const auto& [id, type] : {std::pair(89, ConstellationType::Asterism), {4, ConstellationType::Regular}}) {
        Data::Constellation record;
        record.Id = id;
        record.ConstellationType = type;
        objects->Merge(std::make_shared<Constellation>(record));
    }
    const auto main = [](std::vector<int> ids) {
        const auto found = Star(StarRecord(1, std::move(ids))).GetMainConstellation();
        return found ? found->id : -1;
    };
    // Id 7 is not registered and is passed over. The regular constellation wins though the
    // asterism comes earlier in the list; with no regular one the asterism is taken.
    EXPECT_EQ(main({7, 89, 4}), 4);
    EXPECT_EQ(main({89}), 89);
    EXPECT_EQ(main({7}), -1);
    Engine::ResetGlobals();
}

TEST(FixedObject, AFigureFadesWhileTheViewGoesIntoIt) {
    Constellation figure;
    // As wide as to be framed by 30 degrees on any screen.
    figure.Scale = 1;
    // The tangent of half the framing angle grows in proportion to Scale. The right side is worked
    // out while Scale is still 1, so the quotient brings that tangent to tan 15 and the angle to
    // 30 degrees.
    figure.Scale = static_cast<float>(std::tan(15 * M_PI / 180) / (std::tan(figure.TargetFov() / 2 * M_PI / 180)));
    EXPECT_NEAR(figure.TargetFov(), 30, 1e-4);
    // With a framing angle of 30 the figure is gone at a third of it, 10 degrees, half bright at
    // 15 and whole from two thirds, 20.
    const struct { double view, brightness; } cases[] = {{5, 0}, {10, 0}, {15, 0.5}, {20, 1}, {60, 1}};
    for (const auto& c : cases) EXPECT_NEAR(figure.ScaleBrightness(c.view), c.brightness, 1e-4) << c.view;
    // One of the other kind by its size.
    const double fov = figure.TargetFov();
    figure.Type = ConstellationType::Valdrin;
    EXPECT_NEAR(figure.ScaleBrightness(fov / 2 * figure.Scale), 0.5, 1e-4);
    figure.Type = ConstellationType::Regular;
    figure.Scale = 1000;
    // Half brightness at 67.5 means a framing angle of 135 degrees: for so large a figure the
    // angle is limited, or it would come close to 180.
    EXPECT_NEAR(figure.ScaleBrightness(67.5), 0.5, 1e-4);
}

TEST(FixedObject, ADeepSkyObjectIsAsLargeAsItsRecordSays) {
    const struct {
        std::optional<double> major, minor;
        double diameter;
    } cases[] = {{10, {}, 1 / 6.0}, {{}, 6, 0.1}, {90, 30, 1}, {{}, {}, 1 / 60.0}, {0, 0, 1 / 60.0}};
    for (const auto& c : cases) {
        Data::DeepSpace record;
        record.MajorSize = c.major;
        record.MinorSize = c.minor;
        EXPECT_NEAR(DeepSpaceObject(record).AngularDiameter(), c.diameter, 1e-6);
    }
    Data::DeepSpace record;
    // 99 stands for an unknown magnitude and becomes infinity, while 98.5 is still taken as it is.
    record.Magnitude = 99;
    EXPECT_EQ(DeepSpaceObject(record).Magnitude(), std::numeric_limits<float>::infinity());
    record.Magnitude = 98.5;
    EXPECT_EQ(DeepSpaceObject(record).Magnitude(), 98.5f);
    using enum DeepSpaceObject::GlobalType;
    EXPECT_EQ(DeepSpaceObject::GlobalTypeOf(DeepSpaceType::PartOfGalaxy), Galaxy);
    EXPECT_EQ(DeepSpaceObject::GlobalTypeOf(DeepSpaceType::ClusterOfGalaxies), Other);
    EXPECT_EQ(Meteor(Data::MeteorShower()).Magnitude(), std::numeric_limits<float>::infinity());
}

TEST(FixedObject, AFigureHasEachStarOnce) {
    const Data::Star a = StarRecord(1), b = StarRecord(2), c = StarRecord(3);
    const auto figure = Data::Convert({{a, b}, {a, c}});
    ASSERT_EQ(figure.vertices.size(), 3u);
    // The arcs must point to the same vertex, not to two equal copies of star 1.
    EXPECT_EQ(figure.arcs[0].first, figure.arcs[1].first);
    EXPECT_EQ(figure.arcs[1].second->id, 3);
}

}  // namespace
}  // namespace Tovu::Sky
