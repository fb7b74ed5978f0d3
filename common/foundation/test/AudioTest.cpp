/*
 * Tests the choice of sounds, sounds from an archive, the volume limits and the fading of the
 * music. The tests put an Audio component into the scene and steer it through its callbacks, then
 * run frames of a fixed length so that fades take a known number of steps. WaitFor() stands where
 * the music may need an unknown number of frames to start.
 */
#include "common/foundation/sound/Audio.h"

#include <set>

#include "common/foundation/test/Fixture.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"

namespace Tovu {
namespace {

using Engine::Global;

class AudioServiceTest : public ServicesTest {
protected:
    AudioServiceTest() { Global<Engine::Clock>().SetFixedStep(0.05); }

    Audio& Start(const std::string& list) {
        // The list and the resource folder are set up before the component is added, so that it
        // finds them from its start.
        EXPECT_TRUE(Engine::Files::MakeFolder(data_ / "resources/Sounds"));
        EXPECT_TRUE(Engine::Files::Write(data_ / "resources/Sounds/sounds.json", list));
        Global<Engine::Folders>().SetBuiltInResources(data_ / "resources");
        return Global<Engine::Scene>().Add("Audio").Add<Audio>();
    }
    static void Run(double seconds) {
        // Turns seconds into frames of 0.05 seconds: 0.6 makes about 12 of them.
        for (int i = 0; i < seconds / 0.05; ++i) Frame();
    }
};

TEST_F(AudioServiceTest, NoSoundComesTwiceInARow) {
    Audio& audio = Global<Engine::Scene>().Add("Audio").Add<Audio>();
    int played = 0;
    // The comma counts the call and then returns 0.1 as the volume, so the counter shows how many
    // sounds got as far as playing.
    audio.customVolume = [&] { return ++played, 0.1f; };  // asked for each sound
    std::set<std::shared_ptr<const Engine::AudioClip>> heard;
    for (int i = 0; i < 1000; ++i) {
        const auto last = audio.LastSound();
        audio.PlayClick();
        ASSERT_NE(audio.LastSound(), last);
        heard.insert(audio.LastSound());
    }
    EXPECT_EQ(heard.size(), 3u);
    played = 0;
    audio.PlayOneOfCategory("Stars");
    audio.PlayOneOfCategory("Trees");
    // Of the two categories just one leads to a sound. Below, the count stays at 1, since neither
    // switched-off sounds nor an interface volume of 0 ask for a custom volume.
    EXPECT_EQ(played, 1);
    audio.isSoundsOn = [] { return false; };
    audio.PlayClick();
    audio.isSoundsOn = nullptr;
    audio.SetInterfaceVolume(0);
    audio.PlayClick();
    EXPECT_EQ(played, 1);
}

TEST_F(AudioServiceTest, SoundsMayComeWithAnArchive) {
    Audio& audio = Global<Engine::Scene>().Add("Audio").Add<Audio>();
    const auto click = Global<Engine::Resources>().Read("Sounds/Buttons/Click1", "wav");
    const auto archive = Engine::ResourceArchive::Open(Engine::ResourceArchive::Pack({{"gong.wav", click.value()}}));
    // The catalog names the clip without its ".wav", and the 7 shows that an entry which is no
    // text does not spoil the rest.
    audio.getExternalCatalog = [] { return R"({"Bells": ["gong", 7]})"; };
    audio.getExternalAssetBundle = [&] { return archive; };
    audio.SetExternalAudio();
    audio.PlayClick();
    EXPECT_FALSE(audio.LastSound()) << "only what the archive lists";
    audio.PlayOneOfCategory("Bells");
    EXPECT_TRUE(audio.LastSound());
}

TEST_F(AudioServiceTest, VolumesStayBelowTheirCeiling) {
    Audio& audio = Start("{}");
    audio.SetMaxVolume(0.5f);
    audio.SetVolume(2);
    EXPECT_EQ(audio.Volume(), 0.5f);
    // The ceiling itself is limited to 1, so 1.5 becomes 1.
    audio.SetMaxVolume(1.5f);
    EXPECT_EQ(audio.MaxVolume(), 1);
}

TEST_F(AudioServiceTest, MusicFadesAndComesBack) {
    Audio& audio = Global<Engine::Scene>().Add("Audio").Add<Audio>();
    bool isOn = true;
    audio.isMusicOn = [&] { return isOn; };
    auto& music = *audio.Object().Get<Engine::AudioSource>();
    EXPECT_FALSE(music.IsPlaying());
    ASSERT_TRUE(WaitFor([&] { return music.IsPlaying(); }));
    isOn = false;
    // After 0.6 seconds the fade is under way: still playing, but quieter. By 1.3 seconds the
    // music has stopped and the volume is back at 1, ready for the next start.
    Run(0.6);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_LT(audio.Volume(), 0.9f);
    Run(0.7);
    EXPECT_FALSE(music.IsPlaying());
    EXPECT_EQ(audio.Volume(), 1);
    isOn = true;
    ASSERT_TRUE(WaitFor([&] { return music.IsPlaying(); }));

    Global<Engine::Scene>().Pause(true);
    // A pause silences at once, without a fade. After it the volume stays at 0 for at least 1.9
    // seconds and is full again by 3.2.
    EXPECT_EQ(audio.Volume(), 0);
    Global<Engine::Scene>().Pause(false);
    Run(1.9);
    EXPECT_EQ(audio.Volume(), 0);
    Run(1.3);
    EXPECT_EQ(audio.Volume(), 1);
    Run(16);  // the piece ends and the next one begins
    EXPECT_TRUE(WaitFor([&] { return music.IsPlaying(); }));
}

}  // namespace
}  // namespace Tovu
