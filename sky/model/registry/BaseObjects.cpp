/*
 * Fills the registry from the catalogue and keeps it current. The first fill makes all kinds in
 * Build, on the caller's thread or in the pool, and hands them to Fill, which adds the satellites
 * and calls whoever waits. Later the hourly event starts a download, after which Refresh fetches
 * the records in the pool and returns through the Dispatcher to exchange the kinds that have an
 * orbit. Work that runs elsewhere holds the registry weakly and the records strongly, so a
 * registry that is gone simply drops the result.
 */
#include "sky/model/registry/BaseObjects.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "sky/catalog/feeds/SkyObjectsDataDownloader.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/registry/CreateObject.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {

using Initializer::ServiceInitializer;
using ObjectPtr = std::shared_ptr<SkyObject>;

namespace {

constexpr int kHoursPerDay = 24;

template <class Record>
std::vector<ObjectPtr> CreateAll(SkyObjectsDataProvider& records, const HomeSystem& home) {
    std::vector<ObjectPtr> objects;
    // Each kind has a guard of its own, and the list lives outside it: what was built before the
    // guarded step ended is still returned.
    Engine::Log::Guard("BaseObjects.CreateAll", [&] {
        for (const auto& record : records.GetAll<Record>()) {
            // No object comes of some records, a comet without an Earth for instance; these are
            // skipped.
            if (ObjectPtr object = CreateObject(*record, home)) objects.push_back(std::move(object));
        }
    });
    return objects;
}

}  // namespace

BaseObjects::BaseObjects() {
    Engine::Log::Info("BaseObjects.ActiveLanguage: " + Localization::ActiveLanguage());
    auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
    auto* updates = ServiceInitializer::Instance<Tovu::Service::UpdateManager>();
    if (!records || !updates) throw std::logic_error("BaseObjects needs the records and the update manager");
    // Shared ownership lets a task in the pool go on reading when the registry is gone.
    records_ = records->shared_from_this();
    hour_ = updates->Subscribe(Tovu::Service::UpdateManager::HourPassed, [this] { OnHourPassed(); });
}

// On any thread: nothing that it makes is known to others yet.
BaseObjects::Kinds BaseObjects::Build(SkyObjectsDataProvider& records) {
    // Satellites are not made here: they need the loader and the Earth of a filled registry, see
    // FillSatellites. That is also why validPeriod may stay zero in home.
    Kinds kinds = EmptyKinds();
    const auto add = [&](const std::vector<ObjectPtr>& objects) {
        for (const ObjectPtr& object : objects) Add(kinds, object);
    };
    HomeSystem home{};
    Engine::Log::Guard("BaseObjects.Build", [&] {
        // The planets come first, because they yield the Sun and the Earth that the small bodies
        // below are given as parents.
        std::vector<Data::Planet> planets;
        for (const auto& record : records.GetAll<Data::Planet>()) planets.push_back(*record);
        for (const auto& body : SolarConstructor::CreateSolar(planets)) {
            if (body->IsSun()) home.sun = body;
            if (body->id == 3) home.earth = body;
            Add(kinds, body);
        }
    });
    add(CreateAll<Data::Constellation>(records, home));
    add(CreateAll<Data::DeepSpace>(records, home));
    add(CreateAll<Data::MeteorShower>(records, home));
    add(CreateAll<Data::Star>(records, home));
    add(CreateAll<Data::Asteroid>(records, home));
    add(CreateAll<Data::Dwarf>(records, home));
    add(CreateAll<Data::Comet>(records, home));
    return kinds;
}

void BaseObjects::Initialize() {
    if (!IsInitialized()) Fill(Build(*records_));
}

void BaseObjects::InitializeAsync(std::function<void()> ready) {
    if (IsInitialized()) {
        if (ready) ready();
        return;
    }
    // An empty function is queued as well, since the length of the queue tells whether a build is
    // under way: the first entry starts one, a later entry only waits for it.
    waiting_.push_back(std::move(ready));
    if (waiting_.size() > 1) return;
    // Asked once on the main thread, the scale of the screen is known to all.
    PixelScale(1);
    Engine::Global<Engine::ThreadPool>().Run([self = Self(), records = records_] {
        auto kinds = std::make_shared<Kinds>(Build(*records));
        Engine::Log::Guard("BaseObjects.InitializeAsync", [&] { records->GetAll<Data::Satellite>(); });
        Dispatcher::Add([self, kinds] {
            if (const auto objects = self.lock()) objects->Fill(std::move(*kinds));
        });
    });
}

void BaseObjects::Fill(Kinds kinds) {
    // Initialize may have filled the registry while the pool was still building. The late result
    // is then dropped, but those who wait are called all the same.
    if (!IsInitialized()) {
        Take(std::move(kinds));
        FillSatellites();
    }
    // The queue is emptied before the calls, so a callback that asks again cannot disturb the
    // loop.
    for (const auto& ready : std::exchange(waiting_, {})) {
        if (ready) Engine::Log::Guard("BaseObjects.Fill", ready);
    }
}

std::vector<ObjectPtr> BaseObjects::FillSatellites() {
    ISatellitesLoader* loader = SatellitesLoader();
    if (!loader) return {};
    // The loader is set up once, with the Earth and the registry's own map of satellites; later
    // calls only merge into it.
    if (!loader->ParentObject() || !loader->Satellites()) {
        loader->SetParentObject(Earth());
        loader->SetSatellites(KindOf(SkyObjectType::Satellite));
        loader->InitialLoad();
    }
    std::vector<ObjectPtr> satellites;
    for (const ObjectPtr& object : CreateAll<Data::Satellite>(*records_, HomeOf(*this))) {
        // The cast holds because CreateObject makes satellite records through Convert alone. What
        // is returned is the loader's answer to the merge, not necessarily the object just built.
        satellites.push_back(loader->MergeSatellite(std::static_pointer_cast<Satellite>(object)));
    }
    return satellites;
}

std::shared_ptr<SkyObject> BaseObjects::Merge(std::shared_ptr<Sky::SkyObject> object) {
    if (!object) return nullptr;
    // Looked up before the merge, which moves the object away and may replace what is held under
    // its id.
    const ObjectPtr before = SkyObject(object->type(), object->id);
    ObjectPtr held = SimpleObjects::Merge(std::move(object));
    // An object newly taken in is remembered for Rebuild, in place of the one it displaced. If the
    // registry keeps the one it had, merged_ stays as it is.
    if (held && held != before) {
        std::erase(merged_, before);
        merged_.push_back(held);
    }
    return held;
}

void BaseObjects::RequestUpdate() {
    auto* downloader = SkyObjectsDataDownloader::Instance();
    if (!downloader) return;
    // Both results are ignored: the records are read anew whatever the download brought.
    downloader->DownloadAndSaveAll([self = Self()](bool, bool) {
        if (const auto objects = self.lock()) objects->Refresh();
    });
}

void BaseObjects::OnHourPassed() {
    // The first 23 events load only the orbits; the 24th brings the counter to 24, sets it back to
    // 0 and loads everything instead.
    if (++hoursSinceAll_ == kHoursPerDay) {
        hoursSinceAll_ = 0;
        return RequestUpdate();
    }
    auto* downloader = SkyObjectsDataDownloader::Instance();
    if (!downloader) return;
    downloader->DownloadAndSaveOrbits([self = Self()](bool, bool) {
        if (const auto objects = self.lock()) objects->Refresh();
    });
}

void BaseObjects::Refresh() {
    Engine::Global<Engine::ThreadPool>().Run([self = Self(), records = records_] {
        records->Fetch<Data::Comet>();
        records->Fetch<Data::Asteroid>();
        records->Fetch<Data::Dwarf>();
        records->Fetch<Data::Satellite>();
        Dispatcher::Add([self] {
            const auto objects = self.lock();
            if (!objects) return;
            // Runs at once on a filled registry, otherwise after the first fill, so Rebuild never
            // works on an empty one. A plain reference is enough, as the registry itself holds and
            // calls the function; a shared pointer in its own queue would keep it alive.
            objects->InitializeAsync([&registry = *objects] {
                registry.Rebuild<Data::Comet>();
                registry.Rebuild<Data::Asteroid>();
                registry.Rebuild<Data::Dwarf>();
                registry.ObjectsUpdated(SkyObjectType::Satellite, registry.FillSatellites());
            });
        });
    });
}

// Makes one kind anew and exchanges its map as a whole. Merged objects win over the catalogue:
// with 1 and 2 built, and 2 and 5 merged, the new map holds the built 1 and the merged 2 and 5.
template <class Record>
void BaseObjects::Rebuild() {
    std::vector<ObjectPtr> built = CreateAll<Record>(*records_, HomeOf(*this));
    auto kind = std::make_shared<SkyObjectMap>();
    for (const ObjectPtr& object : built) kind->emplace(object->id, object);
    for (const ObjectPtr& object : merged_) {
        if (object->type() != Record::Type) continue;
        kind->insert_or_assign(object->id, object);
        // Subscribers must receive the same object that the map holds, hence the exchange in the
        // list too.
        std::ranges::replace_if(
            built, [&](const ObjectPtr& b) { return b->IsEqualTo(*object); }, object);
    }
    Replace(Record::Type, std::move(kind));
    ObjectsUpdated(Record::Type, built);
}

}  // namespace Tovu::Sky
