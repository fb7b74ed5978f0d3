/*
 * Opens the sound device and lets SDL's audio thread pull samples from the mixer. Without a
 * device, each beginning frame skips as many samples as its time holds, so voices end all the
 * same.
 */
#include "engine/audio/AudioOutput.h"

#include <SDL.h>

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/device/Person.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

constexpr Uint16 kSamplesAtOnce = 1024;

unsigned OpenDevice(AudioMixer& mixer) {
    SDL_AudioSpec spec{};
    spec.freq = AudioClip::kRate;
    spec.format = AUDIO_F32SYS;
    spec.channels = 2;
    spec.samples = kSamplesAtOnce;
    spec.userdata = &mixer;
    spec.callback = [](void* data, Uint8* bytes, int size) {
        auto* samples = reinterpret_cast<float*>(bytes);
        // The size is in bytes: 8192 of them are 2048 floats, 1024 for each side.
        static_cast<AudioMixer*>(data)->Mix({samples, static_cast<std::size_t>(size) / sizeof(float)});
    };
    const bool isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    const SDL_AudioDeviceID device = isReady ? SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0) : 0;
    if (device == 0) Log::Warning(std::string("AudioOutput: no sound: ") + SDL_GetError());
    return device;
}

}  // namespace

AudioOutput::AudioOutput() : device_(Person::IsThere() ? OpenDevice(mixer_) : 0) {
    if (device_ != 0) {
        // SDL opens devices paused; the callback starts with this.
        SDL_PauseAudioDevice(device_, 0);
        return;
    }
    frameBegins_ = Global<Scene>().FrameBegins.Subscribe([this] {
        const double seconds = Global<Clock>().FrameTime();
        // Rounded before it is doubled, so left and right stay paired: 0.1 seconds skip 9600
        // samples.
        mixer_.Skip(2 * static_cast<std::size_t>(std::lround(seconds * AudioClip::kRate)));
    });
}

AudioOutput::~AudioOutput() {
    // Ends the callback before the mixer that it uses is destroyed.
    if (device_ != 0) SDL_CloseAudioDevice(device_);
}

}  // namespace Engine
