// Writes the sounds that ship, as WAV files.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <exception>
#include <filesystem>
#include <functional>
#include <iostream>
#include <numbers>
#include <string>
#include <vector>

#include "tools/shared/Text.h"

namespace {

// Sounds here are functions from a time in seconds to a level, built from sums of sine waves that
// may die away. WriteAll composes them and passes each to Write, which samples it at a fixed rate,
// limits it to -1 to 1 and stores 16-bit mono samples behind a 44-byte header. The functions keep
// nothing from one sample to the next, so a level depends on its time alone. An exception on the
// way ends the tool with exit code 1.
struct Partial {
    double frequency;
    double strength;
    double decay;  // a second, 0 for a steady one
};

double Sum(const std::vector<Partial>& partials, double time) {
    double sum = 0;
    for (const Partial& p : partials) {
        sum += p.strength * std::exp(-p.decay * time) * std::sin(2 * std::numbers::pi * p.frequency * time);
    }
    return sum;
}

// Lowest byte first, as WAV files want it: 22050 is 0x5622 and goes out as 0x22, 0x56.
void Put(std::string& bytes, std::uint32_t number, int size) {
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(number >> (8 * i));
}

void Write(const std::filesystem::path& file, double seconds, std::uint32_t rate,
           const std::function<double(double time)>& sound) {
    // The header needs the count before any sample is made. 16 seconds at 11025 give 176400
    // samples, or 352800 bytes.
    const auto count = static_cast<std::uint32_t>(seconds * rate);
    std::string bytes = "RIFF";
    // The size of all that follows this field: 36 more bytes of header and two for each sample.
    Put(bytes, 36 + 2 * count, 4);
    bytes += "WAVEfmt ";
    Put(bytes, 16, 4);
    Put(bytes, 1, 2);  // plain samples
    Put(bytes, 1, 2);  // of one side
    Put(bytes, rate, 4);
    Put(bytes, 2 * rate, 4);
    Put(bytes, 2, 2);
    Put(bytes, 16, 2);
    bytes += "data";
    Put(bytes, 2 * count, 4);
    for (std::uint32_t i = 0; i < count; ++i) {
        // Without the limit a loud moment would wrap round: 1.1 becomes 36044, which 16 bits read
        // as -29492.
        const double level = std::clamp(sound(static_cast<double>(i) / rate), -1.0, 1.0);
        // The cast keeps the bits of a negative number, so its two low bytes are the signed
        // sample: -1 becomes FF FF.
        Put(bytes, static_cast<std::uint32_t>(std::lround(level * 32767)), 2);
    }
    Tools::WriteFile(file, bytes);
}

// Rises and falls softly, so that neither end clicks.
double Edges(double time, double seconds, double rise, double fall) {
    // The smallest wins: the ramp up, the full level or the ramp down. With a rise of 0.0008, a
    // time of 0.0004 gives one half.
    return std::min({1.0, time / rise, (seconds - time) / fall});
}

void WriteAll(const std::filesystem::path& folder) {
    // A fingertip on wood.
    const double clicks[] = {1480, 1560, 1660};
    // The three differ in pitch only; the partial at 310 stays where it is.
    for (int i = 0; i < 3; ++i) {
        const std::vector<Partial> wood{{clicks[i], 0.5, 220}, {clicks[i] * 2.7, 0.25, 400}, {310, 0.2, 140}};
        Write(folder / "Buttons" / ("Click" + std::to_string(i + 1) + ".wav"), 0.04, 22050,
              [&](double time) { return Edges(time, 0.04, 0.0008, 0.005) * Sum(wood, time); });
    }

    // Small bells of one scale.
    const double bells[] = {1046.5, 1174.7, 1318.5, 1568, 1760};
    for (int i = 0; i < 5; ++i) {
        const double f = bells[i];
        // The highest partial, 1760 * 5.4 = 9504, stays below half the sample rate, 11025. One
        // above it would fold back as a false tone.
        const std::vector<Partial> bell{{f, 0.4, 5}, {f * 2.76, 0.15, 9}, {f * 5.4, 0.06, 16}};
        Write(folder / "Stars" / ("Bell" + std::to_string(i + 1) + ".wav"), 0.9, 22050,
              [&](double time) { return Edges(time, 0.9, 0.002, 0.1) * Sum(bell, time); });
    }

    // The bells of a sleigh, a handful at each step of a gallop.
    constexpr double kGallop = 4.8;
    // Eight strides fill the length exactly.
    constexpr double kStride = 0.6;
    const std::vector<Partial> jingle{{2093, 0.12, 14}, {2637, 0.1, 16},  {3136, 0.1, 18},
                                      {4186, 0.07, 22}, {5274, 0.05, 26}, {6645, 0.03, 34}};
    Write(folder / "Santa" / "Bells.wav", kGallop, 22050, [&](double time) {
        const double stride = std::fmod(time, kStride);
        double sum = 0;
        for (const auto& [begin, strength] : {std::pair(0.0, 1.0), {0.18, 0.55}, {0.33, 0.75}}) {
            // What began in the stride before still sounds.
            const double since = stride >= begin ? stride - begin : stride - begin + kStride;
            // The first stride has none before it. At 0.1 the strike of 0.33 would be 0.37 old,
            // more than the time that has passed, so it is left out.
            if (since <= time) sum += strength * std::min(since / 0.002, 1.0) * Sum(jingle, since);
        }
        return Edges(time, kGallop, 0.4, 1.2) * sum;
    });

    // Two chords that breathe against each other. Whole waves fit into the length, so that it can go round and round.
    constexpr double kLength = 16;
    // For example 164.8 * 16 = 2636.8 waves, rounded to 2637, which makes the frequency 164.8125.
    const auto whole = [](double frequency) { return std::round(frequency * kLength) / kLength; };
    std::vector<Partial> first;
    std::vector<Partial> second;
    for (const double f : {110.0, 164.8, 220.0, 277.2}) first.push_back({whole(f), 0.09, 0});
    for (const double f : {98.0, 146.8, 220.0, 293.7}) second.push_back({whole(f), 0.09, 0});
    Write(folder / "Background" / "Night.wav", kLength, 11025, [&](double time) {
        // The first chord is alone at 0, the second at 8 seconds, and at 16 the first again. Edges
        // is left out because a fade would be heard at each repeat.
        const double balance = 0.5 + 0.5 * std::cos(2 * std::numbers::pi * time / kLength);
        return balance * Sum(first, time) + (1 - balance) * Sum(second, time);
    });
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "usage: compile_sounds <project>\n";
        return 2;
    }
    try {
        WriteAll(std::filesystem::path(arguments[1]) / "resources/Sounds");
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
