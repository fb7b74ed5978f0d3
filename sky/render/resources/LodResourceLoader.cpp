/*
 * Turns a request for a mesh, texture, template or material into a work that completes with a
 * handle or with null. A request is completed by Tune and goes through LookUpCache, which turns to
 * LookUpLevels and LookUpSources on a miss and enters what they find in the global
 * LodResourceCache. Materials are not cached themselves: they are built slot by slot from textures
 * that take this same path. The Enqueue variants run the same loads from loadQueue_. A work that
 * waits has the inner one as a dependency, so canceling it reaches down the chain.
 */
#include "sky/render/resources/LodResourceLoader.h"

#include <algorithm>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "sky/render/resources/LodResourceCache.h"
#include "sky/render/resources/LodResourceSources.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Material;
using Engine::Mesh;
using Engine::Template;
using Engine::Texture;

namespace {

template <class T>
using Work = LodWork<LodResource<T>>;

template <class W>
W NewWork() {
    return std::make_shared<typename W::element_type>();
}

// What the request itself says wins.
template <class Params>
Params Tune(Params params, const std::string& name, std::optional<int> lod, std::optional<ResourceSourceType> source) {
    // Each field is judged by itself: params with level 2 and no name, tuned with "Moon" and level
    // 0, ask for "Moon" at level 2.
    if (params.name.empty()) params.name = name;
    if (!params.lod) params.lod = lod;
    if (!params.sourceType) params.sourceType = source;
    return params;
}

LodMaterialLoadParams TuneMaterial(LodMaterialLoadParams params, const std::string& shader, const std::string& name,
                                   std::optional<int> lod, std::optional<ResourceSourceType> source) {
    if (params.shaderName.empty()) params.shaderName = shader;
    return Tune(std::move(params), name, lod, source);
}

// The callback is for what comes later.
template <class W, class Callback>
W Deliver(W work, Callback callback) {
    // A cache hit is complete before it gets here, and then the callback is dropped. The caller
    // has to look at IsCompleted on the returned work, or use Then, which covers both cases.
    if (!work->IsCompleted()) work->Then(std::move(callback));
    return work;
}

// Tries one place after the other until one of them delivers.
template <class W, class Place, class Try>
void Walk(const W& work, std::vector<Place> places, Try start, std::size_t next = 0) {
    for (; next < places.size() && !work->IsCanceled(); ++next) {
        const W attempt = start(places[next]);
        // Finished attempts are handled in the loop, and a waiting one suspends the walk. With
        // three places, where the first fails at once and the second waits, the callback keeps
        // next = 1 and goes on at 2 if nothing was found.
        if (!attempt->IsCompleted()) {
            work->AddDependency(attempt);
            // The attempt's callback owns the outer work, while the dependency refers to the
            // attempt weakly, so the two don't keep each other alive.
            attempt->Then([work, places = std::move(places), start, next](const auto& found) {
                if (found) return work->Complete(found);
                Walk(work, places, start, next + 1);
            });
            return;
        }
        if (attempt->LoadedResource()) return work->Complete(attempt->LoadedResource());
    }
    // A canceled walk comes here too, but Complete does nothing on a canceled work.
    work->Complete(nullptr);
}

// A resource that was found at another level than the wanted one stands under both.
template <class T>
LodPtr<T> Enter(const LodPtr<T>& found, std::optional<int> wanted) {
    auto& cache = Global<LodResourceCache>();
    if (!found) return nullptr;
    // Wanted 3, found 2: the first Register enters the resource under 2 and makes a handle that
    // reports 3. The second enters that handle under 3 and returns one that reports 2. Giving back
    // the last handle under 3 disposes of the inner one, which in turn gives back its count under
    // 2.
    const LodPtr<T> handle = cache.Register(found, wanted);
    return found->Lod() == wanted ? handle : cache.Register(handle, found->Lod());
}

std::shared_ptr<Material> MaterialFor(const LodMaterialLoadParams& params) {
    // The caller's own material wins over a shader name and is changed in place. With neither it
    // nor a shader that can be found, the result is null.
    if (params.materialToFill) return params.materialToFill;
    auto shader = params.shaderName.empty() ? nullptr : Engine::Shader::Find(params.shaderName);
    return shader ? std::make_shared<Material>(std::move(shader)) : nullptr;
}

// The kinds of slots that the material has.
std::vector<std::string> SlotsOf(const Material& material, const LodMaterialLoadParams& params,
                                 const LodResourceLoaderHelper& helper) {
    // A list in the request replaces the helper's list completely, so an empty one means no
    // textures.
    std::vector<std::string> slots = params.materialTextureNames.value_or(helper.materialTextureNames);
    // A slot that the shader has no property for is dropped here, before anything is loaded for
    // it.
    std::erase_if(slots, [&](const std::string& slot) {
        return !material.HasProperty(std::string_view(LodResourceLoaderHelper::GetShaderTextureName(slot)));
    });
    return slots;
}

LodMaterialTextureLoadParams ParamsOf(const std::string& slot, const LodMaterialLoadParams& params) {
    // The slot's own settings win. What they leave open comes from the material: its name combined
    // with the slot, its level and its source.
    const auto own = params.materialTextureNameToParams.find(slot);
    return Tune(own == params.materialTextureNameToParams.end() ? LodMaterialTextureLoadParams() : own->second,
                LodResourceLoaderHelper::CombineMaterialTextureName(params.name, slot), params.lod, params.sourceType);
}

// A material on its way. Its textures come one after the other.
struct MaterialBuild : std::enable_shared_from_this<MaterialBuild> {
    // Kept by reference, so the loader must outlive each build that still waits for a texture.
    LodResourceLoader& loader;
    LodMaterialLoadParams params;
    std::shared_ptr<Material> material;
    std::vector<std::string> slots;
    MaterialWork work = NewWork<MaterialWork>();
    // One entry for each slot that was handled, in the order of slots.
    LodResource<Material>::Children textures;  // null for one that nobody has

    MaterialBuild(LodResourceLoader& owner, const LodMaterialLoadParams& request)
        : loader(owner), params(request), material(MaterialFor(request)) {
        if (material) slots = SlotsOf(*material, params, loader.helper);
    }

    // Handles the slots from next on and returns as soon as a texture has to be waited for; its
    // callback then calls Go again. If no texture needs waiting, the work is complete when Go
    // returns.
    void Go(std::size_t next) {
        for (; next < slots.size(); ++next) {
            const LodMaterialTextureLoadParams slot = ParamsOf(slots[next], params);
            // ParamsOf has filled in the slot already, so the other arguments stay empty and Tune
            // leaves its values alone.
            const TextureWork texture = loader.LoadTextureAsync({}, {}, {}, {}, slot);
            if (!texture->IsCompleted()) {
                work->AddDependency(texture);
                // The callback is what keeps the build alive while it waits. shared_from_this
                // needs an owner, so Go must not be called from the constructor.
                texture->Then([self = shared_from_this(), slot, next](const LodPtr<Texture>& loaded) {
                    self->Fill(next, slot, loaded);
                    self->Go(next + 1);
                });
                return;
            }
            Fill(next, slot, texture->LoadedResource());
        }
        // There is no source to give a material back to, hence no release call; its textures go
        // back as children of the handle. Missing textures don't make the material fail.
        work->Complete(
            std::make_shared<LodResource<Material>>(material, params.name, params.lod, nullptr, std::move(textures)));
    }

    void Fill(std::size_t index, const LodMaterialTextureLoadParams& slot, const LodPtr<Texture>& texture) {
        textures.push_back(texture);
        if (!texture) return;
        const std::string property = LodResourceLoaderHelper::GetShaderTextureName(slots[index]);
        material->SetTexture(std::string_view(property), texture->Asset());
        // The slot's value comes before the helper's default, for offset and scale separately.
        const auto& offset = slot.textureOffset ? slot.textureOffset : loader.helper.defaultMaterialTextureOffset;
        const auto& scale = slot.textureScale ? slot.textureScale : loader.helper.defaultMaterialTextureScale;
        if (!offset && !scale) return;
        // What is not given stays as it is.
        Engine::Vector4 place = material->GetVector(std::string_view(property + "Place"));
        // An all-zero vector counts as not set and becomes scale 1, 1 and offset 0, 0. With only
        // an offset of 0.5, 0 given, the result is 1, 1, 0.5, 0.
        if (place == Engine::Vector4{}) place = {1, 1, 0, 0};
        const Engine::Vector2 size = scale.value_or(Engine::Vector2{place.x, place.y});
        const Engine::Vector2 from = offset.value_or(Engine::Vector2{place.z, place.w});
        material->SetVector(std::string_view(property + "Place"), {size.x, size.y, from.x, from.y});
    }
};

}  // namespace

// What it loads comes back through the dispatcher.
LodResourceLoader::LodResourceLoader() {
    // A handle that is disposed of while there is no dispatcher drops its release call, so the
    // instance is asked for before anything is loaded.
    Dispatcher::Instance();
}

LodResourceLoader& LodResourceLoader::MainLoader() {
    return Global<LodResourceLoader>();
}

// --- Lookups

template <class T, class Find>
Work<T> LodResourceLoader::LookUpCache(const LodResourceLoadParams& params, Find find) {
    const auto work = NewWork<Work<T>>();
    auto& cache = Global<LodResourceCache>();
    if (const auto known = cache.GetResource<T>(params.name, params.lod)) {
        // A hit is complete on return, and the new handle adds one to the count.
        work->Complete(cache.Share(known, known->Lod()));
        return work;
    }
    const Work<T> search = find();
    work->AddDependency(search);
    // Two requests may both miss and search at the same time; Enter then gives the later one the
    // resource that came in first. A null is not entered, so the next request searches again.
    search->Then([work, wanted = params.lod](const LodPtr<T>& found) { work->Complete(Enter(found, wanted)); });
    return work;
}

template <class T, class Params>
Work<T> LodResourceLoader::LookUpLevels(const Params& params) {
    // Other levels are of no use without a wanted level, or with a full name, which would stay the
    // same at each of them.
    if (!helper.resourceLODLookupEnabled || !params.lod || !params.customFullName.empty()) {
        return LookUpSources<T>(params);
    }
    const auto work = NewWork<Work<T>>();
    Walk(work, helper.EnumerateLodsToLookup(*params.lod), [this, params](Lod lod) {
        Params level = params;
        level.lod = lod;
        return LookUpSources<T>(level);
    });
    return work;
}

template <class T, class Params>
Work<T> LodResourceLoader::LookUpSources(const Params& params) {
    constexpr bool kIsMesh = std::is_same_v<T, Mesh>;
    constexpr bool kIsTexture = std::is_same_v<T, Texture>;
    // Params are copied because a walk may call this again long after LookUpSources has returned.
    const auto from = [this, params](ResourceSourceType source) {
        Params place = params;
        place.sourceType = source;
        return LoadFromSource<T>(helper, place);
    };
    const Source usual = kIsMesh      ? helper.defaultMeshSourceType
                         : kIsTexture ? helper.defaultTextureSourceType
                                      : Source();
    // The request's source comes first, then the usual one for the kind. Either of them is the
    // single place tried; the priority list serves when both are unset.
    if (params.sourceType || usual) return from(params.sourceType ? *params.sourceType : *usual);
    const auto work = NewWork<Work<T>>();
    Walk(work,
         kIsMesh      ? helper.meshSourceTypePriorityList
         : kIsTexture ? helper.textureSourceTypePriorityList
                      : std::vector<ResourceSourceType>(),
         from);
    return work;
}

template <class T, class Params>
Work<T> LodResourceLoader::Load(const Params& params) {
    return LookUpCache<T>(params, [&] { return LookUpLevels<T>(params); });
}

// --- The queue

template <class T>
LodWork<T> LodResourceLoader::Enqueue(std::function<LodWork<T>()> load) {
    const auto work = NewWork<LodWork<T>>();
    const auto entry = loadQueue_.EnqueueWork([work, load](const AsyncWorkQueue::Completion& completion) {
        const LodWork<T> inner = load();
        // Canceling while the load runs stops the inner work and then calls completion, since a
        // canceled inner work calls nobody and the queue would not hear of its end.
        work->AddDependency(inner);
        work->OnCancel(completion);
        inner->Then([work, completion](const std::shared_ptr<T>& loaded) {
            // The guard stands around the callers' callbacks so that a crash in one does not keep
            // completion from being reached.
            Engine::Log::Guard("LodResourceLoader.EnqueueLoadResource: callback crash",
                               [&] { work->Complete(loaded); });
            completion();
        });
    });
    // For a request that is canceled before its turn: the queue entry is canceled with it.
    work->AddDependency(entry);
    return work;
}

template <class T, class Params>
Work<T> LodResourceLoader::EnqueueLoad(const Params& params) {
    // The cache is asked before queueing, so a hit needs no turn, and again by Load when the turn
    // comes, as another request may have brought the resource in by then.
    return LookUpCache<T>(params, [&] { return Enqueue<LodResource<T>>([this, params] { return Load<T>(params); }); });
}

// --- Meshes, textures, object templates

MeshWork LodResourceLoader::LoadMeshAsync(const std::string& name, Lod lod, MeshCallback callback, Source source,
                                          LodMeshLoadParams params) {
    return Deliver(Load<Mesh>(Tune(std::move(params), name, lod, source)), std::move(callback));
}

TextureWork LodResourceLoader::LoadTextureAsync(const std::string& name, Lod lod, TextureCallback callback,
                                                Source source, LodTextureLoadParams params) {
    return Deliver(Load<Texture>(Tune(std::move(params), name, lod, source)), std::move(callback));
}

SceneObjectWork LodResourceLoader::LoadSceneObjectAsync(const std::string& name, Lod lod, SceneObjectCallback callback,
                                                        Source source, LodSceneObjectLoadParams params) {
    return Deliver(Load<Template>(Tune(std::move(params), name, lod, source)), std::move(callback));
}

MeshWork LodResourceLoader::EnqueueLoadMeshAsync(const std::string& name, Lod lod, MeshCallback callback, Source source,
                                                 LodMeshLoadParams params) {
    return Deliver(EnqueueLoad<Mesh>(Tune(std::move(params), name, lod, source)), std::move(callback));
}

TextureWork LodResourceLoader::EnqueueLoadTextureAsync(const std::string& name, Lod lod, TextureCallback callback,
                                                       Source source, LodTextureLoadParams params) {
    return Deliver(EnqueueLoad<Texture>(Tune(std::move(params), name, lod, source)), std::move(callback));
}

SceneObjectWork LodResourceLoader::EnqueueLoadSceneObjectAsync(const std::string& name, Lod lod,
                                                               SceneObjectCallback callback, Source source,
                                                               LodSceneObjectLoadParams params) {
    return Deliver(EnqueueLoad<Template>(Tune(std::move(params), name, lod, source)), std::move(callback));
}

// --- Materials

MaterialWork LodResourceLoader::LoadMaterial(const LodMaterialLoadParams& params) {
    // Needs a shared owner for the callbacks in Go. After this method returns, a waiting texture's
    // callback holds the build.
    const auto build = std::make_shared<MaterialBuild>(*this, params);
    if (build->material) {
        build->Go(0);
    } else {
        build->work->Complete(nullptr);
    }
    return build->work;
}

bool LodResourceLoader::HasAllTextures(const LodMaterialLoadParams& params) const {
    // Without a material to fill this makes a temporary one, just to learn which slots the shader
    // has.
    const auto material = MaterialFor(params);
    const auto isKnown = [&](const std::string& slot) {
        return Global<LodResourceCache>().HasResource<Texture>(ParamsOf(slot, params).name, params.lod);
    };
    // No material counts as having everything: LoadMaterial answers null at once, so a turn in the
    // queue would gain nothing.
    return !material || std::ranges::all_of(SlotsOf(*material, params, helper), isKnown);
}

MaterialWork LodResourceLoader::LoadMaterialAsync(const std::string& shaderName, const std::string& name, Lod lod,
                                                  MaterialCallback callback, Source source,
                                                  LodMaterialLoadParams params) {
    return Deliver(LoadMaterial(TuneMaterial(std::move(params), shaderName, name, lod, source)), std::move(callback));
}

MaterialWork LodResourceLoader::EnqueueLoadMaterialAsync(const std::string& shaderName, const std::string& name,
                                                         Lod lod, MaterialCallback callback, Source source,
                                                         LodMaterialLoadParams params) {
    const LodMaterialLoadParams tuned = TuneMaterial(std::move(params), shaderName, name, lod, source);
    const auto load = [this, tuned] { return LoadMaterial(tuned); };
    // With all textures in the cache the material is built right away, past the queue.
    return Deliver(HasAllTextures(tuned) ? load() : Enqueue<LodResource<Material>>(load), std::move(callback));
}

MeshAndMaterialWork LodResourceLoader::LoadPair(const LodMeshLoadParams& mesh, const LodMaterialLoadParams& material) {
    const auto pair = std::make_shared<LodMeshAndMaterial>();
    const auto work = NewWork<MeshAndMaterialWork>();
    // Shared, because both callbacks have their own copy of finish and must count down the same
    // number.
    const auto missing = std::make_shared<int>(2);
    const auto finish = [work, pair, missing] {
        // A half that failed counts as well: 2 becomes 1, then 0, and the work completes after
        // both ends, in whichever order they come. If either half is null the result is null, and
        // the other handle is given back when the pair goes.
        if (--*missing == 0) work->Complete(pair->lodMesh && pair->lodMaterial ? pair : nullptr);
    };
    // Both loads start before either is waited for.
    const MeshWork loadsMesh = Load<Mesh>(mesh);
    const MaterialWork loadsMaterial = LoadMaterial(material);
    work->AddDependency(loadsMesh);
    work->AddDependency(loadsMaterial);
    loadsMesh->Then([pair, finish](const LodPtr<Mesh>& loaded) {
        pair->lodMesh = loaded;
        finish();
    });
    loadsMaterial->Then([pair, finish](const LodPtr<Material>& loaded) {
        pair->lodMaterial = loaded;
        finish();
    });
    return work;
}

MeshAndMaterialWork LodResourceLoader::LoadMeshAndMaterialAsync(const std::string& shaderName, const std::string& name,
                                                                const std::string& optionalMeshName, Lod lod,
                                                                MeshAndMaterialCallback callback, Source meshSource,
                                                                Source materialTextureSource,
                                                                LodMeshLoadParams meshParams,
                                                                LodMaterialLoadParams materialParams) {
    // The mesh goes by the material's name unless it has one of its own.
    const std::string& meshName = optionalMeshName.empty() ? name : optionalMeshName;
    return Deliver(LoadPair(Tune(std::move(meshParams), meshName, lod, meshSource),
                            TuneMaterial(std::move(materialParams), shaderName, name, lod, materialTextureSource)),
                   std::move(callback));
}

MeshAndMaterialWork LodResourceLoader::EnqueueLoadMeshAndMaterialAsync(
    const std::string& shaderName, const std::string& name, const std::string& optionalMeshName, Lod lod,
    MeshAndMaterialCallback callback, Source meshSource, Source materialTextureSource, LodMeshLoadParams meshParams,
    LodMaterialLoadParams materialParams) {
    // Captured by value, since the queue may run this after the caller's references are gone. The
    // inner call gets an empty callback; the real one belongs to the outer work that Enqueue
    // returns.
    const auto load = [=, this] {
        return LoadMeshAndMaterialAsync(shaderName, name, optionalMeshName, lod, {}, meshSource, materialTextureSource,
                                        meshParams, materialParams);
    };
    return Deliver(Enqueue<LodMeshAndMaterial>(load), std::move(callback));
}

}  // namespace Tovu::Sky
