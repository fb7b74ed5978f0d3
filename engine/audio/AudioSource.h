#pragma once

#include <memory>

#include "engine/audio/AudioMixer.h"
#include "engine/scene/Component.h"

namespace Engine {

// Plays sounds: one clip that it holds, and any number of others once. It falls silent when it is deactivated.
class AudioSource : public Component {
public:
    const std::shared_ptr<const AudioClip>& Clip() const { return clip_; }
    void SetClip(std::shared_ptr<const AudioClip> clip) { clip_ = std::move(clip); }

    // From 0 to 1; counts for all that the source plays.
    float Volume() const { return channel_->volume; }
    void SetVolume(float volume) { channel_->volume = volume; }

    // The clip from its beginning.
    void Play();
    void PlayOnce(std::shared_ptr<const AudioClip> clip, float scale = 1);
    void Stop();
    bool IsPlaying() const { return channel_->voices > 0; }

    void OnDisable() override { Stop(); }

private:
    std::shared_ptr<const AudioClip> clip_;
    std::shared_ptr<AudioMixer::Channel> channel_ = std::make_shared<AudioMixer::Channel>();
};

}  // namespace Engine
