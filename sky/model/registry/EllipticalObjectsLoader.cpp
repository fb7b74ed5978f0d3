/*
 * Updates the small bodies in the older database from two server documents and announces the
 * result. Requests gather in a queue, and the first of them starts the chain: Ask loads the
 * orbits, LoadInfo the descriptions, Merge has both files parsed and stored beside the frames, and
 * Complete answers the whole queue. Each way through the chain must end in Complete while the
 * loader lives, because a queue that is not emptied keeps later requests from starting an update.
 * The announced bodies are built from the catalogue, not from the parsed rows.
 */
#include "sky/model/registry/EllipticalObjectsLoader.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/startup/Versions.h"
#include "common/services/server/DownloadFile.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "sky/catalog/feeds/ServerObjectReader.h"
#include "sky/catalog/feeds/SharedDownload.h"
#include "sky/catalog/objects/ObjectsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/model/frames/IObjects.h"
#include "sky/model/registry/CreateObject.h"

namespace Tovu::Sky {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Network::DownloadFile::DownloadStatus;
using Objects::EllipticalObject;

// Also the order in which the kinds are announced to a request for all.
constexpr SkyObjectType kKinds[] = {SkyObjectType::Comet, SkyObjectType::Asteroid, SkyObjectType::Dwarf};

std::string CachePath(const char* file) {
    return Files::Join(Global<Engine::Folders>().TemporaryCache(), file);
}
std::string FileQuenvarPath() {
    return CachePath("server_objects_elements");
}
std::string FileInfoPath() {
    return CachePath("server_objects_info");
}

// The documents of a view by their ids, in the order in which these appear. Of two with one id the later one counts.
class Documents {
public:
    explicit Documents(const std::string& view) {
        const Json answer = ParseJson(view);
        const Json& rows = answer.at("rows");
        if (!rows.is_array()) throw std::runtime_error("no list of rows");
        for (const Json& row : rows) {
            // Only rows that are no objects are passed over. A row without value or _id throws and
            // ends the reading of the whole document.
            if (!row.is_object()) continue;
            const Json& document = row.at("value");
            const std::string id = document.at("_id");
            // The map holds indices, since growing the list may move its elements. Ids a, b, a
            // give a the index 0 and b the index 1; the third row then overwrites the document at
            // 0.
            const auto [place, isNew] = places_.try_emplace(id, list_.size());
            if (isNew) list_.emplace_back(id, nullptr);
            list_[place->second].second = document;
        }
    }
    // The pointer is good as long as this object lives, as the list does not change after
    // construction.
    const Json* Find(const std::string& id) const {
        const auto place = places_.find(id);
        return place == places_.end() ? nullptr : &list_[place->second].second;
    }
    auto begin() const { return list_.begin(); }
    auto end() const { return list_.end(); }

private:
    std::vector<std::pair<std::string, Json>> list_;
    std::map<std::string, std::size_t> places_;
};

// Throws both when the field is missing and when it cannot be read as a number.
double Number(const Json& node, const char* name) {
    const auto number = JsonHelper::ParseDouble(node.at(name));
    return number ? *number : throw std::runtime_error(std::string(name) + " is no number");
}
// Only a missing field gives 0; one that is there but unreadable still throws.
float NumberIfThere(const Json& node, const char* name) {
    return node.contains(name) ? static_cast<float>(Number(node, name)) : 0;
}

// Nothing for what is no small body, or has no orbit.
std::optional<EllipticalObject> ParseElliptical(const Json& quenvar, const Json& info) {
    static const std::map<std::string, SkyObjectType> types{
        {"asteroid", SkyObjectType::Asteroid}, {"comet", SkyObjectType::Comet}, {"dwarf", SkyObjectType::Dwarf}};
    const auto type = types.find(JsonHelper::ParseString(info.at("subtype")).value_or(""));
    const Json& elements = quenvar.at("elements");
    // An empty result leaves the body out without a word, whereas the exceptions here are written
    // to the log by Parse.
    if (type == types.end() || !elements.is_object()) return std::nullopt;
    const auto id = JsonHelper::ParseInt(info.at("spk_id"));
    const auto orbit = ServerObjectReader::ParseOrbit(elements);
    if (!id || !orbit) throw std::runtime_error(id ? "an element is missing" : "spk_id is no number");

    EllipticalObject body{*orbit, *id, type->second, info.at("name")};
    // A backslash followed by t or n, two characters in the text, becomes a real tab or line
    // break.
    body.Info = Replace(Replace(info.at("info"), "\\t", "\t"), "\\n", "\n");
    body.DescriptionURL = info.at("info_url");
    body.Radius = NumberIfThere(info, "radius");
    body.Albedo = NumberIfThere(info, "albedo");
    const Json& config = JsonHelper::Member(info, "config");
    // Without an object the text is still valid JSON.
    body.Config = config.is_object() ? JsonText(config) : "null";
    body.FromServer = true;
    // The date of observation decides about the whole group: with it the linear diameter and the
    // magnitude are required, and only the angular diameter may be missing.
    if (info.contains("comet_observation_jd")) {
        body.CometObservationJD = Number(info, "comet_observation_jd");
        body.CometLinearComaDiameter = static_cast<float>(Number(info, "comet_coma_diameter"));
        body.CometAngularComaDiameter = NumberIfThere(info, "comet_coma_angular");
        body.CometMagnitude = static_cast<float>(Number(info, "comet_magnitude"));
    }
    return body;
}

// Runs beside the frames.
void MergeFiles() {
    const auto orbits = Files::ReadText(FileQuenvarPath());
    const auto infos = Files::ReadText(FileInfoPath());
    // An empty file counts as unreadable too. The exception reaches Merge, which reports the
    // update as failed.
    if (!orbits || !infos || orbits->empty() || infos->empty()) throw std::runtime_error("can't read server objects");
    auto bodies = EllipticalObjectsLoader::Parse(*orbits, *infos);
    std::map<int, EllipticalObject> stored;
    auto& database = Global<ObjectsDB>();
    for (EllipticalObject& body : database.GetAll<EllipticalObject>()) stored.emplace(body.Id, std::move(body));
    for (EllipticalObject& body : bodies) {
        // The server's answer says nothing of models and textures, so both flags are carried over
        // from the stored row with the same id; otherwise the update would write their defaults.
        const auto old = stored.find(body.Id);
        if (old == stored.end()) continue;
        body.HasModel = old->second.HasModel;
        body.HasTexture = old->second.HasTexture;
    }
    database.UpdateEllipticalsFromServer(bodies);
    // Comes last, so that after an exception above the orbits do not count as taken; this is the
    // other half of isTakenLater in Ask.
    Network::DownloadFile::Taken(FileQuenvarPath());
}

template <class Record>
void AddBodies(std::vector<std::shared_ptr<SkyObject>>& bodies, SkyObjectsDataProvider& records,
               const HomeSystem& home) {
    for (const auto& record : records.GetAll<Record>()) {
        if (auto body = CreateObject(*record, home)) bodies.push_back(std::move(body));
    }
}

// All small bodies, made anew from the catalogue.
std::vector<std::shared_ptr<SkyObject>> CreateEllipticals() {
    std::vector<std::shared_ptr<SkyObject>> bodies;
    const auto* objects = Initializer::ServiceInitializer::Instance<IObjects>();
    auto* records = Initializer::ServiceInitializer::Instance<SkyObjectsDataProvider>();
    // Without both services the list is empty, and the requests are answered all the same.
    if (!objects || !records) return bodies;
    const HomeSystem home = HomeOf(*objects);
    AddBodies<Data::Asteroid>(bodies, *records, home);
    AddBodies<Data::Dwarf>(bodies, *records, home);
    AddBodies<Data::Comet>(bodies, *records, home);
    return bodies;
}

}  // namespace

std::string EllipticalObjectsLoader::RequestQuenvarUrl() {
    // Cutting off the fraction gives the day: 2460310.7 becomes 2460310. The keys then run from
    // [2460310] to [2460310,{}], and as CouchDB sorts an object after all other values, this
    // covers every key that begins with that day. The doubled braces are how fmt writes single
    // ones.
    const auto day = static_cast<long long>(Global<Engine::Clock>().JulianDate());
    return fmt::format("{0}/tovu-horizons/_design/quenvar/_view/by_jd?start_key=[{1}]&end_key=[{1},{{}}]",
                       Paths::CouchServerURL(), day);
}

std::string EllipticalObjectsLoader::RequestInfoUrl() {
    return Paths::CouchServerURL() + "/tovu-horizons/_design/objects/_view/by_name";
}

void EllipticalObjectsLoader::RequestUpdate() {
    RequestUpdate(SkyObjectType::None);
}

void EllipticalObjectsLoader::RequestUpdate(SkyObjectType type) {
    Ask({type, std::nullopt});
}

void EllipticalObjectsLoader::RequestUpdate(const SkyObject& skyObject) {
    Ask({skyObject.type(), skyObject.id});
}

// Whoever asks while an update is under way gets that one.
void EllipticalObjectsLoader::Ask(const Request& request) {
    requests_.push_back(request);
    // The queue serves as the mark of an update under way, so the request must be added before
    // this test.
    if (requests_.size() > 1) return;
    const std::string path = FileQuenvarPath();
    Engine::Log::Info("EllipticalObjectsLoader.RequestUpdate: url: " + RequestQuenvarUrl() + " path: " + path);
    if (Global<Versions>().IsNewVersionLaunch()) {
        Engine::Log::Info("EllipticalObjectsLoader.ClearQuenvarFiles");
        // The file and its etag go together: with the etag left, the server could answer that
        // nothing has changed, and no orbits would be loaded.
        Files::Delete(path);
        Files::Delete(path + ".etag");
    }
    const auto take = [weak = weak_from_this()](DownloadStatus status) {
        const auto self = weak.lock();
        if (!self) return;
        // Unchanged orbits end the update as well, since there is nothing new to merge. The
        // answers then carry no bodies.
        if (status != DownloadStatus::Complete) return self->Complete(false);
        self->LoadInfo();
    };
    Network::DownloadFile::Load(RequestQuenvarUrl(), path, {.etagCheck = true, .isTakenLater = true}, take);
}

void EllipticalObjectsLoader::LoadInfo() {
    const auto take = [weak = weak_from_this()](DownloadStatus status) {
        const auto self = weak.lock();
        if (!self) return;
        // Here an unchanged file is welcome: new orbits still have to be joined with the
        // descriptions already on disk.
        const bool isThere = status == DownloadStatus::Complete || status == DownloadStatus::NotModified;
        if (!isThere) return self->Complete(false);
        Dispatcher::Add(Merge(self));
    };
    Network::DownloadFile::Load(RequestInfoUrl(), FileInfoPath(), {.etagCheck = true}, take);
}

// Takes the pointer by value, so the loader stays alive in the coroutine's frame until the storage
// work is done.
Engine::Routine EllipticalObjectsLoader::Merge(std::shared_ptr<EllipticalObjectsLoader> self) {
    bool isMerged = false;
    try {
        Engine::Routine merging = StorageWork(MergeFiles);
        co_await merging;
        isMerged = true;
    } catch (const std::exception& error) {
        Engine::Log::Error(fmt::format(
            "EllipticalObjectsLoader.ParseData: Can't parse server objects. Quenvar: {} info: {}. Exception: {}",
            FileQuenvarPath(), FileInfoPath(), error.what()));
        Files::Delete(FileInfoPath());  // asks for it anew
    }
    // Stands outside the try block, so an exception from a subscriber is not mistaken for a failed
    // merge and does not delete the descriptions.
    self->Complete(isMerged);
}

EllipticalObjectsLoader::Rows EllipticalObjectsLoader::Parse(const std::string& quenvarJson,
                                                             const std::string& infoJson) {
    const Documents orbits(quenvarJson);
    Rows rows;
    // The descriptions lead: an orbit without one is passed over silently, while a description
    // without an orbit is logged. An exception from a single body costs only that body, but one
    // from reading either document leaves the function.
    for (const auto& [id, info] : Documents(infoJson)) {
        const auto leaveOut = [&](const std::string& why) {
            Engine::Log::Error("EllipticalObjectsLoader.ParseData: " + why);
        };
        const Json* orbit = orbits.Find(id);
        if (!orbit) {
            leaveOut("No orbit quenvar for " + JsonHelper::ParseString(JsonHelper::Member(info, "name")).value_or(id));
            continue;
        }
        try {
            if (auto body = ParseElliptical(*orbit, info)) rows.push_back(*std::move(body));
        } catch (const std::exception& error) {
            leaveOut("Can't parse elliptical info. Name: " + id + ". Exception: " + error.what() + " " +
                     JsonText(info));
        }
    }
    return rows;
}

void EllipticalObjectsLoader::Complete(bool isUpdated) {
    const auto bodies = isUpdated ? CreateEllipticals() : Bodies();
    // The queue is emptied before the first answer, so a subscriber who asks again from its
    // callback starts a new update instead of joining the finished one.
    for (const Request& request : std::exchange(requests_, {})) Answer(request, bodies);
}

// A request with a kind and an id gets one ObjectUpdated, with null if no such body was built. A
// kind alone gets one ObjectsUpdated, and None gets three, one for each of kKinds. Lists may be
// empty, as they are after a failed update.
void EllipticalObjectsLoader::Answer(const Request& request, const Bodies& bodies) const {
    const bool isForAll = request.type == SkyObjectType::None;
    if (request.id && !isForAll) {
        const auto found = std::ranges::find_if(
            bodies, [&](const auto& body) { return body->type() == request.type && body->id == *request.id; });
        return ObjectUpdated(found == bodies.end() ? nullptr : *found);
    }
    for (const SkyObjectType kind : kKinds) {
        if (!isForAll && request.type != kind) continue;
        std::vector<std::shared_ptr<SkyObject>> ofKind;
        std::ranges::copy_if(bodies, std::back_inserter(ofKind),
                             [&](const auto& body) { return body->type() == kind; });
        ObjectsUpdated(kind, ofKind);
    }
}

}  // namespace Tovu::Sky
