/*
 * Downloads a file to a path and keeps the server's tag in a second file beside it. Load and
 * EnqueueLoad both pack their arguments into a Work for Begin, which settles the cases that need
 * no request and otherwise hands a prepared request to LoadRoutine through the Dispatcher. Judge
 * turns the answer into a status and renews the tag. The next Prepare reads that tag back to make
 * its request conditional.
 */
#include "common/services/server/DownloadFile.h"

#include <fmt/format.h>

#include <chrono>
#include <filesystem>
#include <stdexcept>

#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "common/foundation/startup/BackgroundWorkQueue.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/net/Address.h"
#include "engine/net/HttpClient.h"

namespace Tovu::Network {
namespace {

namespace Files = Engine::Files;
using DownloadFile::DownloadStatus;
using Engine::Global;
using Engine::HttpAnswer;

// A type of its own gives these downloads their own global queue.
struct Queue {
    BackgroundWorkQueue works;
};

// Copied from step to step, since the caller's arguments are gone by the time the answer arrives.
struct Work {
    std::string url;
    std::string path;
    DownloadFile::Params parameters;
    DownloadFile::Complete complete;

    void Finish(DownloadStatus status) const {
        if (complete) complete(status);
    }
};

// "Wed, 12 Aug 2026 17:46:00 GMT"
std::string HttpDate(Engine::Clock::TimePoint time) {
    using namespace std::chrono;
    constexpr const char* kDays[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    constexpr const char* kMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                       "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    // Splits the time into a day and the rest. Rounding down keeps the rest between 0 and 24 hours
    // even before 1970.
    const auto day = floor<days>(time);
    const year_month_day date(day);
    const hh_mm_ss clock(floor<seconds>(time - day));
    // Weekdays count from 0 for Sunday, as the table does, but months from 1, hence the
    // subtraction: August is 8 and stands at index 7. The fixed English names keep the date
    // independent of the device's language.
    return fmt::format("{}, {:02} {} {:04} {:02}:{:02}:{:02} GMT", kDays[weekday(day).c_encoding()],
                       static_cast<unsigned>(date.day()), kMonths[static_cast<unsigned>(date.month()) - 1],
                       static_cast<int>(date.year()), clock.hours().count(), clock.minutes().count(),
                       clock.seconds().count());
}

std::string EtagPath(const std::string& path) {
    return path + ".etag";
}

// Of a file that nobody has taken yet.
std::string NewEtagPath(const std::string& path) {
    return EtagPath(path) + ".new";
}

// An empty wanted type accepts any answer; with a wanted type, an answer that names none is
// refused.
bool IsWanted(const std::string& contentType, const HttpAnswer& answer) {
    const std::string* type = answer.headers.Find("Content-Type");
    return contentType.empty() || (type && Files::Matches(*type, contentType));
}

Engine::HttpRequest Prepare(const Work& work) {
    Engine::HttpRequest request{.address = work.url, .file = work.path};
    request.mostBytes = work.parameters.mostBytes;
    const auto set = [&](const std::string& name, const std::string& value) {
        // A header that cannot be set is reported and left out, and the request goes on without
        // it.
        if (name.empty()) return;
        try {
            request.headers.Set(name, value);
        } catch (const std::invalid_argument& error) {
            Metrics::CrashlyticsHelper::LogException("DownloadHeader: " + std::string(error.what()));
        }
    };
    for (const auto& [name, value] : work.parameters.header) set(name, value);
    set("Accept-Encoding", "gzip, identity");
    if (work.parameters.dateCheck) {
        // With no old file there is no date and no condition, so the server has to send the file.
        if (const auto time = Files::LastWriteTime(work.path)) set("If-Modified-Since", HttpDate(*time));
    }
    if (work.parameters.etagCheck) {
        if (const std::string etag = DownloadFile::LoadEtagFromFile(work.path); !etag.empty()) {
            set("If-None-Match", etag);
        }
    }
    // The type is copied into the function because the request outlives this call. Judge applies
    // the same rule again to the final answer.
    request.acceptsFile = [contentType = work.parameters.contentType](const HttpAnswer& answer) {
        return IsWanted(contentType, answer);
    };
    return request;
}

DownloadStatus Judge(const Work& work, const HttpAnswer& answer) {
    // Tested before the general failure, so that a problem with the storage is not reported as one
    // of the network.
    if (answer.cannotWrite) {
        Engine::Log::Error("DownloadFile.LoadRoutine: " + answer.Error());
        return DownloadStatus::WriteError;
    }
    if (answer.HasFailed()) {
        const std::string authority = Engine::Address::Authority(work.url);
        const auto& log = answer.status == 404 ? Engine::Log::Info : Engine::Log::Warning;  // many files are optional
        log("DownloadFile.LoadRoutine: " + authority + ": " + answer.Error());
        Metrics::Analytics::LogEvent("RequestError", authority, std::to_string(answer.status));
        return DownloadStatus::LoadingError;
    }
    // Comes before the check of the type, since an answer without a body need not name one. The
    // tag files stay as they are.
    if (answer.status == 304) return DownloadStatus::NotModified;
    if (!IsWanted(work.parameters.contentType, answer)) {
        Engine::Log::Info("DownloadFile.CheckParams: " + work.parameters.contentType + " is wanted, not " +
                          answer.headers.Get("Content-Type"));
        return DownloadStatus::LoadingError;
    }
    // A tag of the file before, or one for half a file, would keep this one from ever being renewed.
    const std::string etag = answer.isWhole ? answer.headers.Get("ETag") : "";
    Files::Delete(EtagPath(work.path));
    Files::Delete(NewEtagPath(work.path));
    if (!etag.empty()) {
        // For "a.png" the tag goes to "a.png.etag", or to "a.png.etag.new" until Taken is called.
        // LoadEtagFromFile reads only the former, so a file that was never taken is requested
        // without a tag.
        const auto path = work.parameters.isTakenLater ? &NewEtagPath : &EtagPath;
        Files::Write(path(work.path), etag, Files::Flush::Start);
    }
    return DownloadStatus::Complete;
}

Engine::Routine LoadRoutine(Work work, Engine::HttpRequest request) {
    Engine::HttpTransfer transfer;
    // False for a folder that cannot be made as well as for a request that cannot be started; both
    // end as WriteError before any waiting.
    bool canWrite = Files::MakeFolder(std::filesystem::path(work.path).parent_path());
    try {
        if (canWrite) transfer = Global<Engine::HttpClient>().Send(std::move(request));
    } catch (const std::runtime_error& error) {
        Engine::Log::Error("DownloadFile.LoadRoutine: " + std::string(error.what()));
        canWrite = false;
    }
    if (!canWrite) {
        work.Finish(DownloadStatus::WriteError);
        co_return;
    }
    co_await Engine::Until([&] { return transfer.IsDone(); });
    work.Finish(Judge(work, transfer.Answer()));
}

// On any thread.
void Begin(const Work& work) {
    // Even an immediate result goes through the Dispatcher, so the callback does not run inside
    // the caller's own call.
    const auto finish = [&](DownloadStatus status) { Dispatcher::Add([work, status] { work.Finish(status); }); };
    // Comes before the check of the address, so an existing file is good enough even without a
    // server.
    if (work.parameters.existCheck && Files::Exists(work.path)) return finish(DownloadStatus::NotModified);
    // Without a server there is nobody to ask, and nothing wrong.
    if (Engine::Address::Authority(work.url).empty()) return finish(DownloadStatus::LoadingError);
    // Prepare runs here, on the calling thread, while the capture is built; for EnqueueLoad that
    // keeps its file reads on the queue. Only the start of the routine is left to the Dispatcher.
    Dispatcher::Add([work, request = Prepare(work)] { Dispatcher::Add(LoadRoutine(work, request)); });
}

}  // namespace

void DownloadFile::Load(const std::string& url, const std::string& path, Params parameters, Complete complete) {
    Begin({url, path, std::move(parameters), std::move(complete)});
}

std::shared_ptr<ICancelable> DownloadFile::EnqueueLoad(const std::string& url, const std::string& path,
                                                       Params parameters, Complete complete) {
    const Work work{url, path, std::move(parameters), std::move(complete)};
    return Global<Queue>().works.EnqueueWork([work] { Begin(work); });
}

void DownloadFile::Taken(const std::string& path) {
    // Without a waiting tag nothing happens, so a second call does no harm.
    if (Files::Exists(NewEtagPath(path))) Files::Move(NewEtagPath(path), EtagPath(path));
}

std::string DownloadFile::LoadEtagFromFile(const std::string& path) {
    // A tag whose file is gone must not be used: the server could answer 304 with no old file to
    // fall back on.
    if (!Files::Exists(path)) return {};
    std::string etag = Files::Read(EtagPath(path)).value_or("");
    // A tag begins with a quote, or with W/ and a quote if it is weak. Other content counts as no
    // tag.
    return etag.starts_with('"') || etag.starts_with("W/\"") ? etag : std::string();
}

}  // namespace Tovu::Network
