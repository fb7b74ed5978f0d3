/*
 * Checks the arithmetic of places: distance on a flat map, splitting degrees into minutes and
 * seconds, equality with and without a tolerance, and the text shown to people. The expected
 * values are worked out from the length of one degree. Only the text depends on the phone's
 * language, so only those tests use the services fixture.
 */
#include "common/services/place/Location.h"

#include "common/foundation/test/Fixture.h"

namespace Tovu::LocationService {
namespace {

Location At(double latitude, double longitude) {
    return Location(latitude, longitude, 0);
}

TEST(Location, DistanceIsTheShortWayOnAPlane) {
    // A degree has 111319.49 m along the equator and 110946.26 m along a meridian.
    EXPECT_NEAR(At(0, 179).Distance(At(0, -179)), 2 * 111319.49, 0.1);
    // From -179 to 541 are 720 degrees, two full turns, so it is the same meridian.
    EXPECT_NEAR(At(0, -179).Distance(At(0, 541)), 0, 1e-6);
    // The latitude farther from the equator tells how long a degree of longitude is.
    EXPECT_NEAR(At(60, 0).Distance(At(60, 1)), 111319.49 / 2, 0.1);
    // 50 degrees of latitude are 5547313 m and one degree of longitude at 60° is 55660 m; the root
    // of the sum of their squares is 5547592 m.
    EXPECT_NEAR(At(10, 0).Distance(At(60, 1)), 5547592.1, 1);
    // Latitude 95 is held at the pole, where the longitude makes no difference.
    EXPECT_NEAR(At(90, 0).Distance(At(95, 120)), 0, 1e-6);
}

TEST(Location, SplitsDegrees) {
    struct Case {
        double dec;
        Location::Degrees degrees;
    };
    // The last field is 1 for a negative angle. -0.1278 gives 7.668 minutes, thus 7' and 40''.
    // Seconds that round up to 60 carry on into minutes and degrees, so 12° 59.9999999999' becomes
    // 13°. 200 wraps round to -160.
    for (const auto& [dec, degrees] :
         {Case{0, {0, 0, 0, 0}}, Case{-33.5, {33, 30, 0, 1}}, Case{55.75, {55, 45, 0, 0}}, Case{-0.1278, {0, 7, 40, 1}},
          Case{12 + 59.9999999999 / 60, {13, 0, 0, 0}}, Case{200, {160, 0, 0, 1}}, Case{-200, {160, 0, 0, 0}}}) {
        EXPECT_EQ(Location::DecToDeg(dec), degrees) << dec;
    }
    EXPECT_EQ(Location::DegToDec(-33, 30, 0), -33.5);
    EXPECT_EQ(Location::DegToDec(0, 30, 36), 0.51);
}

TEST(Location, IsTheSamePlaceWhateverItsName) {
    const Location berlin(2950159, "Berlin", "berlin", "Europe/Berlin", "DE", 52.52437, 13.41053, 43);
    // Name and country take no part in equality or hash; time zone, altitude and type do.
    Location renamed = berlin;
    renamed.Name = "Берлин";
    renamed.Country.clear();
    EXPECT_EQ(renamed, berlin);
    EXPECT_EQ(std::hash<Location>()(renamed), std::hash<Location>()(berlin));

    Location elsewhere = berlin;
    elsewhere.TimeZone = "UTC";
    EXPECT_NE(elsewhere, berlin);
    elsewhere = berlin;
    elsewhere.Altitude = 368;  // on the television tower
    EXPECT_NE(elsewhere, berlin);
    EXPECT_NE(Location(Location::Type::GPS, berlin), berlin);
    EXPECT_TRUE(Location(Location::Type::GPS, berlin).Equals(berlin, 1));
    // 0.001 degrees on the equator are 111.3 m, just between the two tolerances.
    EXPECT_FALSE(At(0, 0).Equals(At(0, 0.001), 111));
    EXPECT_TRUE(At(0, 0).Equals(At(0, 0.001), 112));
}

class LocationTextTest : public ServicesTest {};

TEST_F(LocationTextTest, NamesTheHemispheres) {
    EXPECT_EQ(At(55.75, 37.6173).ToString(), "55° 45'N 37° 37'E");
    EXPECT_EQ(At(-33.5, -0.1278).ToString(true), "33° 30' 00''S 0° 07' 40''W");
    Reset();
    Phone().facts.language = "de";
    // German writes O for east. 0.405 degrees are 24.3 minutes, shown as 24'.
    EXPECT_EQ(At(52.52, 13.405).ToString(), "52° 31'N 13° 24'O");
}

}  // namespace
}  // namespace Tovu::LocationService
