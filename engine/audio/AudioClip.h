#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A sound in memory, ready to be mixed. Loading may happen on any thread.
class AudioClip {
public:
    static constexpr int kRate = 48000;  // samples a second for each of two sides

    explicit AudioClip(std::vector<float> samples) : samples_(std::move(samples)) {}

    // Null for content that is no WAV sound.
    static std::shared_ptr<const AudioClip> FromWav(std::string_view content);
    // By path without extension, "Sounds/Buttons/Click"; null when there is none.
    static std::shared_ptr<const AudioClip> FromResource(const std::string& path);

    const std::vector<float>& Samples() const { return samples_; }  // left and right in turn
    double Seconds() const { return static_cast<double>(samples_.size()) / (2 * kRate); }

private:
    std::vector<float> samples_;
};

}  // namespace Engine
