#pragma once

#include "engine/audio/AudioMixer.h"
#include "engine/base/Event.h"

namespace Engine {

// Brings the mixer's sound to the loudspeakers: Global<AudioOutput>(). Where there are none, or nobody to hear them,
// clips still end after their length, by the application's clock.
class AudioOutput {
public:
    AudioOutput();
    ~AudioOutput();
    AudioOutput(const AudioOutput&) = delete;

    AudioMixer& Mixer() { return mixer_; }

private:
    AudioMixer mixer_;
    unsigned device_ = 0;  // 0: silent
    Subscription frameBegins_;
};

}  // namespace Engine
