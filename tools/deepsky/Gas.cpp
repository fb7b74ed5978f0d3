/*
 * Samples a nebula, which is a function of place, and stores what it finds as pictures. DrawNebula
 * sums the light along each line of sight into one view, while DrawLayers keeps 64 depths apart
 * for the squares of MakeSlices. Both share out their rows among threads, so a nebula is called
 * from several at once and must not change shared state.
 */
#include "tools/deepsky/Gas.h"

#include <algorithm>
#include <cmath>
#include <thread>
#include <vector>

namespace DeepSky {
namespace {

using Engine::Image;

constexpr float kMostLight = 2;

std::uint8_t ToByte(float value) {
    return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
}

// In steps that an eye tells apart.
void Write(Image& image, int x, int y, const Vector3& light, float most) {
    auto* pixel = const_cast<std::uint8_t*>(image.At(x, y));
    const float parts[] = {light.x, light.y, light.z};
    for (int c = 0; c < image.channels; ++c) pixel[c] = ToByte(std::pow(std::max(parts[c], 0.0f) / most, 1 / 2.2f));
}

Image MakeImage(int width, int height, int channels) {
    return {width, height, channels, std::vector<std::uint8_t>(static_cast<std::size_t>(width * height * channels))};
}

// With 4 threads, the second one draws rows 1, 5, 9 and so on, which shares out costly regions.
// The threads join when the vector goes out of scope, so all rows are done on return and the
// reference to `draw` stays valid.
template <class Row>
void ForEachRow(int count, const Row& draw) {
    std::vector<std::jthread> threads;
    const int parts = static_cast<int>(std::max(std::thread::hardware_concurrency(), 1u));
    for (int part = 0; part < parts; ++part) {
        threads.emplace_back([=, &draw] {
            for (int y = part; y < count; y += parts) draw(y);
        });
    }
}

// The middle of a cell, not its edge: 0 of 4 gives -0.75.
float Along(int i, int count) {
    return (static_cast<float>(i) + 0.5f) / static_cast<float>(count) * 2 - 1;
}

}  // namespace

// The width has to be even: at 5 the cover would be 2 wide, but x = 4 would write to its column 2.
Pictures DrawNebula(const Nebula& nebula, int width) {
    constexpr int kSteps = 128;
    Pictures pictures{MakeImage(width, width, 3), MakeImage(width / 2, width / 2, 1)};
    ForEachRow(width, [&](int y) {
        for (int x = 0; x < width; ++x) {
            Vector3 light;
            float seen = 1;
            // Runs from the nearest place to the farthest, so `seen` holds what the gas in front
            // lets through. It stops once 99 percent is covered.
            for (int z = 0; z < kSteps && seen > 0.01f; ++z) {
                const Vector3 at{Along(x, width), Along(y, width), Along(z, kSteps)};
                if (Dot(at, at) > 1) continue;
                const Gas gas = nebula(at);
                light += gas.light * (seen * 2 / kSteps);
                // A step is 2 / 128 long. A steady cover of 1 over the whole depth leaves exp(-2),
                // about 0.14.
                seen *= std::exp(-gas.cover * 2 / kSteps);
            }
            Write(pictures.light, x, y, light, kMostLight);
            if (x % 2 == 0 && y % 2 == 0) {
                *const_cast<std::uint8_t*>(pictures.cover.At(x / 2, y / 2)) = ToByte(1 - seen);
            }
        }
    });
    return pictures;
}

// One layer of 64 adds as much as its part of the way.
Image DrawLayers(const Nebula& nebula, int width) {
    // The width has to be a multiple of 8. At 1024 a layer is 128 wide, and column 300 in row 130
    // belongs to layer 2 + 1 * 8 = 10.
    constexpr int kLayers = 64;
    const int size = width / 8;
    Image image = MakeImage(width, 2 * width, 3);
    ForEachRow(width, [&](int row) {
        for (int column = 0; column < width; ++column) {
            const int layer = column / size + row / size * 8;
            const Vector3 at{Along(column % size, size), Along(row % size, size), Along(layer, kLayers)};
            const Gas gas = Dot(at, at) < 1 ? nebula(at) : Gas();
            const float cover = 1 - std::exp(-gas.cover * 2 / kLayers);
            Write(image, column, row + width, gas.light * (2.0f / kLayers), 1);
            for (int c = 0; c < 3; ++c) const_cast<std::uint8_t*>(image.At(column, row))[c] = ToByte(cover);
        }
    });
    return image;
}

std::shared_ptr<Engine::Mesh> MakeSlices(int count) {
    std::vector<Vector3> places;
    std::vector<std::uint32_t> triangles;
    for (int i = 0; i < count; ++i) {
        const auto first = static_cast<std::uint32_t>(places.size());
        // The sign turns the order round: 4 slices lie at 0.75, 0.25, -0.25 and -0.75, so nearer
        // ones can be blended over farther ones.
        const float z = -Along(i, count);
        const float reach = std::sqrt(1 - z * z);  // of a ball
        for (const float y : {-reach, reach}) places.insert(places.end(), {{-reach, y, z}, {reach, y, z}});
        triangles.insert(triangles.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
    }
    auto mesh = std::make_shared<Engine::Mesh>();
    mesh->SetPositions(places);
    mesh->SetTriangles(triangles);
    return mesh;
}

}  // namespace DeepSky
