/*
 * Cuts each body's series down to its largest terms and writes them as five flat arrays shared by
 * all bodies. For each body, a first pass picks the terms and gathers their distinct frequencies,
 * and a second turns the terms into coefficients that point at those frequencies. The running
 * totals in the first array tell where each body's share of the others begins and ends.
 */
#include "tools/series/PlanetSeries.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <stdexcept>

#include "tools/series/Text.h"

namespace {

struct Body {
    const char* file;
    // One letter per coordinate, in the order of the term counts; it also picks the file, as in
    // "vsop87b-mercury-L0.tsv".
    const char* coordinates;
    // How many of the largest terms stay, by coordinate and power of t.
    std::vector<int> terms[3];
};

const Body kBodies[] = {
    {"vsop87b-mercury-", "LBR", {{64, 47, 14, 9, 3}, {20, 15, 10, 8}, {55, 12, 8, 6}}},
    {"vsop87b-venus-", "LBR", {{38, 23, 10, 3}, {10, 5, 4, 3, 1}, {34, 4, 3, 1, 1}}},
    {"vsop87b-earth-", "LBR", {{61, 41, 27, 5, 1}, {1, 4, 4}, {72, 10, 6, 2, 1}}},
    {"vsop87b-mars-", "LBR", {{126, 152, 102, 26, 5, 3}, {24, 30, 12, 6, 2}, {198, 119, 86, 8, 6, 2}}},
    {"vsop87b-jupiter-", "LBR", {{105, 122, 130, 74, 25, 9}, {34, 46, 43, 14, 2, 2}, {297, 168, 186, 97, 45, 9}}},
    {"vsop87b-saturn-", "LBR", {{179, 234, 201, 97, 34, 27}, {45, 60, 58, 35, 14, 6}, {777, 551, 338, 154, 65, 27}}},
    {"vsop87b-uranus-", "LBR", {{162, 163, 99, 30, 2}, {34, 27, 15, 1}, {1387, 625, 249, 69, 12}}},
    {"vsop87b-neptune-", "LBR", {{56, 33, 20, 4}, {18, 11, 4, 1}, {596, 251, 71, 23, 7}}},
    {"vsop87e-sun-", "XYZ", {{73, 40, 27, 17, 9}, {73, 40, 25, 17, 9}, {18, 11, 7}}},
};

// amplitude·cos(phase + frequency·t)
std::vector<Row> LargestTerms(const std::filesystem::path& file, size_t count) {
    std::vector<Row> rows = ReadColumns(file);
    // Without this check, resize would pad a short table with empty rows.
    if (rows.size() < count) throw std::runtime_error(file.string() + " is not complete");
    // The signed amplitude in column 0 decides; equal ones keep the order of the table, so the
    // output is repeatable.
    std::stable_sort(rows.begin(), rows.end(), [](const Row& a, const Row& b) { return a.at(0) > b.at(0); });
    rows.resize(count);
    return rows;
}

}  // namespace

void CompilePlanetSeries(const std::filesystem::path& tables, const std::filesystem::path& output) {
    std::vector<std::string> ends = {"{0,0,0}"}, angles, heads, places, coefficients;
    for (const Body& body : kBodies) {
        std::vector<std::vector<Row>> runs;
        // A frequency used by several coordinates or powers of one body is stored once, in
        // ascending order.
        std::set<double> frequencies;
        for (int c = 0; c < 3; ++c) {
            for (size_t power = 0; power < body.terms[c].size(); ++power) {
                const int count = body.terms[c][power];
                const std::string file = body.file + std::string(1, body.coordinates[c]) + std::to_string(power);
                runs.push_back(LargestTerms(tables / (file + ".tsv"), count));
                heads.push_back(List({c, static_cast<int>(power), count}));
                for (const Row& row : runs.back()) frequencies.insert(row.at(2));
            }
        }
        for (double frequency : frequencies) angles.push_back(Number(frequency, 11));
        for (const auto& run : runs) {
            for (const Row& row : run) {
                // Places count from the body's own first angle, and are final only once all its
                // runs have been read. The lookup is exact because these same values were
                // inserted.
                places.push_back(std::to_string(std::distance(frequencies.begin(), frequencies.find(row[2]))));
                // A·cos(P + f·t) = A·cos P·cos(f·t) - A·sin P·sin(f·t), so the phase disappears
                // into two integers in units of 1e-14. Amplitude 0.5 with phase 0 gives
                // 50000000000000 and 0.
                coefficients.push_back(Call("K", {std::llround(row[0] * std::cos(row[1]) * 1e14),
                                                  std::llround(-row[0] * std::sin(row[1]) * 1e14)}));
            }
        }
        // Totals so far, so a body's data lies between the previous entry and this one. After
        // Mercury, there are 13 heads and 271 places.
        ends.push_back(List({ssize(angles), ssize(heads), ssize(places)}));
    }
    WriteArrays({ends, angles, heads, places, coefficients}, output);
}
