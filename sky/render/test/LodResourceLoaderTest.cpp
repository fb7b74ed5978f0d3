#include "sky/render/resources/LodResourceLoader.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "sky/render/resources/ArchivedParts.h"
#include "sky/render/resources/AssetBundleLoader.h"
#include "sky/render/resources/BuiltInResourcesLoader.h"
#include "sky/render/resources/LodResourceCache.h"
#include "sky/render/resources/LodResourceLoaderExtensions.h"
#include "sky/render/resources/RefCounting.h"
#include "sky/render/test/ResourcesFixture.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::Material;
using Engine::Mesh;
using Engine::SceneObject;
using Engine::Texture;
using Helper = LodResourceLoaderHelper;
using Source = ResourceSourceType;

class LodResourceLoaderTest : public ResourcesTest {
protected:
    static LodResourceCache& Cache() { return Global<LodResourceCache>(); }
};

// --- Names

TEST_F(LodResourceLoaderTest, NamesAResourceInEachPlace) {
    const std::string shipped = data_ / "shipped";
    const std::string data = data_.Path();
    // A level is appended as two digits. Archive paths then put a folder for the kind before the
    // last part, so Planets/Earth03 becomes Planets/Mesh/Earth03; for textures the slot's name,
    // such as Night, already is that folder.
    const std::string earth = Helper::CombineNameWithLOD("Planets/Earth", 3);
    const std::string night = Helper::CombineMaterialTextureName("Planets/Earth", "Night");
    loader.helper.defaultServerPrefix = "https://files.example";
    EXPECT_EQ(earth, "Planets/Earth03");
    EXPECT_EQ(Helper::GetAssetBundleStreamingAssetsPath(earth, ResourceKind::Mesh),
              shipped + "/Levels/Planets/Mesh/Earth03.pack");
    EXPECT_EQ(loader.helper.GetAssetBundleServerUri(earth, ResourceKind::Mesh),
              "https://files.example/AssetBundles/Planets/Mesh/Earth03");
    EXPECT_EQ(Helper::GetAssetBundleInPersistentDataPath(earth, ResourceKind::Mesh),
              data + "/Planets/Mesh/Earth03.pack");
    EXPECT_EQ(Helper::GetAssetBundleInPersistentDataPath(earth, ResourceKind::SceneObject),
              data + "/Planets/Template/Earth03.pack");
    EXPECT_EQ(Helper::GetAssetBundleStreamingAssetsPath(Helper::CombineNameWithLOD(night, 3), ResourceKind::Texture),
              shipped + "/Levels/Planets/Night/Earth03.pack");
    // Raw files carry no level, and without an extension of their own they get pvr.
    EXPECT_EQ(loader.helper.GetFileStreamingAssetsPath(night, {}), shipped + "/Levels/Planets/Night/Earth.pvr");
    EXPECT_EQ(loader.helper.GetFileServerUri(night, {}), "https://files.example/Planets/Night/Earth.pvr");
    EXPECT_EQ(loader.helper.GetFileInPersistentDataPath(night, "dds"), data + "/Planets/Night/Earth.dds");

    EXPECT_EQ(Helper::CombineNameWithLOD("Earth", {}), "Earth");
    EXPECT_EQ(Helper::CombineNameWithLOD("Earth", 0), "Earth00");
    EXPECT_EQ(Helper::CombineNameWithLOD("Earth", 12), "Earth12");
    // The extension is dropped when a folder is put in.
    EXPECT_EQ(Helper::InsertItemBeforeLast("Earth.x", "Mesh"), "Mesh/Earth");
    // The size doubles with each level: 128 at level 0, and 128 * 32 = 4096 at level 5.
    EXPECT_EQ(Helper::LODToDesiredSize(0), 128);
    EXPECT_EQ(Helper::LODToDesiredSize(5), 4096);
}

// --- Levels, sources and the cache

TEST_F(LodResourceLoaderTest, GivesTheNextLowerLevelAndRemembersIt) {
    // Only level 1 exists, so the request for 3 has to step down past 2.
    WriteFile("shipped/Levels/Planets/Mesh/Earth01.pack", MeshArchive("Earth01"));
    const auto first = loader.LoadMeshAsync("Planets/Earth", 3, {}, kShipped);
    EXPECT_FALSE(first->IsCompleted());
    auto handle = Await(first);
    ASSERT_TRUE(handle);
    EXPECT_EQ(handle->Lod(), 1);
    EXPECT_EQ(handle->Asset()->VertexCount(), 4);

    // From now on nobody looks for files.
    std::filesystem::remove_all(data_ / "shipped/Levels");
    bool isCalled = false;
    const auto second = loader.LoadMeshAsync(
        "Planets/Earth", 3, [&](const auto&) { isCalled = true; }, kShipped);
    ASSERT_TRUE(second->IsCompleted());
    // The asset is remembered under the level that was asked for as well, so this handle says 3
    // although the mesh is the one of level 1. Without that, each request for 3 would look for the
    // missing files again.
    EXPECT_EQ(second->LoadedResource()->Lod(), 3);
    EXPECT_EQ(second->LoadedResource()->Asset(), handle->Asset());
    EXPECT_TRUE(loader.LoadMeshAsync("Planets/Earth", 1, {}, kShipped)->IsCompleted());
    Frame();
    // The callback belongs to requests that finish later. A caller has to look at IsCompleted
    // first, or it would wait for a call that does not come.
    EXPECT_FALSE(isCalled);
}

TEST_F(LodResourceLoaderTest, TheLastHandleReleasesTheAsset) {
    WriteFile("shipped/Levels/Planets/Mesh/Earth01.pack", MeshArchive("Earth01"));
    std::weak_ptr<Mesh> mesh;
    {
        auto work = loader.LoadMeshAsync("Planets/Earth", 3, {}, kShipped);
        auto first = Await(work);
        mesh = first->Asset();
        auto second = loader.LoadMeshAsync("Planets/Earth", 3, {}, kShipped)->LoadedResource();
        second->Dispose();
        // Were this counted again, the first handle's share would be gone too, and the mesh with
        // it.
        second->Dispose();  // counts once
        Settle();
        EXPECT_TRUE(Cache().HasResource<Mesh>("Planets/Earth", 3));
        EXPECT_FALSE(mesh.expired());
    }
    // Both entries must go, the one for the level asked for and the one for the level found, and
    // the archive after them.
    Settle();
    EXPECT_FALSE(Cache().HasResource<Mesh>("Planets/Earth", 3));
    EXPECT_FALSE(Cache().HasResource<Mesh>("Planets/Earth", 1));
    EXPECT_TRUE(mesh.expired());
    EXPECT_FALSE(Global<AssetBundleLoader>().HasBundle(data_ / "shipped/Levels/Planets/Mesh/Earth01.pack"));
}

TEST_F(LodResourceLoaderTest, TriesEachSourceForEachLevel) {
    // The data folder comes last in the list, and level 0 last of the levels.
    WriteFile("Planets/Mesh/Earth00.pack", MeshArchive("Earth00"));
    // No source is named, so the whole list is tried at level 2, then at 1, then at 0.
    const auto mesh = Await(loader.LoadMeshAsync("Planets/Earth", 2));
    ASSERT_TRUE(mesh);
    EXPECT_EQ(mesh->Lod(), 0);
    // Without a level, or with a path of its own, a request has one try.
    EXPECT_EQ(Await(loader.LoadMeshAsync("Planets/Earth", {}, {}, kLocal)), nullptr);
    LodMeshLoadParams custom;
    // The level and the archive's extension replace the .x, so level 0 finds Earth00.pack. At
    // level 1 the name would be Earth01.pack, and there is no step down for a path given this way.
    custom.customFullName = data_ / "Planets/Mesh/Earth.x";
    EXPECT_EQ(Await(loader.LoadMeshAsync("Planets/Custom", 1, {}, kLocal, custom)), nullptr);
    EXPECT_TRUE(Await(loader.LoadMeshAsync("Planets/Custom", 0, {}, kLocal, custom)));

    // With the lookup off, level 1 is not allowed to fall back to the level 0 that is there.
    loader.helper.resourceLODLookupEnabled = false;
    EXPECT_EQ(Await(loader.LoadMeshAsync("Planets/Earth", 1, {}, kLocal)), nullptr);
    // Raw files hold no meshes, and nothing tells where an object template is.
    EXPECT_TRUE(loader.LoadMeshAsync("Planets/Earth", 1, {}, Source::LocalFile)->IsCompleted());
    EXPECT_TRUE(loader.LoadSceneObjectAsync("Planets/Earth", 1)->IsCompleted());
}

TEST_F(LodResourceLoaderTest, WhatTheRecordSaysWins) {
    WriteFile("shipped/Levels/Planets/Mesh/Mars00.pack", MeshArchive("Mars00"));
    // Name, level and source in the record each differ from the arguments, and only the record's
    // lead to a file that exists.
    LodMeshLoadParams params;
    params.name = "Planets/Mars";
    params.lod = 0;
    params.sourceType = kShipped;
    const auto mesh = Await(loader.LoadMeshAsync("Planets/Earth", 4, {}, kLocal, params));
    ASSERT_TRUE(mesh);
    EXPECT_EQ(mesh->Name(), "Planets/Mars");
}

TEST_F(LodResourceLoaderTest, ShippedFilesServeWithoutAnArchive) {
    Mesh square;
    square.SetRectangle({2, 2});
    WriteFile("shipped/Planets/Earth02.mesh", Engine::EncodeMesh(square));
    std::weak_ptr<Mesh> mesh;
    {
        const auto loaded = Await(loader.LoadMeshAsync("Planets/Earth", 2, {}, Source::SceneResource));
        ASSERT_TRUE(loaded);
        mesh = loaded->Asset();
        EXPECT_EQ(Global<BuiltInResourcesLoader>().Load<Mesh>("Planets/Earth02"), loaded->Asset());
        // The loader counts each Load, so the one made for the comparison has to be given back, or
        // the mesh would outlive its handle.
        Global<BuiltInResourcesLoader>().Unload(loaded->Asset());
    }
    Settle();
    EXPECT_TRUE(mesh.expired());
}

TEST_F(LodResourceLoaderTest, AShippedFileIsOneThingHoweverItIsRead) {
    Mesh square;
    square.SetRectangle({2, 2});
    WriteFile("shipped/Square.mesh", Engine::EncodeMesh(square));
    auto& shipped = Global<BuiltInResourcesLoader>();
    std::shared_ptr<Mesh> later;
    shipped.LoadAsync<Mesh>("Square", [&](std::shared_ptr<Mesh> mesh) { later = std::move(mesh); });
    // The asynchronous load is still under way when the same file is asked for directly; both must
    // end with one object, not two copies.
    auto now = shipped.Load<Mesh>("Square");
    WaitFor([&] { return later != nullptr; });
    EXPECT_EQ(now, later);
    const std::weak_ptr<Mesh> mesh = now;
    // The exchange empties the test's own pointer, so that once both are given back nothing here
    // can keep the mesh alive. Each load needs an unload of its own.
    shipped.Unload(std::exchange(now, nullptr));
    EXPECT_FALSE(mesh.expired());
    shipped.Unload(std::exchange(later, nullptr));
    EXPECT_TRUE(mesh.expired());
}

TEST_F(LodResourceLoaderTest, KeepsNothingOfAServerThatIsNoArchive) {
    const auto load = [&] { return Await(loader.LoadMeshAsync("Moons/Io", 0, {}, Source::DownloadableAssetBundle)); };
    // A login page arrives as a successful answer, so the content has to be checked and not just
    // the status. Kept on disk, it would stand in the way of the real archive later.
    server_.SetFile("/AssetBundles/Moons/Mesh/Io00", "<html>Please log in</html>", "text/html");
    EXPECT_FALSE(load());
    EXPECT_FALSE(Engine::Files::Exists(data_ / "Moons/Mesh/Io00.pack"));
    server_.SetFile("/AssetBundles/Moons/Mesh/Io00", MeshArchive("Io00"), "application/octet-stream");
    EXPECT_TRUE(load());
}

TEST_F(LodResourceLoaderTest, FetchesAnArchiveOnce) {
    server_.SetFile("/AssetBundles/Moons/Mesh/Io00", MeshArchive("Io00"), "application/octet-stream");
    const auto load = [&] { return Await(loader.LoadMeshAsync("Moons/Io", 0, {}, Source::DownloadableAssetBundle)); };
    EXPECT_TRUE(load());
    // The handle was dropped at once, so the mesh leaves memory and the next load has to read the
    // copy on disk. The server's errors show that it is not asked again.
    Settle();
    EXPECT_FALSE(Cache().HasResource<Mesh>("Moons/Io", 0));
    server_.SetTrouble(Engine::StandInServer::Trouble::Errors);
    EXPECT_TRUE(load());
    // A failed download must leave no file behind that could pass for an archive.
    EXPECT_EQ(Await(loader.LoadMeshAsync("Moons/Europa", 0, {}, Source::DownloadableAssetBundle)), nullptr);
    EXPECT_FALSE(Engine::Files::Exists(data_ / "Moons/Mesh/Europa00.pack"));

    // A name out of the server's own records may not choose where the file lands.
    server_.SetTrouble(Engine::StandInServer::Trouble::None);
    const std::size_t requests = server_.Requests().size();
    // The .. parts would lead out of the data folder. Such a name is turned down before a request
    // is sent, so the work is complete on return and the server's count stays the same.
    EXPECT_TRUE(loader.LoadMeshAsync("Moons/../../Io", 0, {}, Source::DownloadableAssetBundle)->IsCompleted());
    Settle();
    EXPECT_EQ(server_.Requests().size(), requests);
}

TEST_F(LodResourceLoaderTest, InstallsWhatShipsForTheDataFolder) {
    WriteFile("shipped/Levels/PlanetMoons/Mesh/Io00.pack", MeshArchive("Io00"));
    // Level 1 is asked for and level 0 is shipped, so a success also takes a step down. The data
    // folder alone is searched, which is why the first load fails.
    const auto load = [&] { return Await(loader.LoadMeshAsync("PlanetMoons/Io", 1, {}, kLocal)); };
    EXPECT_FALSE(load());
    Helper::InstallArchives("PlanetMoons");
    EXPECT_TRUE(load());

    // A copy that goes bad keeps its time.
    Settle();
    const std::string copy = data_ / "PlanetMoons/Mesh/Io00.pack";
    const auto time = Engine::Files::LastWriteTime(copy);
    // The old time is put back after the damage, so the repair cannot rest on a changed date.
    ASSERT_TRUE(Engine::Files::Write(copy, "no archive") && Engine::Files::SetLastWriteTime(copy, time.value()));
    EXPECT_FALSE(load());
    Helper::InstallArchives("PlanetMoons");
    EXPECT_TRUE(load());

    // What cannot be read goes from the data folder alone.
    Settle();
    WriteFile("shipped/Levels/PlanetMoons/Mesh/Io00.pack", "no archive");
    EXPECT_FALSE(load());
    EXPECT_FALSE(Engine::Files::Exists(copy));
    EXPECT_TRUE(Engine::Files::Exists(data_ / "shipped/Levels/PlanetMoons/Mesh/Io00.pack"));
}

// --- The queue

TEST_F(LodResourceLoaderTest, QueuedLoadsComeOneAfterTheOther) {
    for (const std::string name : {"A", "B", "C"}) {
        WriteFile("shipped/Levels/Mesh/" + name + "00.pack", MeshArchive(name + "00"));
    }
    // Collects the names in the order the callbacks come, with a question mark for an answer
    // without a mesh.
    std::string order;
    const auto load = [&](const std::string& name) {
        return loader.EnqueueLoadMeshAsync(
            name, 0, [&, name](const auto& mesh) { order += mesh ? name : "?"; }, kShipped);
    };
    const auto a = load("A");
    const auto b = load("B");
    const auto c = load("C");
    EXPECT_TRUE(loader.IsProcessingEnqueuedLoads());
    // Cancelling takes B out while A still loads. Its turn is skipped, its callback stays silent,
    // and it does not count as completed.
    b->Cancel();  // before its turn
    EXPECT_TRUE(Await(c));
    EXPECT_EQ(order, "AC");
    EXPECT_FALSE(b->IsCompleted());

    // One that runs makes room for the next at once.
    const auto running = load("B");
    EXPECT_FALSE(running->IsCompleted());
    running->Cancel();
    // C is still in memory and the queue is free after the cancel, so this one finishes on the
    // spot. As its callback is not called then, the order has no second C.
    EXPECT_TRUE(load("C")->IsCompleted());
    const auto again = load("B");
    EXPECT_TRUE(Await(again));
    EXPECT_EQ(order, "ACB");

    const auto isIdle = [&] { return !loader.IsProcessingEnqueuedLoads(); };
    WaitFor(isIdle);
    // Neither D nor E has a file. D is already running when the queue is cleared, so it still
    // ends, with no mesh; E was waiting and is dropped without an answer.
    const auto started = load("D");
    const auto waiting = load("E");
    loader.ClearLoadQueue();
    WaitFor(isIdle);
    EXPECT_TRUE(started->IsCompleted());
    EXPECT_FALSE(waiting->IsCompleted());
}

TEST_F(LodResourceLoaderTest, PinnedResourcesStayUntilAllAreReleased) {
    WriteFile("shipped/Levels/Planets/Mesh/Default00.pack", MeshArchive("Default00"));
    using namespace LodResourceLoaderExtensions;
    std::weak_ptr<Mesh> mesh;
    {
        auto loaded = Await(LoadAndMakePersistent(loader.LoadMeshAsync("Planets/Default", 0, {}, kShipped)));
        mesh = loaded->Asset();
        // Pinning the same resource a second time is refused, so it is held once.
        EXPECT_FALSE(Cache().AddPersistentResource(loaded));
        // The last ordinary handle is given up, and from here on the pin alone keeps the mesh in
        // memory.
        loaded->Dispose();
    }
    Settle();
    // Complete on return means that the mesh was still in memory. The handle from this request is
    // dropped at once, so nothing uses the mesh when the pins are cleared.
    EXPECT_TRUE(loader.LoadMeshAsync("Planets/Default", 0, {}, kShipped)->IsCompleted());
    Cache().RemoveAndDisposeUnusedPersistentResources();
    Settle();
    EXPECT_TRUE(mesh.expired());
}

TEST(RefCounting, KeepsAnObjectWhileItIsCounted) {
    LogCapture log;
    RefCounting<std::shared_ptr<LodResourceCache::CacheId>> counting;
    auto object = std::make_shared<LodResourceCache::CacheId>(LodResourceCache::CacheId{"a", 3, ResourceKind::Mesh});
    const std::weak_ptr watched = object;
    EXPECT_EQ(counting.IncrementRefCount(object), 1);
    EXPECT_EQ(counting.IncrementRefCount(object), 2);
    EXPECT_EQ(counting.DecrementRefCount(object), 1);
    // With one count left, the counter's own pointer must keep the object alive when the caller's
    // is gone.
    object.reset();
    EXPECT_FALSE(watched.expired());
    object = watched.lock();
    EXPECT_EQ(counting.DecrementRefCount(object), 0);
    // One release too many stays at 0 and is logged, with the object's description, rather than
    // going negative.
    EXPECT_EQ(counting.DecrementRefCount(object), 0);
    EXPECT_EQ(log.Errors(), std::vector<std::string>{"RefCounting.DecrementRefCount: ref count is already 0 for "
                                                     "[CacheId: Name=a, Lod=3, Type=Mesh]"});
    // Null is not counted; the caller gets a value of its own for it.
    EXPECT_EQ(counting.IncrementRefCount(nullptr), counting.kInvalid);
}

// --- Materials

TEST_F(LodResourceLoaderTest, MaterialsHaveATextureInEachSlotThatIsThere) {
    WriteFile("shipped/Levels/Planets/Main/Earth01.pack", TextureArchive("Earth01"));
    LodMaterialLoadParams params;
    // The key is the slot's name, which is also the folder of its texture: Main is read from
    // Planets/Main and ends in _MainTex.
    params.materialTextureNameToParams["Main"].textureOffset = Engine::Vector2{0.25f, 0};
    const auto load = [&] {
        return loader.EnqueueLoadMaterialAsync("Globe", "Planets/Earth", 1, {}, kShipped, params);
    };
    auto material = Await(load());
    ASSERT_TRUE(material);
    EXPECT_TRUE(material->Asset()->GetTexture("_MainTex"));
    // An absent texture leaves its slot empty but does not fail the material.
    EXPECT_EQ(material->Asset()->GetTexture("_NightTex"), nullptr);
    // The vector holds the scale in x and y and the offset in z and w, so 0.25 lands in z and the
    // scale stays 1.
    EXPECT_EQ(material->Asset()->GetVector("_MainTexPlace"), (Engine::Vector4{1, 1, 0.25f, 0}));

    // Once all its textures are in memory, another one needs no turn in the queue.
    WriteFile("shipped/Levels/Planets/Night/Earth01.pack", TextureArchive("Earth01"));
    const auto whole = Await(load());
    EXPECT_TRUE(whole->Asset()->GetTexture("_NightTex"));
    // The queue has to be idle before the next request, or the check after it would say nothing
    // about whether that request took a turn.
    WaitFor([&] { return !loader.IsProcessingEnqueuedLoads(); });
    const auto third = load();
    EXPECT_TRUE(third->IsCompleted());
    EXPECT_FALSE(loader.IsProcessingEnqueuedLoads());
    // Textures are shared, but each request gets a material of its own, so changing one does not
    // change another.
    EXPECT_NE(third->LoadedResource()->Asset(), whole->Asset());

    // A shader name that nobody knows gives null, even though the textures are there.
    EXPECT_EQ(Await(loader.LoadMaterialAsync("Nobody", "Planets/Earth", 1, {}, kShipped)), nullptr);
}

TEST_F(LodResourceLoaderTest, SlotsMayShareATextureEachInItsOwnPlace) {
    WriteFile("shipped/Levels/Planets/Main/Earth01.pack", TextureArchive("Earth01"));
    const auto own = std::make_shared<Material>("Globe");
    // The material comes with a scale of its own. The record sets just the offset, so 2 and 3 must
    // survive and 0.5 replace the first 0.
    own->SetVector("_NightTexPlace", {2, 3, 0, 0});
    LodMaterialLoadParams params;
    params.materialToFill = own;
    // A full name in the record replaces the one made from the slot, and so both slots end up with
    // one texture.
    params.materialTextureNameToParams["Night"].name = "Planets/Main/Earth";
    params.materialTextureNameToParams["Night"].textureOffset = Engine::Vector2{0.5f, 0};
    // No shader is named here, as the material to fill brings its own.
    ASSERT_TRUE(Await(loader.LoadMaterialAsync({}, "Planets/Earth", 1, {}, kShipped, params)));
    EXPECT_TRUE(own->GetTexture("_MainTex"));
    EXPECT_EQ(own->GetTexture("_MainTex"), own->GetTexture("_NightTex"));
    EXPECT_EQ(own->GetVector("_NightTexPlace"), (Engine::Vector4{2, 3, 0.5f, 0}));
}

TEST_F(LodResourceLoaderTest, ACancelledMaterialKeepsNothing) {
    WriteFile("shipped/Levels/Planets/Main/Earth01.pack", TextureArchive("Earth01"));
    WriteFile("shipped/Levels/Planets/Night/Earth01.pack", TextureArchive("Earth01"));
    const auto own = std::make_shared<Material>("Globe");
    LodMaterialLoadParams params;
    params.materialToFill = own;
    const auto work = loader.LoadMaterialAsync({}, "Planets/Earth", 1, {}, kShipped, params);
    // Stops between the two textures: the first is in its slot and the work is not complete yet,
    // so the cancel comes in the middle.
    WaitFor([&] { return own->GetTexture("_MainTex") != nullptr; });
    EXPECT_FALSE(work->IsCompleted());
    const std::weak_ptr<Texture> map = own->GetTexture("_MainTex");
    // Takes the texture out of the test's material, which would keep it alive. What remains is
    // held by the work, and cancelling has to release that.
    own->SetTexture("_MainTex", nullptr);
    work->Cancel();
    WaitFor([&] { return map.expired(); });
    EXPECT_TRUE(map.expired());
    EXPECT_FALSE(Cache().HasResource<Texture>("Planets/Main/Earth", 1));
    EXPECT_FALSE(work->IsCompleted());
}

TEST_F(LodResourceLoaderTest, APairIsWholeOrNothing) {
    WriteFile("shipped/Levels/Planets/Main/Earth01.pack", TextureArchive("Earth01"));
    const auto load = [&] {
        return Await(loader.EnqueueLoadMeshAndMaterialAsync("Globe", "Planets/Earth", "Planets/Default", 1, {},
                                                            kShipped, kShipped));
    };
    // The texture is there but the mesh is not, so the whole pair fails, and the texture that had
    // been loaded for it must be let go again.
    EXPECT_EQ(load(), nullptr);
    Settle();
    EXPECT_FALSE(Cache().HasResource<Texture>("Planets/Main/Earth", 1));

    WriteFile("shipped/Levels/Planets/Mesh/Default00.pack", MeshArchive("Default00"));
    const auto pair = load();
    ASSERT_TRUE(pair);
    // Each half steps down by itself: the mesh is found at level 0 while the material keeps the
    // level 1 that was asked for.
    EXPECT_EQ(pair->lodMesh->Lod(), 0);
    EXPECT_EQ(pair->lodMaterial->Lod(), 1);

    // The same, described by records alone.
    LodMeshLoadParams mesh;
    mesh.name = "Planets/Default";
    mesh.lod = 0;
    LodMaterialLoadParams material;
    material.name = "Planets/Earth";
    material.lod = 1;
    EXPECT_TRUE(Await(LodResourceLoaderExtensions::EnqueueLoadMeshAndMaterialAsyncWithParams(loader, "Globe", kShipped,
                                                                                             mesh, material)));
}

// --- Archives

TEST_F(LodResourceLoaderTest, OneArchiveServesAllWhoAsk) {
    Mesh square;
    square.SetRectangle({2, 2});
    WriteFile("both.pack",
              Engine::ResourceArchive::Pack(
                  {{"body.mesh", Engine::EncodeMesh(square)}, {"skin.png", Picture(4)}, {"text.txt", "no picture"}}));
    auto& bundles = Global<AssetBundleLoader>();
    const std::string path = data_ / "both.pack";
    std::vector<std::shared_ptr<Mesh>> meshes;
    // Two requests for one asset go out before either is answered. They must share one load and
    // get the same mesh, and both answers come in a later frame.
    for (int i = 0; i < 2; ++i) {
        bundles.LoadAsset<Mesh>(path, "body", [&](std::shared_ptr<Mesh> mesh) { meshes.push_back(std::move(mesh)); });
    }
    EXPECT_TRUE(meshes.empty());
    WaitFor([&] { return meshes.size() == 2; });
    ASSERT_EQ(meshes.size(), 2u);
    ASSERT_TRUE(meshes[0]);
    EXPECT_EQ(meshes[0], meshes[1]);
    const auto skin =
        Answer<std::shared_ptr<Texture>>([&](auto done) { bundles.LoadAsset<Texture>(path, "skin", done); });
    EXPECT_EQ(skin->Width(), 4);
    // An entry that is no picture and an entry that does not exist are answered alike, with null.
    for (const char* name : {"text", "nothing"}) {
        EXPECT_EQ(Answer<std::shared_ptr<Texture>>([&](auto done) { bundles.LoadAsset<Texture>(path, name, done); }),
                  nullptr);
    }

    // Three loads succeeded, one of the texture and two of the mesh, and the archive stays open
    // until all three are given back. The failed ones add nothing to the count.
    bundles.UnloadAsset(skin);
    bundles.UnloadAsset(meshes[0]);
    EXPECT_TRUE(bundles.HasBundle(path));
    bundles.UnloadAsset(meshes[0]);
    EXPECT_FALSE(bundles.HasBundle(path));
    EXPECT_EQ(Answer<std::shared_ptr<Mesh>>([&](auto done) { bundles.LoadAsset<Mesh>(data_ / "none", "a", done); }),
              nullptr);
    // A file address leads to the archive itself, not to an asset inside it.
    EXPECT_TRUE(Answer<std::shared_ptr<const Engine::ResourceArchive>>(
        [&](auto done) { LoadManager::LoadAsset("file://" + path, done); }));
}

TEST_F(LodResourceLoaderTest, ErrorsMayHaveAFileOfTheirOwn) {
    // The log goes beside the persistent folder, not into it: with data_/app set here, it is
    // written to data_.
    Global<Engine::Folders>().SetPersistent(data_ / "app");
    WriteFile("broken.pack", "no archive");
    auto& bundles = Global<AssetBundleLoader>();
    // Turns the errors away from the scene's log and into the file, which is why the captured log
    // must stay empty at the end.
    bundles.sceneLog = false;
    Answer<std::shared_ptr<Mesh>>([&](auto done) { bundles.LoadAsset<Mesh>(data_ / "broken.pack", "a", done); });
    EXPECT_EQ(Engine::Files::Read(data_ / "AssetBundleLoader.log"),
              "BundleLoader.LoadBundleRoutine: " + data_ / "broken.pack ERROR: no whole archive\n");
    EXPECT_TRUE(log_.Errors().empty());
}

TEST_F(LodResourceLoaderTest, AnArchiveDescribesAnObjectForABuilderOfOurs) {
    // The record names its builder as Model, so that builder has to be registered before the
    // archive is loaded.
    RegisterArchivedModel();
    Mesh square;
    square.SetRectangle({2, 2});
    // Short and odd values are put in on purpose: a colour without alpha, a position without z,
    // and a 7 where a part should be. Alpha becomes 1, z becomes 0, and the 7 is passed over, so
    // one child is left.
    const std::string record = R"({"builder": "Model", "meshes": ["Body"], "textures": ["Foil"], "parts": [
        {"mesh": "Body", "texture": "Foil", "shader": "Globe", "color": [1, 0.5, 0], "position": [0, 3]}, 7]})";
    WriteFile("Probes/Template/Viking.pack",
              Engine::ResourceArchive::Pack(
                  {{"Viking.json", record}, {"Body.mesh", Engine::EncodeMesh(square)}, {"Foil.png", Picture(4)}}));
    // The level is left empty, so the archive's name is plain Viking, without digits.
    const auto loaded = Await(loader.LoadSceneObjectAsync("Probes/Viking", {}, {}, kLocal));
    ASSERT_TRUE(loaded);
    SceneObject& probe = Global<Engine::Scene>().Root().Instantiate(*loaded->Asset(), "probe");
    ASSERT_EQ(probe.ChildCount(), 1);
    EXPECT_EQ(probe.Child(0)->LocalPosition(), (Engine::Vector3{0, 3, 0}));
    const auto& body = *probe.Child(0)->Get<Engine::MeshRenderer>();
    EXPECT_EQ(body.GetMesh().VertexCount(), 4);
    EXPECT_EQ(body.SharedMaterial()->GetColor("_Color"), (Engine::Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(body.SharedMaterial()->MainTexture()->Name(), "Foil");

    // A part that the archive lacks, and what is no record.
    WriteFile("Probes/Template/Lost.pack",
              Engine::ResourceArchive::Pack({{"Lost.json", R"({"builder": "Model", "meshes": ["Body"]})"}}));
    // A mesh that the record lists but the archive lacks fails the whole object, rather than
    // giving one with a piece missing.
    EXPECT_EQ(Await(loader.LoadSceneObjectAsync("Probes/Lost", {}, {}, kLocal)), nullptr);
}

}  // namespace
}  // namespace Tovu::Sky
