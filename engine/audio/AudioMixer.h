#pragma once

#include <atomic>
#include <cstddef>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/audio/AudioClip.h"

namespace Engine {

// Adds up all that sounds. Its calls may come from any thread.
class AudioMixer {
public:
    // What sounds together: one volume, one end.
    struct Channel {
        std::atomic<float> volume = 1;
        std::atomic<bool> isStopped = false;
        std::atomic<int> voices = 0;  // that still sound
    };

    void Play(std::shared_ptr<Channel> channel, std::shared_ptr<const AudioClip> clip, float scale);

    // The next samples, left and right in turn.
    void Mix(std::span<float> samples);
    // The same time goes by with nobody listening.
    void Skip(std::size_t samples);

private:
    struct Voice {
        std::shared_ptr<Channel> channel;
        std::shared_ptr<const AudioClip> clip;
        float scale;
        float volume;  // at the end of the last mix
        std::size_t position = 0;
    };

    void DropEnded();

    std::mutex mutex_;
    std::vector<Voice> voices_;
};

}  // namespace Engine
