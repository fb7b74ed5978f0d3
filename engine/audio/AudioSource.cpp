/*
 * Plays clips through the shared mixer, on the channel that the source holds at the time.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/AudioOutput.h"
#include "engine/base/Global.h"

namespace Engine {

void AudioSource::Play() {
    Stop();
    PlayOnce(clip_);
}

void AudioSource::PlayOnce(std::shared_ptr<const AudioClip> clip, float scale) {
    if (clip && IsActiveAndEnabled()) Global<AudioOutput>().Mixer().Play(channel_, std::move(clip), scale);
}

void AudioSource::Stop() {
    if (!IsPlaying()) return;
    channel_->isStopped = true;
    const float volume = channel_->volume;
    // The old channel stays stopped for the voices that the mixer still holds; a new one can play
    // at once.
    channel_ = std::make_shared<AudioMixer::Channel>();
    channel_->volume = volume;
}

}  // namespace Engine
