#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/files/ResourceArchive.h"

namespace Tovu {

// Short sounds of the interface and music in the background. Sounds are named by category; one of them is picked at
// random, and never the same twice in a row.
//
//   if (auto* audio = ServiceInitializer::Instance<IAudio>()) audio->PlayClick();
class IAudio {
public:
    virtual ~IAudio() = default;

    virtual void PlayClick() = 0;
    virtual void PlayOneOfCategory(const std::string& category) = 0;
    virtual void PlayOneMusicOfCategory(const std::string& category) = 0;
    virtual void StopMusic() = 0;
    virtual void StopSound() = 0;

    // Of the music, from 0 to its ceiling.
    virtual float Volume() const = 0;
    virtual void SetVolume(float volume) = 0;
    virtual float InterfaceVolume() const = 0;
    virtual void SetInterfaceVolume(float volume) = 0;

    // Without an answer, both are on.
    std::function<bool()> isSoundsOn;
    std::function<bool()> isMusicOn;
    // How loud interface sounds are; without it, the same at any volume of the interface.
    std::function<float()> customVolume;
    std::string backgroundMusicName = "Background";

    // Sounds that come with an archive: its list, in the form of "Sounds/sounds.json", and the archive itself.
    std::function<std::string()> getExternalCatalog;
    std::function<std::shared_ptr<const Engine::ResourceArchive>()> getExternalAssetBundle;
    // Reads the lists anew.
    virtual void SetExternalAudio() = 0;
};

}  // namespace Tovu
