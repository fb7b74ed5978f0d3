/*
 * Checks Santa as he flies through the scene: his bells, which silence the music while he is
 * selected, and the sparks he leaves behind. SetUp registers a host that owns his state and an
 * audio service that remembers the volume, and both must be there before he is built. Fly then
 * moves the state and turns a frame, again and again, so that his components see each new place.
 * Whether he is selected is a flag that the tests switch between flights.
 */
#include "common/foundation/sound/IAudio.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/render/test/BodyFixture.h"
#include "sky/render/travellers/SantaSceneObject.h"
#include "sky/render/travellers/SantaTemplate.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;

// Makes no sound. Only the volume is kept, so a test can see how the bells turn the music down and
// back up from 0.7.
struct Music : Engine::Component, IAudio {
    float volume = 0.7f;
    void PlayClick() override {}
    void PlayOneOfCategory(const std::string&) override {}
    void PlayOneMusicOfCategory(const std::string&) override {}
    void StopMusic() override {}
    void StopSound() override {}
    float Volume() const override { return volume; }
    void SetVolume(float value) override { volume = value; }
    float InterfaceVolume() const override { return 1; }
    void SetInterfaceVolume(float) override {}
    void SetExternalAudio() override {}
};

class SantaTest : public BodyTest {
protected:
    struct Host : Engine::Component, ISantaObjects {
        // Written with its namespace because the method Santa below hides the type of that name
        // within this struct.
        Sky::Santa santa;
        Sky::Santa& Santa() override { return santa; }
    };

    void SetUp() override {
        // Has to come first, as the objects below are added to the scene it prepares.
        BodyTest::SetUp();
        host = &Root().AddChild("host").Add<Host>();
        audio = &Root().AddChild("audio").Add<Music>();
        ServiceInitializer::RegisterInstance<ISantaObjects>(host);
        ServiceInitializer::RegisterInstance<IAudio>(audio);
        // The host of the base class is meant, which the member of the same name hides here. The
        // flag is read at each call, so a test can change the selection in flight.
        BodyTest::host.GetSelectedObject = [this] { return isSelected ? &host->santa : nullptr; };
    }
    SceneObject& Build() {
        SceneObject& object = Root().Instantiate(BuildSanta, "");
        const auto* loader = object.Get<TemplateResourceLoaderObject>();
        // The template is loaded over some frames, and until then there is nothing of him to test.
        RunUntil([&] { return loader->IsReady(); });
        return object;
    }
    void Fly(float seconds) {
        // Ten steps stand for a second: 1.5 gives 15 frames. Anything above zero gives at least
        // one, so 1 / 60 is a single frame.
        for (int i = 0; static_cast<float>(i) < seconds * 10; ++i) {
            host->santa.Update({0, 0, 50}, {}, viewer);
            RunFrames(1);
        }
    }

    Host* host = nullptr;
    Music* audio = nullptr;
    bool isSelected = false;
};

TEST_F(SantaTest, TheMusicComesBackHoweverHisBellsEnd) {
    // Also marks the cases in which the bells must have fallen silent by themselves before the end
    // comes.
    constexpr float kAllBells = 8;  // seconds, longer than they ring
    const struct {
        const char* name;
        float seconds;
        std::function<void(SceneObject&)> end;
    } cases[] = {
        {"left while they ring", 1, [this](SceneObject&) { isSelected = false; }},
        {"left in the first moment", 0.2f, [this](SceneObject&) { isSelected = false; }},
        {"left when they are silent", kAllBells, [this](SceneObject&) { isSelected = false; }},
        {"he goes while they ring", 1, [](SceneObject& object) { object.SetActive(false); }},
        {"he is gone for good", kAllBells, [](SceneObject& object) { object.Destroy(); }},
    };
    for (const auto& [name, seconds, end] : cases) {
        SceneObject& object = Build();
        const Engine::Ref<Engine::AudioSource> bells = object.Get<Engine::AudioSource>();
        isSelected = true;
        Fly(seconds);
        EXPECT_EQ(bells->IsPlaying(), seconds < kAllBells) << name;
        // After two frames the music has only begun to fade, so it need only be below 0.7. After a
        // second it must be as good as silent, and it stays so when the bells are over but he is
        // still selected.
        EXPECT_LT(audio->Volume(), seconds < 1 ? 0.7f : 0.001f) << name;
        // In the last two cases he stays selected, so the music must come back because he is gone
        // and not because the selection changed.
        end(object);
        Fly(1);
        // Compared exactly: the volume has to return to the value it had, not just near it.
        EXPECT_EQ(audio->Volume(), 0.7f) << name;
        // The reference is tested first because destroying the object takes the source with it.
        EXPECT_FALSE(bells && bells->IsPlaying()) << name;
        isSelected = false;
    }
}

TEST_F(SantaTest, IsQuietWhereSoundsAreOff) {
    audio->isSoundsOn = [] { return false; };
    SceneObject& object = Build();
    isSelected = true;
    Fly(1);
    EXPECT_FALSE(object.Get<Engine::AudioSource>()->IsPlaying());
    // With no bells to hear, the music must not be turned down for them.
    EXPECT_EQ(audio->Volume(), 0.7f);
    EXPECT_GT(host->santa.Boost(), 1) << "but he hurries on";
}

TEST_F(SantaTest, LeavesSparksWhereHeWas) {
    SceneObject& object = Build();
    const Sparks& trail = *object.GetBelow<Sparks>();
    Fly(3);
    const int usual = trail.Count();
    EXPECT_GT(usual, 20);
    isSelected = true;
    Fly(1.5f);
    // The flight before took 30 frames and this one 15. At the old rate there could be at most one
    // and a half times as many sparks, so twice as many needs more speed.
    EXPECT_GT(trail.Count(), 2 * usual) << "he is faster";
    const Engine::Mesh& mesh = trail.Object().Get<Engine::MeshRenderer>()->GetMesh();
    // The positions run from the oldest spark to the newest and are local to the trail, so they
    // are turned into world positions before they are compared with his.
    const Engine::Vector3 oldest = trail.Object().LocalToWorld().Point(mesh.Positions().front());
    EXPECT_GT(Length(oldest - object.Position()), 5);
    // The trail has no gap: each frame adds to it.
    const auto newest = [&] {
        return Length(trail.Object().LocalToWorld().Point(mesh.Positions().back()) - trail.Object().Position());
    };
    for (int frame = 0; frame < 60; ++frame) {
        Fly(1 / 60.0f);
        // The newest spark must be near him in each single frame: when the oldest point is 10
        // away, it has to be closer than 0.5. The oldest point was taken once, before the loop,
        // while his position is read anew.
        EXPECT_LT(newest(), Length(oldest - object.Position()) / 20) << frame;
    }
}

TEST_F(SantaTest, StaysAwayWithoutAHost) {
    // Only the registration goes. The host itself stays in the scene, so Fly can still use it.
    ServiceInitializer::UnregisterInstance(host);
    const SceneObject& object = Root().Instantiate(BuildSanta, "");
    EXPECT_FALSE(object.Get<TemplateResourceLoaderObject>()->IsLoading()) << "nobody would say where the sleigh is";
    Fly(1);
    EXPECT_EQ(object.ChildCount(), 0);
    EXPECT_FALSE(object.Parent()->Find("SantaWorldSpace"));
}

}  // namespace
}  // namespace Tovu::Sky
