/*
 * Turns the bytes of a WAV file into float samples for two sides at AudioClip::kRate. FromResource
 * reads the file and passes it to FromWav, which checks the lengths in it, lets SDL decode it,
 * refuses sounds that are too short or have an extreme rate, and converts the rest in one buffer.
 * A failure on the way gives null, and FromResource also logs content that FromWav refused.
 */
#include "engine/audio/AudioClip.h"

#include <SDL.h>

#include <climits>
#include <cstdint>
#include <cstring>
#include <optional>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Resources.h"

namespace Engine {
namespace {

// Each part of the file says how long it is, and the reader takes as much memory before it looks further: a damaged
// length of a few bytes would cost gigabytes.
bool HoldsWhatItSays(std::string_view content) {
    if (!content.starts_with("RIFF") || content.size() < 12 || content.substr(8, 4) != "WAVE") return false;
    constexpr std::size_t kHead = 8;
    for (std::size_t at = 12; at + kHead <= content.size();) {
        std::size_t length = 0;
        // The lowest byte comes first in the file, so this goes from the back: A0 0F 00 00 gives
        // 4000.
        for (std::size_t i = kHead; i-- > 4;) length = length << 8 | static_cast<std::uint8_t>(content[at + i]);
        at += kHead;
        if (length > content.size() - at) return false;
        // A part of odd length is followed by one byte of padding: 5 bytes take 6.
        at += length + length % 2;
    }
    return true;
}

}  // namespace

std::shared_ptr<const AudioClip> AudioClip::FromWav(std::string_view content) {
    if (content.size() > INT_MAX || !HoldsWhatItSays(content)) return nullptr;
    SDL_AudioSpec spec{};
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    SDL_RWops* source = SDL_RWFromConstMem(content.data(), static_cast<int>(content.size()));
    // The 1 lets SDL close the source, also when loading fails.
    if (!source || !SDL_LoadWAV_RW(source, 1, &spec, &bytes, &size)) return nullptr;
    const std::unique_ptr<Uint8, void (*)(Uint8*)> wav(bytes, SDL_FreeWAV);
    // The conversion to our rate reads some samples ahead.
    constexpr Uint32 kLeastSamples = 16;
    // Bytes for one moment on all channels: 16 bits on two channels make 4.
    const Uint32 sampleSize = SDL_AUDIO_BITSIZE(spec.format) / 8u * spec.channels;
    if (sampleSize == 0 || size / sampleSize < kLeastSamples) return nullptr;
    // A few bytes at one sample a second would become hours.
    constexpr int kLowestRate = 4000;
    constexpr int kHighestRate = 192000;
    if (spec.freq < kLowestRate || spec.freq > kHighestRate) return nullptr;
    SDL_AudioCVT conversion{};
    if (SDL_BuildAudioCVT(&conversion, spec.format, spec.channels, spec.freq, AUDIO_F32SYS, 2, kRate) < 0)
        return nullptr;
    // SDL converts in place, so the buffer needs room for the largest stage, and that size has to
    // fit an int.
    if (size > static_cast<Uint32>(INT_MAX / conversion.len_mult)) return nullptr;
    std::vector<Uint8> buffer(std::size_t{size} * static_cast<std::size_t>(conversion.len_mult));
    std::memcpy(buffer.data(), bytes, size);
    conversion.buf = buffer.data();
    conversion.len = static_cast<int>(size);
    conversion.len_cvt = conversion.len;
    if (conversion.needed && SDL_ConvertAudio(&conversion) != 0) return nullptr;
    // Only whole pairs of left and right: 20 bytes hold two pairs, so 4 floats.
    std::vector<float> samples(static_cast<std::size_t>(conversion.len_cvt) / (2 * sizeof(float)) * 2);
    std::memcpy(samples.data(), buffer.data(), samples.size() * sizeof(float));
    return std::make_shared<const AudioClip>(std::move(samples));
}

std::shared_ptr<const AudioClip> AudioClip::FromResource(const std::string& path) {
    const std::optional<std::string> content = Global<Resources>().Read(path, "wav");
    if (!content) return nullptr;
    std::shared_ptr<const AudioClip> clip = FromWav(*content);
    if (!clip) Log::Error("AudioClip.FromResource: " + path + " is no WAV sound");
    return clip;
}

}  // namespace Engine
