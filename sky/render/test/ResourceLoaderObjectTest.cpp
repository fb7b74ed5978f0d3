/*
 * Checks the components that load the levels of a resource for an object in the scene and show
 * them there. A test sets the level in needed, calls LoadResources, turns frames until nothing is
 * loading, and then compares what the object shows with the text in told, where the callbacks
 * write each success and failure in order. Level 0 is the coarsest, and higher numbers are finer.
 * Several tests unload or change the level before the first answer has come, so the order of their
 * calls and frames is what they are about.
 */
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "sky/render/resources/LodResourceCache.h"
#include "sky/render/resources/LodResourceLoaderObject.h"
#include "sky/render/resources/TemplateResourceLoaderObject.h"
#include "sky/render/test/ResourcesFixture.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::MeshRenderer;
using Engine::SceneObject;

class ResourceLoaderObjectTest : public ResourcesTest {
protected:
    // Only levels 0 and 2 exist, so a request for another level has to make do with a lower one.
    // The loader puts the folder into the path itself: "Planets/Earth" becomes
    // "Planets/Main/Earth02".
    ResourceLoaderObjectTest() {
        for (const std::string level : {"00", "02"}) {
            WriteFile("shipped/Levels/Planets/Mesh/Default" + level + ".pack", MeshArchive("Default" + level));
            WriteFile("shipped/Levels/Planets/Main/Earth" + level + ".pack", TextureArchive("Earth" + level));
        }
    }

    template <class Loader>
    void Watch(Loader& loaderObject) {
        // The level is read from the fixture each time it is asked for, so a test may change
        // needed after this call.
        loaderObject.NeededLOD = [this] { return needed; };
        // A finished level 2 adds "+2 " and a failed one "-2 ". The number is the one the
        // component reports, which need not be the level it shows.
        loaderObject.LoadingComplete = [this](int lod) { told += "+" + std::to_string(lod) + " "; };
        loaderObject.LoadingFailed = [this](int lod) { told += "-" + std::to_string(lod) + " "; };
    }
    LodResourceLoaderObject& AddGlobe() {
        auto& globe = Global<Engine::Scene>().Add("globe").Add<LodResourceLoaderObject>();
        globe.shaders = {"Globe", "", ""};
        globe.meshPath = "Planets/Default";
        globe.texturesPath = "Planets/Earth";
        Watch(globe);
        return globe;
    }
    static void Load(BaseResourceLoaderObject& loaderObject) {
        loaderObject.LoadResources();
        WaitFor([&] { return !loaderObject.IsLoading(); });
        // Tells a load that has ended from a wait that gave up.
        EXPECT_FALSE(loaderObject.IsLoading());
    }

    int needed = 0;
    std::string told;
};

TEST_F(ResourceLoaderObjectTest, KeepsABetterLevelThanTheOneThatCame) {
    LodResourceLoaderObject& globe = AddGlobe();
    needed = 2;
    Load(globe);
    EXPECT_TRUE(globe.IsReady());
    EXPECT_EQ(globe.LodMesh()->Lod(), 2);
    const auto& renderer = *globe.Object().Get<MeshRenderer>();
    EXPECT_EQ(renderer.SharedMesh(), globe.LodMesh()->Asset());
    EXPECT_EQ(renderer.SharedMaterial(), globe.LodMaterial()->Asset());

    std::filesystem::remove(data_ / "shipped/Levels/Planets/Mesh/Default02.pack");
    // With the file gone and the cache empty, level 0 is the only mesh left to find when 4 is
    // wanted. It is worse than the 2 already shown, so the 2 stays, though the load counts as
    // complete for level 4.
    Global<LodResourceCache>() = {};
    needed = 4;
    Load(globe);
    EXPECT_EQ(globe.LodMesh()->Lod(), 2);
    // Now the coarse level is what is wanted, and so it does replace the finer one.
    needed = 0;
    Load(globe);
    EXPECT_EQ(globe.LodMesh()->Lod(), 0);
    EXPECT_EQ(told, "+2 +4 +0 ");
}

TEST_F(ResourceLoaderObjectTest, ShowsEachPartAsItComesWhenTheyAreNotSynced) {
    LodResourceLoaderObject& globe = AddGlobe();
    globe.meshAndMaterialAreNotSynced = true;
    std::string parts;
    globe.MeshLoaded = [&](int lod) { parts += "m" + std::to_string(lod); };
    globe.MaterialLoaded = [&](int lod) { parts += "t" + std::to_string(lod); };
    needed = 2;
    Load(globe);
    // Mesh and material are loaded apart from each other, so either may come first.
    EXPECT_TRUE(parts == "m2t2" || parts == "t2m2") << parts;
    EXPECT_EQ(globe.Object().Get<MeshRenderer>()->SharedMesh(), globe.LodMesh()->Asset());

    globe.texturesPath = "Planets/Nothing";
    globe.shaders = {"Nobody"};
    needed = 0;
    Load(globe);
    // Neither the pictures nor the shader exist, so the load fails as a whole.
    EXPECT_EQ(told, "+2 -0 ");
    EXPECT_TRUE(globe.IsReady());  // what was there stays

    LodResourceLoaderObject& kept = AddGlobe();
    kept.meshAndMaterialAreNotSynced = true;
    kept.SetCacheZeroLodIsEnabled(true);
    Load(kept);
    kept.UnloadResources();
    // Set only after the first load, and it overwrites the text instead of adding to it, so parts
    // holds just what the next call shows.
    kept.MaterialLoaded = [&](int lod) { parts = "t" + std::to_string(lod); };
    needed = 2;
    // No frame is turned before the check: level 0 must come out of the cache within this call,
    // while level 2 is still on its way.
    kept.LoadResources();
    EXPECT_EQ(parts, "t0") << "the coarse one shows until the other comes";
}

TEST_F(ResourceLoaderObjectTest, ALevelThatIsNotWantedAnyMoreDoesNotCome) {
    LodResourceLoaderObject& globe = AddGlobe();
    needed = 2;
    globe.LoadResources();
    needed = 0;
    Load(globe);
    // Gives an answer for level 2 some more frames in which it could wrongly arrive.
    Settle();
    EXPECT_EQ(told, "+0 ");
    EXPECT_EQ(globe.LodMesh()->Lod(), 0);
    EXPECT_EQ(globe.LodMaterial()->Lod(), 0);
}

TEST_F(ResourceLoaderObjectTest, UnloadingFreesWhatNobodyElseUses) {
    LodResourceLoaderObject& globe = AddGlobe();
    Load(globe);
    // A weak pointer does not keep the mesh alive, so it expires as soon as the last owner lets
    // go.
    std::weak_ptr<Engine::Mesh> mesh = globe.LodMesh()->Asset();
    globe.UnloadResources();
    Settle();
    EXPECT_TRUE(mesh.expired());

    globe.SetCacheZeroLodIsEnabled(true);
    Load(globe);
    mesh = globe.LodMesh()->Asset();
    globe.UnloadResources();
    Settle();
    EXPECT_FALSE(globe.IsReady());
    EXPECT_EQ(globe.Object().Get<MeshRenderer>()->SharedMaterial(), nullptr);
    // The object shows nothing any more, but level 0 is still kept, which is why the next load
    // needs no frame.
    EXPECT_FALSE(mesh.expired());
    globe.LoadResources();  // back at once
    EXPECT_TRUE(globe.IsReady());

    globe.SetCacheZeroLodIsEnabled(false);
    globe.UnloadResources();
    Settle();
    EXPECT_TRUE(mesh.expired());
    EXPECT_FALSE(Global<LodResourceCache>().HasResource<Engine::Texture>("Planets/Main/Earth", 0));

    // What comes after it was unloaded is not shown.
    globe.LoadResources();
    globe.UnloadResources();
    WaitFor([&] { return !globe.IsLoading(); });
    EXPECT_EQ(globe.Object().Get<MeshRenderer>()->SharedMaterial(), nullptr);
    Settle();

    // One that dies while it loads hears of nothing.
    told.clear();
    globe.LoadResources();
    // The reference globe must not be used after this, so the lines below ask only the loader and
    // told. The wait gives the request time to be answered, and the answer must not reach the
    // callbacks.
    globe.Object().Destroy();
    Settle();
    WaitFor([&] { return !loader.IsProcessingEnqueuedLoads(); });
    EXPECT_EQ(told, "");
}

TEST_F(ResourceLoaderObjectTest, MakesAnObjectFromATemplate) {
    Global<Engine::Templates>().Register("Templates/Probe01", [](SceneObject& object) { object.AddChild("dish"); });
    auto& probe = Global<Engine::Scene>().Add("probe").Add<TemplateResourceLoaderObject>();
    probe.sourcePath = "Templates/Probe";
    Watch(probe);
    needed = 1;
    Load(probe);
    ASSERT_TRUE(probe.IsReady());
    // The object made from the template has the dish as its child, and is itself the one child of
    // the probe.
    EXPECT_EQ(probe.LodSceneObject()->ChildCount(), 1);
    EXPECT_EQ(probe.Object().ChildCount(), 1);

    probe.UnloadResources();
    Settle();
    EXPECT_EQ(probe.Object().ChildCount(), 0);
    // Unloaded on its way: refused, and asked for again the next time.
    probe.LoadResources();
    probe.UnloadResources();
    WaitFor([&] { return !probe.IsLoading(); });
    EXPECT_FALSE(probe.IsReady());
    Load(probe);
    EXPECT_TRUE(probe.IsReady());
    // The "--1 " in the middle is a failure reported with level -1, which is how a load ends that
    // was unloaded on its way.
    EXPECT_EQ(told, "+1 --1 +1 ");

    // Another level takes the place of the one that is there, and whoever changes his mind twice gets what he wants.
    Global<Engine::Templates>().Register("Templates/Probe02", [](SceneObject&) {});
    needed = 2;
    probe.LoadResources();
    // Unloading and loading again before a frame turns must still end with level 2. Its template
    // adds no child, so a count of 0 tells it from level 1, and the probe must not be left with
    // both.
    probe.UnloadResources();
    Load(probe);
    Settle();
    ASSERT_TRUE(probe.IsReady());
    EXPECT_EQ(probe.LodSceneObject()->ChildCount(), 0);
    EXPECT_EQ(probe.Object().ChildCount(), 1);
}

}  // namespace
}  // namespace Tovu::Sky
