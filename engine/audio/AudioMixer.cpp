/*
 * Keeps the sounding voices and adds them up into the caller's buffer. Play adds a voice, Mix and
 * Skip move the voices on, and both end with DropEnded, which removes those that are stopped or
 * have reached their end. One mutex guards the list, as the calls may come from different threads.
 */
#include "engine/audio/AudioMixer.h"

#include <algorithm>

namespace Engine {

void AudioMixer::Play(std::shared_ptr<Channel> channel, std::shared_ptr<const AudioClip> clip, float scale) {
    const std::lock_guard lock(mutex_);
    ++channel->voices;
    const float volume = channel->volume;
    voices_.push_back({std::move(channel), std::move(clip), scale, volume});
}

void AudioMixer::Mix(std::span<float> samples) {
    const std::lock_guard lock(mutex_);
    std::ranges::fill(samples, 0.0f);
    for (Voice& voice : voices_) {
        if (voice.channel->isStopped) continue;
        const std::vector<float>& sound = voice.clip->Samples();
        const std::size_t count = std::min(samples.size(), sound.size() - voice.position);
        // A volume that jumps would click.
        const float volume = voice.channel->volume;
        // Goes from the last volume to the new one across the whole buffer: from 1 to 0 in 960
        // samples, sample 480 gets half.
        const float step = (volume - voice.volume) / static_cast<float>(samples.size());
        for (std::size_t i = 0; i < count; ++i) {
            samples[i] += sound[voice.position + i] * voice.scale * (voice.volume + step * static_cast<float>(i));
        }
        voice.position += count;
        voice.volume = volume;
    }
    for (float& sample : samples) sample = std::clamp(sample, -1.0f, 1.0f);
    DropEnded();
}

void AudioMixer::Skip(std::size_t samples) {
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) voice.position += std::min(samples, voice.clip->Samples().size() - voice.position);
    DropEnded();
}

// Call it with the mutex held. Counting down here lets AudioSource::IsPlaying() turn false at the
// end of a clip.
void AudioMixer::DropEnded() {
    std::erase_if(voices_, [](const Voice& voice) {
        const bool hasEnded = voice.channel->isStopped || voice.position == voice.clip->Samples().size();
        if (hasEnded) --voice.channel->voices;
        return hasEnded;
    });
}

}  // namespace Engine
