#pragma once

#include <map>
#include <optional>
#include <vector>

#include "common/foundation/sound/IAudio.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu {

// The sound service. "Sounds/sounds.json" lists the sounds by category: {"Buttons": ["Click1", "Click2"]} stands for
// "Sounds/Buttons/Click1.wav" and so on.
class Audio : public Engine::Component, public IAudio {
public:
    // Music of the background category starts by itself and goes on with the next piece.
    bool playMusicAutomatically = true;

    float MaxVolume() const { return maxVolume_; }
    void SetMaxVolume(float volume);

    void PlayClick() override { PlayOne("Buttons", true); }
    void PlayOneOfCategory(const std::string& category) override;
    void PlayOneMusicOfCategory(const std::string& category) override;
    // "Buttons/Click1"
    void PlaySound(const std::string& name, bool oneShot);
    // The short sound that was played last; null for none.
    const std::shared_ptr<const Engine::AudioClip>& LastSound() const { return lastSound_; }
    void StopMusic() override;
    void StopSound() override;

    float Volume() const override;
    void SetVolume(float volume) override;
    float InterfaceVolume() const override;
    void SetInterfaceVolume(float volume) override;
    void SetExternalAudio() override { Reload(); }

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;

private:
    using Clip = std::shared_ptr<const Engine::AudioClip>;

    void Reload();
    void PlayOne(const std::string& category, bool oneShot);
    Clip Load(const std::string& name);
    Engine::Routine LoadMusic(std::string name);
    Engine::Routine FadeIn();
    void StartPlaying();
    void StopPlaying();
    void Fade(float from, float to);
    bool IsMusicAllowed() const { return !isMusicOn || isMusicOn(); }

    std::optional<std::map<std::string, std::vector<std::string>>> soundsByCategory_;
    std::map<std::string, int> lastIndices_;
    std::map<std::string, Clip> clips_;  // short ones, kept
    Clip lastSound_;
    Engine::Ref<Engine::AudioSource> backgroundSource_;
    Engine::Ref<Engine::AudioSource> interfaceSource_;
    MathLib::AnimatedFloat volumeFade_;
    bool stopsAfterFade_ = false;
    float maxVolume_ = 1;
    float playerStoppedTime_ = 0;
    bool musicIsLoading_ = false;
    bool useExternalAudio_ = false;
    Engine::Random random_;
};

}  // namespace Tovu
