/*
 * Checks the way of a sound from WAV bytes to its end, through AudioClip, AudioMixer and
 * AudioSource. The mixer is driven by hand, one buffer after another, so that single samples can
 * be worked out. The last test moves the clock by fixed steps and relies on AudioOutput skipping
 * the time of each frame, with no device.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

using namespace std::string_literals;

std::shared_ptr<const AudioClip> Tone(float level, double seconds) {
    return std::make_shared<const AudioClip>(
        std::vector<float>(2 * static_cast<std::size_t>(seconds * AudioClip::kRate), level));
}

// Half a second of one side with 8 bits, 8000 times a second.
std::string Wav(char sample) {
    // The suffix s keeps the zero bytes; a string made from a plain literal would end at the first
    // one.
    return "RIFF\xC4\x0F\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1F\0\0\x40\x1F\0\0\x01\0\x08\0data\xA0\x0F\0\0"s +
           std::string(4000, sample);
}

TEST(AudioClip, ReadsWavSounds) {
    // With 8 bits silence is 128, so C0, which is 192, gives (192 - 128) / 128 = 0.5.
    const auto clip = AudioClip::FromWav(Wav('\xC0'));
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Seconds(), 0.5, 0.001);
    // A quarter of a second in, left and then right: the one side of the file has to come out on
    // both.
    EXPECT_NEAR(clip->Samples()[24000], 0.5, 0.01);
    EXPECT_NEAR(clip->Samples()[24001], 0.5, 0.01);
    EXPECT_EQ(AudioClip::FromWav("no sound"), nullptr);
    EXPECT_EQ(AudioClip::FromWav(""), nullptr);
    EXPECT_EQ(AudioClip::FromWav(Wav(0).substr(0, 40) + "\0\0\0\0"s), nullptr);  // no samples
    EXPECT_EQ(AudioClip::FromWav(Wav(0).substr(0, 40) + "\x01\0\0\0\x80"s), nullptr);
    std::string large = Wav(0);
    large[43] = '\x7F';  // two gigabytes, it says
    EXPECT_EQ(AudioClip::FromWav(large), nullptr);
    std::string slow = Wav(0);
    slow.replace(24, 4, "\x01\0\0\0"s);  // one sample a second
    EXPECT_EQ(AudioClip::FromWav(slow), nullptr);
}

TEST(AudioMixer, AddsUpWithTheVolumes) {
    AudioMixer mixer;
    const auto a = std::make_shared<AudioMixer::Channel>();
    const auto b = std::make_shared<AudioMixer::Channel>();
    a->volume = 0.5f;
    std::vector<float> samples(960);  // 10 ms
    mixer.Play(a, Tone(0.8f, 0.025), 0.25f);
    mixer.Play(b, Tone(0.4f, 1), 1);
    mixer.Mix(samples);
    // 0.8 * 0.25 * 0.5 = 0.1 from the first voice and 0.4 from the second.
    EXPECT_FLOAT_EQ(samples[500], 0.5f);
    b->volume = 0;
    mixer.Mix(samples);
    EXPECT_NEAR(samples[480], 0.3f, 1e-5);  // half way down
    mixer.Mix(samples);
    EXPECT_FLOAT_EQ(samples[479], 0.1f);
    // The first tone has 2400 samples: two mixes took 1920, so it ends after 480 more.
    EXPECT_FLOAT_EQ(samples[480], 0);
    EXPECT_EQ(a->voices, 0);
    EXPECT_EQ(b->voices, 1);
    b->isStopped = true;
    a->volume = 1;
    mixer.Play(a, Tone(0.7f, 1), 1);
    mixer.Play(a, Tone(0.7f, 1), 1);
    mixer.Mix(samples);
    // Twice 0.7 is 1.4, cut to 1.
    EXPECT_EQ(samples[0], 1);
    EXPECT_EQ(b->voices, 0);
}

TEST(AudioSource, EndsAfterItsLengthWithNobodyListening) {
    Global<Clock>().SetFixedStep(0.1);
    SceneObject& object = Global<Scene>().Add("Sound");
    AudioSource& source = object.Add<AudioSource>();
    const auto frame = [] {
        Global<Clock>().NextFrame();
        Global<Scene>().BeginFrame();
    };
    source.Play();
    EXPECT_FALSE(source.IsPlaying());  // no clip yet
    source.SetClip(Tone(1, 0.15));
    source.Play();
    // The clip lasts 0.15 seconds: the first frame of 0.1 leaves some of it, the second ends it.
    frame();
    EXPECT_TRUE(source.IsPlaying());
    frame();
    EXPECT_FALSE(source.IsPlaying());
    source.PlayOnce(Tone(1, 10));
    EXPECT_TRUE(source.IsPlaying());
    source.SetVolume(0.25f);
    object.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    // Stop gives the source a new channel, which takes over the volume.
    EXPECT_EQ(source.Volume(), 0.25f);
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
    ResetGlobals();
}

}  // namespace
}  // namespace Engine
