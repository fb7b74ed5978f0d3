/*
 * Holds the constants that tell how the Moon and the moons of Mars, Jupiter, Saturn and Uranus are
 * turned at a given time. A body has a pole and a meridian with steady rates, and many have
 * periodic terms as well, whose arguments are named once and shared between moons of a planet. All
 * of it is data fixed at compile time; the calculation belongs to IAURotationModel. Angles are in
 * degrees, but rates are partly per day and partly per century, so the units need care.
 */
#include "astronomy/mechanics/rotation/IAURotation.h"

// Elements from the working group's reports of 2000 to 2009.
namespace Tovu::Astronomy::Planets::Theory {
namespace {

using Argument = IAUElements::Argument;
using Term = IAUElements::Term;

// Arguments are stored per century, while some are listed per day. The first of the Moon,
// -0.0529921 a day, becomes -1935.54 a century.
constexpr Argument PerDay(double start, double perDay, double perSquareCentury = 0) {
    return {start, perDay * 36525, perSquareCentury};
}
// Scales the start and both rates, so that 2 * J1 is 146.64 + 182945.8 per century and stays in
// step with J1.
constexpr Argument operator*(int k, const Argument& a) {
    return {k * a.start, k * a.perCentury, k * a.perSquareCentury};
}

// After the argument come the amplitudes for right ascension, declination and meridian. A row with
// two zeros, such as the fifth, moves the meridian alone.
constexpr Term kMoon[] = {
    {PerDay(125.045, -0.0529921), -3.8787, 1.5419, 3.561},
    {PerDay(250.089, -0.1059842), -0.1204, 0.0239, 0.1208},
    {PerDay(260.008, 13.012009), 0.07, -0.0278, -0.0642},
    {PerDay(176.625, 13.3407154), -0.0172, 0.0068, 0.0158},
    {PerDay(357.529, 0.9856993), 0, 0, 0.0252},
    {PerDay(311.589, 26.4057084), 0.0072, -0.0029, -0.0066},
    {PerDay(134.963, 13.064993), 0, 0.0009, -0.0047},
    {PerDay(276.617, 0.3287146), 0, 0, -0.0046},
    {PerDay(34.226, 1.7484877), 0, 0, 0.0028},
    {PerDay(15.134, -0.1589763), -0.0052, 0.0008, 0.0052},
    {PerDay(119.743, 0.0036096), 0, 0, 0.004},
    {PerDay(239.961, 0.1643573), 0, 0, 0.0019},
    {PerDay(25.053, 12.9590088), 0.0043, -0.0009, -0.0044},
};

constexpr Argument M1 = PerDay(169.51, -0.0435764);
// The square term of 8.864 is also that of Phobos' own meridian below; the two belong together.
constexpr Argument M2 = PerDay(192.93, 1128.40967, 8.864);
constexpr Argument M3 = PerDay(53.47, -0.018151);
constexpr Term kPhobos[] = {{M1, 1.79, -1.08, -1.42}, {M2, 0, 0, -0.78}};
constexpr Term kDeimos[] = {{M3, 2.98, -1.78, -2.58, 0.19}};

// From here on the rates are per century already and must not go through PerDay: 91472.9 is about
// 2.5 degrees a day.
constexpr Argument J1{73.32, 91472.9};
constexpr Argument J2{24.62, 45137.2};
constexpr Argument J3{283.9, 4850.7};
constexpr Argument J4{355.8, 1191.3};
constexpr Argument J5{119.9, 262.1};
constexpr Argument J6{229.8, 64.3};
constexpr Argument J7{352.35, 2382.6};
constexpr Argument J8{113.35, 6070};
constexpr Term kAmalthea[] = {{J1, -0.84, -0.36, 0.76}, {2 * J1, 0.01, 0, -0.01}};
constexpr Term kThebe[] = {{J2, -2.11, -0.91, 1.91}, {2 * J2, 0.04, 0.01, -0.04}};
// J4 also enters Europa and Ganymede, so a change to it moves three moons.
constexpr Term kIo[] = {{J3, 0.094, 0.04, -0.085}, {J4, 0.024, 0.011, -0.022}};
constexpr Term kEuropa[] = {
    {J4, 1.086, 0.486, -0.98}, {J5, 0.06, 0.026, -0.054}, {J6, 0.015, 0.007, -0.014}, {J7, 0.009, 0.002, -0.008}};
constexpr Term kGanymede[] = {{J4, -0.037, -0.016, 0.033}, {J5, 0.431, 0.186, -0.389}, {J6, 0.091, 0.039, -0.082}};
constexpr Term kCallisto[] = {{J5, -0.068, -0.029, 0.061}, {J6, 0.59, 0.254, -0.533}, {J8, 0.01, -0.004, -0.009}};

constexpr Argument S3{177.4, -36505.5};
constexpr Argument S4{300, -7225.9};
constexpr Argument S5{316.45, 506.2};
constexpr Argument S7{345.2, -1016.3};
constexpr Argument S8{29.8, -52.1};
constexpr Argument SCalypso{53.59, -8968.6};
constexpr Argument SHelene{143.38, -10553.5};
// S5 shifts only the meridians, Mimas by up to 44.85 degrees and Tethys by 2.23 with the opposite
// sign.
constexpr Term kMimas[] = {{S3, 13.56, -1.53, -13.48}, {S5, 0, 0, -44.85}};
constexpr Term kTethys[] = {{S4, 9.66, -1.09, -9.6}, {S5, 0, 0, 2.23}};
constexpr Term kCalypso[] = {{SCalypso, -13.943, -1.572, -13.849}, {2 * SCalypso, -1.686, 0.095, 1.685}};
constexpr Term kHelene[] = {{SHelene, 1.662, -0.187, -1.651}, {2 * SHelene, 0.024, 0.095, 0.024}};
constexpr Term kRhea[] = {{S7, 3.1, -0.35, -3.08}};
constexpr Term kTitan[] = {{S8, 2.66, -0.3, -2.64}};

constexpr Argument U10{102.23, -2024.22};
constexpr Argument U11{316.41, 2863.96};
constexpr Argument U12{304.01, -51.94};
constexpr Argument U13{308.71, -93.17};
constexpr Argument U14{340.82, -75.32};
constexpr Argument U15{259.14, -504.81};
// U11 is shared with Ariel and Umbriel and touches the meridian alone in all three.
constexpr Term kMiranda[] = {
    {U10, 4.41, 4.25, 1.15}, {2 * U10, -0.04, -0.02, -0.09}, {U11, 0, 0, -1.27}, {2 * U11, 0, 0, 0.15}};
constexpr Term kAriel[] = {{U12, 0.29, 0.28, 0.08}, {U11, 0, 0, 0.05}};
constexpr Term kUmbriel[] = {{U13, 0.21, 0.2, 0.06}, {U11, 0, 0, -0.09}};
constexpr Term kTitania[] = {{U14, 0.29, 0.28, 0.08}};
constexpr Term kOberon[] = {{U15, 0.16, 0.16, 0.04}};

}  // namespace

// The meridian's square term is known per square day; 36525 * 36525 brings it to square centuries,
// -0.00187 degrees.
IAULunarRotationModel::IAULunarRotationModel()
    : IAURotationModel({269.9949, 0.0013, 66.5392, 0.013, 38.3213, 13.17635815, -1.4e-12 * 36525 * 36525, kMoon}) {}

namespace IAUMoons {

// Right ascension, declination (each with its change per century), meridian, its change per day and square century.
constexpr IAUElements Phobos{317.68, -0.108, 52.9, -0.061, 35.06, 1128.844585, 8.864, kPhobos};
constexpr IAUElements Deimos{316.65, -0.108, 53.52, -0.061, 79.41, 285.161897, 0.52, kDeimos};

// The six moons of Jupiter have the same mean pole, and only their periodic terms part them.
constexpr IAUElements Amalthea{268.05, -0.009, 64.49, 0.003, 231.67, 722.631456, 0, kAmalthea};
constexpr IAUElements Thebe{268.05, -0.009, 64.49, 0.003, 8.56, 533.70041, 0, kThebe};
constexpr IAUElements Io{268.05, -0.009, 64.49, 0.003, 200.39, 203.4889538, 0, kIo};
constexpr IAUElements Europa{268.05, -0.009, 64.49, 0.003, 36.022, 101.3747235, 0, kEuropa};
constexpr IAUElements Ganymede{268.05, -0.009, 64.49, 0.003, 44.064, 50.3176081, 0, kGanymede};
constexpr IAUElements Callisto{268.05, -0.009, 64.49, 0.003, 259.51, 21.5710715, 0, kCallisto};

// The daily turn matches the orbit: 360 / 381.994555 is 0.94242 days, the period of Mimas, so one
// side keeps facing Saturn.
constexpr IAUElements Mimas{40.66, -0.036, 83.52, -0.004, 337.46, 381.994555, 0, kMimas};
// Without periodic terms the last two values are left out and take their defaults.
constexpr IAUElements Enceladus{40.66, -0.036, 83.52, -0.004, 2.82, 262.7318996};
constexpr IAUElements Tethys{40.66, -0.036, 83.52, -0.004, 10.45, 190.6979085, 0, kTethys};
constexpr IAUElements Telesto{50.5, -0.036, 84.06, -0.004, 56.88, 190.697933};
constexpr IAUElements Calypso{40.58, -0.036, 83.43, -0.004, 149.36, 190.6742373, 0, kCalypso};
constexpr IAUElements Dione{40.66, -0.036, 83.52, -0.004, 357, 131.5349316};
constexpr IAUElements Helene{40.58, -0.036, 83.52, -0.004, 245.39, 131.6174056, 0, kHelene};
constexpr IAUElements Rhea{40.38, -0.036, 83.55, -0.004, 235.16 - 1.651, 79.6900478, 0, kRhea};
constexpr IAUElements Titan{36.41, -0.036, 83.94, -0.004, 189.64, 22.5769768, 0, kTitan};
constexpr IAUElements Iapetus{318.16, -3.949, 75.03, -1.142, 350.2, 4.5379572};
constexpr IAUElements Phoebe{355.16, 0, 68.7, -1.143, 304.7, 930.833872};

// The negative rates mean a spin backwards about the pole given here. Their size again follows the
// orbit: 254.69 degrees a day are 4.4452 radians, Miranda's rate of longitude in UranusMoonsOrbit.
constexpr IAUElements Miranda{257.43, 0, -15.08, 0, 30.7, -254.6906892, 0, kMiranda};
constexpr IAUElements Ariel{257.43, 0, -15.1, 0, 156.22, -142.8356681, 0, kAriel};
constexpr IAUElements Umbriel{257.43, 0, -15.1, 0, 108.05, -86.8688923, 0, kUmbriel};
constexpr IAUElements Titania{257.43, 0, -15.1, 0, 77.74, -41.351431, 0, kTitania};
constexpr IAUElements Oberon{257.43, 0, -15.1, 0, 6.77, -26.7394932, 0, kOberon};

}  // namespace IAUMoons

}  // namespace Tovu::Astronomy::Planets::Theory
