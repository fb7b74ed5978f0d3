/*
 * Supplies the built-in rating numbers, turns a set of them into JSON and back, and keeps a copy
 * of the server's file in the temporary cache. Tables tie JSON keys to fields, so reading and
 * writing use the same names. Callers of a download queue in one record for the whole application;
 * the first starts the transfer, and its end reads the file back and answers them all. A success
 * is remembered only in memory, so a new run asks the server again.
 */
#include "sky/events/forecast/StargazingIndexParams.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Identity.h"
#include "common/services/server/DownloadFile.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using JsonHelper::Member;
using Params = StargazingIndexParams;

constexpr const char* kFilename = "StargazingIndexParams.json";

// A number must be listed here to be read or written; one left out would stay 0 after loading.
constexpr std::pair<const char*, double Params::*> kNumbers[] = {
    {"cloudinessBest", &Params::CloudinessBest},
    {"cloudinessGood", &Params::CloudinessGood},
    {"cloudinessDefault", &Params::CloudinessDefault},
    {"visibilityBest", &Params::VisibilityBest},
    {"visibilityGood", &Params::VisibilityGood},
    {"visibilityDefault", &Params::VisibilityDefault},
    {"planetsBest", &Params::PlanetsBest},
    {"planetsGood", &Params::PlanetsGood},
    {"pollutionBest", &Params::PollutionBest},
    {"pollutionGood", &Params::PollutionGood},
    {"moonBest", &Params::MoonBest},
    {"moonGood", &Params::MoonGood},
};
constexpr std::pair<const char*, Params::List Params::*> kLists[] = {
    {"visibilityMetersLimits", &Params::VisibilityMetersLimits},
    {"visibilityMetersValues", &Params::VisibilityMetersValues},
};

// What this run of the application knows of the server's file.
struct Downloads {
    // When a download last succeeded and left a readable file; empty until then.
    std::optional<Engine::Clock::TimePoint> last;
    // Callers of the running download. That the list isn't empty is what marks one as running.
    std::vector<Params::Completion> waiting;
};

}  // namespace

// For inputs from 0 to 1 the equation peaks at 1: with no light pollution and no Moon, the bracket
// is 0.25 + 1 + 0.1 = 1.35, which the division cancels. The two lists go together by position, so
// 5000 metres are worth 0.75.
StargazingIndexParams StargazingIndexParams::CreateDefault() {
    return {.CloudinessBest = 0.85,
            .CloudinessGood = 0.7,
            .CloudinessDefault = 0.7,
            .VisibilityBest = 0.97,
            .VisibilityGood = 0.9,
            .VisibilityDefault = 0.95,
            .PlanetsBest = 0.7,
            .PlanetsGood = 0.5,
            .PollutionBest = 0.8,
            .PollutionGood = 0.5,
            .MoonBest = 0.8,
            .MoonGood = 0.5,
            .VisibilityMetersLimits = {{10000, 5000, 1000, 500, 100, 0}},
            .VisibilityMetersValues = {{1, 0.75, 0.3, 0.15, 0, 0}},
            .Equation = "(%%c%%) * (%%v%%) * (%%p%%*0.25 + (0.75 + (1 - %%l%%)/4) + (1 - %%m%%) * 0.1) / 1.35"};
}

std::string StargazingIndexParams::CombineParamsUrl() {
    return Engine::Files::Join(Engine::Files::Join(Paths::ServerURL(), "StargazingIndex"), kFilename);
}

std::string StargazingIndexParams::CombineParamsPath() {
    return Engine::Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), kFilename);
}

std::optional<StargazingIndexParams> StargazingIndexParams::FromDictionary(const Json& dictionary) {
    const Json& entries = Member(dictionary, "params");
    if (!entries.is_object()) return std::nullopt;
    StargazingIndexParams params;
    // A missing number becomes 0, not the built-in default.
    for (const auto& [key, number] : kNumbers) params.*number = JsonHelper::GetDouble(entries, key).value_or(0);
    for (const auto& [key, list] : kLists) {
        const Json& values = Member(entries, key);
        // Without an array the list stays absent, which is not the same as a list with no entries.
        if (!values.is_array()) continue;
        (params.*list).emplace();
        for (const Json& value : values) {
            if (const auto number = JsonHelper::ParseDouble(value)) (params.*list)->push_back(*number);
        }
    }
    if (const Json& equation = Member(entries, "equation"); equation.is_string()) params.Equation = equation;
    return params;
}

Json StargazingIndexParams::ToDictionary() const {
    Json entries = Json::object();
    for (const auto& [key, number] : kNumbers) entries[key] = this->*number;
    // An absent list is written as null, which reads back as absent.
    for (const auto& [key, list] : kLists) entries[key] = this->*list ? Json(*(this->*list)) : Json();
    entries["equation"] = JsonHelper::StringNode(Equation);
    return {{"params", std::move(entries)}};
}

std::optional<StargazingIndexParams> StargazingIndexParams::LoadCached() {
    const auto text = Engine::Files::ReadText(CombineParamsPath());
    return text ? FromDictionary(ParseJson(*text)) : std::nullopt;
}

void StargazingIndexParams::Download(Completion completion) {
    using Network::DownloadFile::DownloadStatus;
    auto& downloads = Engine::Global<Downloads>();
    // For a day after a success the cached file answers at once, before this function returns.
    if (downloads.last && Engine::Global<Engine::Clock>().IsRecent(*downloads.last, std::chrono::days(1)))
        return completion(LoadCached());
    downloads.waiting.push_back(std::move(completion));
    // A download is already under way and will answer this caller too.
    if (downloads.waiting.size() > 1) return;
    Network::DownloadFile::Load(
        CombineParamsUrl(), CombineParamsPath(), {.etagCheck = true}, [](DownloadStatus status) {
            auto& ended = Engine::Global<Downloads>();
            const auto params = LoadCached();
            if (!params) {
                Engine::Files::Delete(CombineParamsPath());  // the next call asks for it whole
            } else if (status == DownloadStatus::Complete || status == DownloadStatus::NotModified) {
                // After any other outcome the time stays as it was, so the next call asks the
                // server again, while these callers still get the cached copy.
                ended.last = Engine::Global<Engine::Clock>().Utc();
            }
            // The queue is emptied before the calls, so a completion that asks for another
            // download can't change the list being walked.
            for (const Completion& call : std::exchange(ended.waiting, {})) call(params);
        });
}

}  // namespace Tovu::Sky::SkyCalculator
