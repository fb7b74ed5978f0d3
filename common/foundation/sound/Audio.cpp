/*
 * Plays short interface sounds and background music through two sources, which OnCreate adds
 * before anything can be heard. Reload reads the catalogue, from which PlayOne draws a name;
 * PlaySound then plays a short sound at once from a cache, or starts a routine that loads music.
 * OnUpdate keeps the music going from frame to frame: it starts the next piece after a pause, and
 * fades the music out and stops it once it is no longer allowed.
 */
#include "common/foundation/sound/Audio.h"

#include <algorithm>
#include <atomic>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Resources.h"

namespace Tovu {
namespace {

using Engine::AudioClip;
using Engine::Global;

constexpr float kVolumeScale = 0.15f;  // how loud an interface sound is
constexpr float kPause = 0.2f;         // seconds between two pieces
constexpr float kFadeTime = 1;
// Above 0 on purpose of the tests in OnPause and FadeIn, which take a volume of exactly 0 for
// muted.
constexpr float kSilence = 0.01f;
constexpr double kSecondsUntilMusicReturns = 2;

}  // namespace

void Audio::OnCreate() {
    backgroundSource_ = &Object().Add<Engine::AudioSource>();
    interfaceSource_ = &Object().Add<Engine::AudioSource>();
    Reload();
    if (IsMusicAllowed()) SetVolume(maxVolume_);
}

void Audio::Reload() {
    std::string text = getExternalCatalog ? getExternalCatalog() : "";
    if (!text.empty()) {
        useExternalAudio_ = true;
    } else {
        text = Global<Engine::Resources>().ReadText("Sounds/sounds", "json").value_or("");
    }
    // The catalogue exists before the text is parsed, so text that is no JSON object leaves it
    // empty and OnUpdate can still look into it.
    soundsByCategory_.emplace();
    // Indices and clips belong to the former catalogue; an old index could lie beyond the end of a
    // new list.
    lastIndices_.clear();
    clips_.clear();
    const auto json = ParseJson(text);
    if (!json.is_object()) return;
    for (const auto& [category, names] : json.items()) {
        std::vector<std::string>& list = (*soundsByCategory_)[category];
        for (const auto& name : names) {
            if (name.is_string()) list.push_back(name.get<std::string>());
        }
    }
}

// --- One sound

void Audio::PlayOneOfCategory(const std::string& category) {
    if (soundsByCategory_) PlayOne(category, true);
}

void Audio::PlayOneMusicOfCategory(const std::string& category) {
    if (soundsByCategory_) PlayOne(category, false);
}

// PlayClick comes here directly and so logs the error when there is no catalogue; the two
// functions above stay silent.
void Audio::PlayOne(const std::string& category, bool oneShot) {
    if (!soundsByCategory_) {
        return Engine::Log::Error("Cant play " + category + " audio, sounds json doesnt exist");
    }
    const auto found = soundsByCategory_->find(category);
    if (found == soundsByCategory_->end() || found->second.empty()) return;
    const int count = static_cast<int>(found->second.size());
    const auto last = lastIndices_.find(category);
    const bool isFirst = count == 1 || last == lastIndices_.end();
    // No name follows itself unless it is the only one. With 3 names and 1 played last, the draw
    // is 0 or 1, and the 1 is moved up to 2.
    int index = random_.Next(isFirst ? count : count - 1);
    if (!isFirst && index >= last->second) ++index;
    lastIndices_[category] = index;
    PlaySound(category + "/" + found->second[static_cast<std::size_t>(index)], oneShot);
}

void Audio::PlaySound(const std::string& name, bool oneShot) {
    if (!oneShot) {
        if (IsMusicAllowed()) StartRoutine(LoadMusic(name));
        return;
    }
    const float volume = InterfaceVolume();
    if ((isSoundsOn && !isSoundsOn()) || volume == 0 || !interfaceSource_) return;
    const auto known = clips_.find(name);
    // A clip that came back null is kept as well, so it is not loaded again until Reload empties
    // the cache.
    lastSound_ = known != clips_.end() ? known->second : clips_.emplace(name, Load(name)).first->second;
    // The volume cannot be 0 here, because of the return above. At 0.5 the default scale is 0.15 /
    // 0.5 = 0.3; a custom volume is passed on undivided.
    if (lastSound_) interfaceSource_->PlayOnce(lastSound_, customVolume ? customVolume() : kVolumeScale / volume);
}

Audio::Clip Audio::Load(const std::string& name) {
    if (!useExternalAudio_) return AudioClip::FromResource("Sounds/" + name);
    const auto archive = getExternalAssetBundle ? getExternalAssetBundle() : nullptr;
    // The archive is searched without the category: "Buttons/Click1" is looked up as "Click1". A
    // name without a slash is used whole, as npos + 1 is 0.
    const std::string* sound = archive ? archive->Find(name.substr(name.rfind('/') + 1)) : nullptr;
    return sound ? AudioClip::FromWav(*sound) : nullptr;
}

// --- Music

Engine::Routine Audio::LoadMusic(std::string name) {
    // While this is set, StartPlaying does not begin another load.
    musicIsLoading_ = true;
    // The worker and the routine share ownership, so the worker can still write its result if the
    // routine has gone. The flag is set after the clip, so whoever reads true also sees the clip.
    const auto loaded = std::make_shared<std::pair<Clip, std::atomic<bool>>>();
    if (useExternalAudio_) {
        loaded->first = Load(name);
        loaded->second = true;
    } else {
        Global<Engine::ThreadPool>().Run([loaded, name] {
            Engine::Log::Guard("Audio.LoadMusic", [&] { loaded->first = AudioClip::FromResource("Sounds/" + name); });
            // Set whether or not there is a clip; otherwise the routine would go on waiting and
            // musicIsLoading_ would stay true.
            loaded->second = true;
        });
    }
    co_await Engine::Until([&] { return loaded->second.load(); });
    // The source is tested after the wait, as it may have gone in the meantime.
    if (backgroundSource_) {
        backgroundSource_->SetClip(loaded->first);
        backgroundSource_->Play();
    }
    playerStoppedTime_ = 0;
    musicIsLoading_ = false;
}

void Audio::OnUpdate() {
    if (!backgroundSource_) return;
    const auto frameTime = static_cast<float>(Global<Engine::Clock>().FrameTime());
    const bool isAllowed = IsMusicAllowed();
    if (isAllowed && !backgroundSource_->IsPlaying()) {
        const auto music = soundsByCategory_->find(backgroundMusicName);
        const bool hasMusic = music != soundsByCategory_->end() && !music->second.empty();
        // With frames of 0.08 seconds, the silence adds up to 0.08 and 0.16, and the third frame
        // reaches 0.24 and starts a piece.
        if (hasMusic && playerStoppedTime_ + frameTime >= kPause) {
            playerStoppedTime_ = 0;
            StartPlaying();
        } else {
            playerStoppedTime_ += frameTime;
        }
    } else if (!isAllowed && backgroundSource_->IsPlaying() && !volumeFade_.Processing()) {
        // Reached only while no fade is running, so the fade out is not begun anew in each frame.
        StopPlaying();
    }
    if (volumeFade_.Processing()) {
        SetVolume(volumeFade_.Update(frameTime));
        // The flag tells a fade out from a fade in, after which the music plays on. Taking it also
        // clears it for the next fade.
        if (!volumeFade_.Processing() && std::exchange(stopsAfterFade_, false)) {
            // The fade has left the volume at kSilence, where the next piece must not start.
            SetVolume(maxVolume_);
            StopMusic();
        }
    }
    // Time during which music is not allowed does not count towards the pause.
    if (!isAllowed) playerStoppedTime_ = 0;
}

void Audio::StartPlaying() {
    stopsAfterFade_ = false;
    volumeFade_.StopAnimation();
    SetVolume(maxVolume_);
    if (!musicIsLoading_ && playMusicAutomatically) PlayOneMusicOfCategory(backgroundMusicName);
}

void Audio::StopPlaying() {
    Fade(Volume(), kSilence);
    // Set after the call, because Fade clears it.
    stopsAfterFade_ = true;
}

void Audio::Fade(float from, float to) {
    stopsAfterFade_ = false;
    // The target is passed before the start, the other way round than in Fade.
    volumeFade_.StartAnimation(to, from, MathLib::Curve::NonLinear, kFadeTime);
}

void Audio::OnPause(bool paused) {
    if (paused) {
        SetVolume(0);
    } else if (Volume() == 0) {
        StartRoutine(FadeIn());
    }
}

Engine::Routine Audio::FadeIn() {
    co_await Engine::Seconds{kSecondsUntilMusicReturns};
    // Tested again, since SetVolume or an earlier FadeIn may have raised the volume during the
    // wait.
    if (Volume() == 0) Fade(0, maxVolume_);
}

void Audio::StopMusic() {
    if (backgroundSource_) backgroundSource_->Stop();
}

void Audio::StopSound() {
    if (interfaceSource_) interfaceSource_->Stop();
}

// --- Volumes

void Audio::SetMaxVolume(float volume) {
    // The source keeps its present volume until the next SetVolume. With a limit of 0.5,
    // SetVolume(0.8) then gives 0.5.
    maxVolume_ = std::clamp(volume, 0.0f, 1.0f);
}

float Audio::Volume() const {
    return backgroundSource_ ? backgroundSource_->Volume() : 0;
}

void Audio::SetVolume(float volume) {
    if (backgroundSource_) backgroundSource_->SetVolume(std::clamp(volume, 0.0f, maxVolume_));
}

float Audio::InterfaceVolume() const {
    // Without a source this is 0, at which PlaySound returns early.
    return interfaceSource_ ? interfaceSource_->Volume() : 0;
}

void Audio::SetInterfaceVolume(float volume) {
    // Unlike the music, this is not held to maxVolume_.
    if (interfaceSource_) interfaceSource_->SetVolume(volume);
}

}  // namespace Tovu
