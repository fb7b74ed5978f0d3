/*
 * Writes the whole set of search pictures for a project folder given on the command line. main
 * derives the map and resource folders from it, and WriteAll pairs each output name with a painter
 * and passes both to Write. Constellations are the exception in that their shape comes from a
 * database: Figure projects the star pairs once, fits them to the picture, and returns a function
 * that draws from the finished list. An exception ends the run with exit code 1, and files written
 * before it stay.
 */
#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <exception>
#include <numbers>

#include "sky/catalog/objects/SkyObjectsDB.h"
#include "sky/model/frames/SkyUtils.h"
#include "tools/objects/Paint.h"

namespace Objects {
namespace {

// Its stars and the lines between them, as one sees them with north above.
Picture Figure(Tovu::Sky::SkyObjectsDB& sky, const Tovu::Sky::Data::Constellation& constellation) {
    // Right ascension is in hours and declination in degrees; 6 hours become pi / 2.
    constexpr double hour = std::numbers::pi / 12, degree = std::numbers::pi / 180;
    struct Point {
        Vector2 at;
        float radius;
    };
    // Onto a plane that touches the sky in the middle of the figure; east is on the left.
    const auto project = [&](const Tovu::Sky::Data::Star& star) {
        // May be off by whole turns when a figure lies across 0 hours, as with 23 - 1 = 22 in
        // place of -2. Only its sine and cosine are used, so that makes no difference.
        const double ra = (star.Ra - constellation.Ra) * hour;
        const double dec = star.Dec * degree, center = constellation.Dec * degree;
        // This is the divisor of a stereographic projection: 2 in the middle of the figure, and 0
        // only for a point exactly opposite on the sky. The usual constant factor is left out
        // because the figure is scaled to fit afterwards.
        const double depth = 1 + std::sin(center) * std::sin(dec) + std::cos(center) * std::cos(dec) * std::cos(ra);
        // The minus in x puts east on the left. Radius is already in picture units: magnitude 4.5
        // and fainter give 0.016, magnitude 0.5 gives 0.06.
        return Point{
            {static_cast<float>(-std::cos(dec) * std::sin(ra) / depth),
             static_cast<float>((std::cos(center) * std::sin(dec) - std::sin(center) * std::cos(dec) * std::cos(ra)) /
                                depth)},
            static_cast<float>(0.016 + 0.011 * std::max(0.0, 4.5 - star.Magnitude))};
    };
    std::vector<std::pair<Point, Point>> lines;
    // Starts inside out, so that the first star sets both corners. Without any pairs the list
    // stays empty, the scale below is applied to nothing and the picture is blank.
    Vector2 low{9, 9}, high{-9, -9};
    for (const auto& [from, to] : sky.GetStarsPairs(constellation)) {
        lines.emplace_back(project(from), project(to));
        for (const Vector2 at : {lines.back().first.at, lines.back().second.at}) {
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    }
    const Vector2 middle = (low + high) / 2;
    // The longer side becomes 1.7, so the figure spans -0.85 to 0.85 and leaves a margin of 0.15.
    // One scale for both axes keeps its proportions.
    const float scale = 1.7f / std::max(high.x - low.x, high.y - low.y);
    for (auto& [from, to] : lines) {
        // Moves the points but leaves the radii alone, so stars of equal magnitude look the same
        // in large and small constellations.
        for (Point* point : {&from, &to}) point->at = (point->at - middle) * scale;
    }
    // Copies the lines, since the picture is called after this function has returned. Nothing in
    // it refers to the database any more.
    return [lines](Vector2 p) {
        Vector3 light;
        float line = 0;
        for (const auto& [from, to] : lines) {
            const Vector2 way = to.at - from.at;
            // The nearest place on the segment, 0 at one star and 1 at the other. Without the
            // clamp the line would run on past its ends.
            const float t = std::clamp(Dot(p - from.at, way) / Dot(way, way), 0.0f, 1.0f);
            const float away = Length(p - from.at - way * t);
            // How far the point is outside a clear zone of 2.2 radii around the nearer star. With
            // a radius of 0.05 the line begins 0.11 from the centre and is at full strength at
            // 0.13.
            const float gap = std::min(Length(p - from.at) - 2.2f * from.radius, Length(p - to.at) - 2.2f * to.radius);
            // The strongest line wins instead of the sum, so places where lines meet are no
            // brighter.
            line = std::max(line, Step(0.014f, 0.006f, away) * Step(0, 0.02f, gap));
            for (const Point& star : {from, to}) {
                const Vector3 glow = Glow(p - star.at, star.radius, {0.8f, 0.88f, 1});
                // A star shared by several lines comes up once for each of them. Taking the
                // maximum of the channels draws it as if it came once; adding would make it
                // brighter with each line.
                light = {std::max(light.x, glow.x), std::max(light.y, glow.y), std::max(light.z, glow.z)};
            }
        }
        return Light{light + Vector3{0.36f, 0.83f, 0.75f} * (0.6f * line)};
    };
}

void WriteAll(const std::string& maps, const std::string& resources) {
    const std::string root = resources + "/Textures/Interface/Search/";
    const auto write = [&](const std::string& folder, const std::string& name, const Picture& picture) {
        Write(root + folder, name, picture);
    };
    const std::pair<const char*, Vector3> stars[] = {{"Star", {0.9f, 0.93f, 1}},        {"Star_O", {0.5f, 0.62f, 1}},
                                                     {"Star_B", {0.58f, 0.7f, 1}},      {"Star_A", {0.72f, 0.82f, 1}},
                                                     {"Star_F", {0.95f, 0.95f, 0.98f}}, {"Star_G", {1, 0.9f, 0.66f}},
                                                     {"Star_K", {1, 0.72f, 0.42f}},     {"Star_M", {1, 0.5f, 0.28f}}};
    for (const auto& [name, color] : stars) write("Stars", name, Star(color));

    const std::pair<const char*, float> planets[] = {{"Mercury", 0},   {"Venus", 0.05f},   {"Earth", 0.41f},
                                                     {"Mars", 0.44f},  {"Jupiter", 0.05f}, {"Saturn", 0.3f},
                                                     {"Uranus", 1.7f}, {"Neptune", 0.49f}};
    for (const auto& [name, tilt] : planets) {
        // The map files start with a small letter, the pictures with a capital: "Mercury" is read
        // from mercury.jpg.
        std::string map = name;
        map.front() = static_cast<char>(std::tolower(map.front()));
        // The std::string makes this compare the text; two plain char pointers would be compared
        // by address.
        write("Planets", name, Planet(maps + "/" + map + ".jpg", tilt, name == std::string("Saturn")));
    }
    write("Asteroids", "Asteroid", Rock(1));
    write("Dwarfs", "Dwarf", Rock(0.06f));
    write("Other", "Comet", Comet());
    write("Other", "MeteorShower", Meteors());
    write("Satellites", "Default", Satellite());
    const std::string models = resources + "/Levels/";
    // The pack and the picture share these names. Juno below is written under a name that differs
    // from its pack.
    for (const char* name : {"Station", "Telescope", "ThreeHulls", "Stage"}) {
        write("Satellites", name, Craft(models + "Satellites/Template/" + name + ".pack"));
    }
    write("Missions", "Juno", Craft(models + "Missions/Jupiter/Template/Spinner.pack"));

    write("DSO", "M13", GlobularCluster());
    write("DSO", "M31", SpiralGalaxy());
    write("DSO", "M42", Nebula());
    write("DSO", "M45", OpenCluster());
    write("DSO", "M57", RingNebula());

    Tovu::Sky::SkyObjectsDB sky(resources + "/catalogs/sky_objects.sqlite");
    // Must match L10nTag letter for letter, spaces included, and becomes the file name as it is. A
    // name that the database lacks is passed over without an error.
    const std::string figures[] = {"Cassiopeia", "Crux",     "Cygnus",     "Leo",
                                   "Orion",      "Scorpius", "Ursa Major", "Big Dipper"};
    for (const auto& constellation : sky.GetAll<Tovu::Sky::Data::Constellation>()) {
        if (std::ranges::find(figures, constellation.L10nTag) != std::end(figures)) {
            write("Constellations", constellation.L10nTag, Figure(sky, constellation));
        }
    }
}

}  // namespace
}  // namespace Objects

int main(int argumentCount, char** arguments) {
    // The program's own name counts as the first argument, so 2 means exactly one folder.
    if (argumentCount != 2) {
        std::fputs("usage: draw_objects <project>\n", stderr);
        return 2;
    }
    try {
        const std::string project = arguments[1];
        Objects::WriteAll(project + "/tools/published/maps", project + "/resources");
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "draw_objects: %s\n", error.what());
        return 1;
    }
}
