/*
 * Starts the requested loads side by side and joins their endings in one shared counter, so that
 * whoever asked hears of them in a single call. A part that fails does not stop the others; the
 * result is true as soon as one has succeeded. Files land in the temporary cache under the name of
 * their request, and IssCrews reads its file from there, so it has nothing new to tell before the
 * load has ended.
 */
#include "sky/events/tonight/DataProvider.h"

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/server/DownloadFile.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/model/satellites/ISatellitesLoader.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

IObjects* Registry() {
    return Initializer::ServiceInitializer::Instance<IObjects>();
}

// Calls back when every part of a load has ended.
struct Load {
    std::function<void(bool)> completion;
    std::size_t waiting;
    bool anything = false;

    void End(bool success) {
        // One success is enough, and a later failure does not take it back.
        anything = anything || success;
        // With two requests the count starts at 3 and falls to 2, 1 and 0, wherever the closing
        // call of LoadServerData comes among them. A part that ended twice would call back too
        // early.
        if (--waiting == 0 && completion) completion(anything);
    }
};

}  // namespace

DataProvider::DataProvider(Request request, const AstronomyTimeZoneInfo& zone) : request_(std::move(request)) {
    calendar_->SetTimeZone(zone);
}

std::string DataProvider::FilePath(const std::string& request) {
    return Engine::Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), request);
}

bool DataProvider::HasIss() {
    const IObjects* objects = Registry();
    return objects && objects->SkyObject(SkyObjectType::Satellite, CalendarEventObject::Iss.Number);
}

void DataProvider::LoadServerData(std::function<void(bool)> completion) {
    // One more than there are parts: it ends when all have begun.
    const auto load = std::make_shared<Load>(Load{std::move(completion), request_.size() + 1});
    for (const auto& [name, address] : request_) {
        if (name == ServerEventsRequest) {
            // The handler holds its own subscription, so that it can cancel it at the first
            // report. Otherwise a later update of the calendar would lower the count again.
            const auto waiting = std::make_shared<Engine::Subscription>();
            *waiting = calendar_->CalendarDataUpdated.Subscribe([load, waiting](bool success, bool) {
                waiting->Cancel();
                load->End(success);
            });
            // Comes after the subscription, so that a report made at once is heard too.
            calendar_->Update();
        } else if (name == IssRequest) {
            ISatellitesLoader* satellites = Registry() ? Registry()->SatellitesLoader() : nullptr;
            if (HasIss()) {
                load->End(true);
            } else if (satellites) {
                satellites->LoadSatellite(CalendarEventObject::Iss.Number,
                                          [load](const auto& satellite) { load->End(satellite != nullptr); });
            } else {
                load->End(false);
            }
        } else {
            using Network::DownloadFile::DownloadStatus;
            Network::DownloadFile::Load(address, FilePath(name), {.etagCheck = true}, [load](DownloadStatus status) {
                // An unchanged file counts as success, since the copy from an earlier load still
                // serves.
                load->End(status == DownloadStatus::Complete || status == DownloadStatus::NotModified);
            });
        }
    }
    // Gives up the extra part. It counts as success only when nothing was requested: then the
    // count goes from 1 to 0 here, and the callback gets true at once.
    load->End(request_.empty());
}

Json DataProvider::IssCrews() const {
    const auto text = Engine::Files::ReadText(FilePath(IssCrewRequest));
    // A file that is missing and one without a list of missions both end in the branch below.
    const Json missions = text ? JsonHelper::Member(ParseJson(*text), "missions") : nullptr;
    if (missions.is_array()) return missions;
    Engine::Files::Delete(FilePath(IssCrewRequest));  // so that the next start asks again
    return nullptr;
}

}  // namespace Tovu::Sky::SkyCalculator
