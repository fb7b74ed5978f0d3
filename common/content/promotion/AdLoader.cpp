/*
 * Builds the GraphQL queries for advertisements and posts them to the query pool, whose answers
 * arrive in callbacks. A list of units goes through ParseAdUnits to the listeners of
 * AdUnitsUpdated, whereas a failed query is only logged and leaves the listeners with what they
 * have. A confirmed start of an impression leads to a new request for units; the end of one leads
 * to nothing more.
 */
#include "common/content/promotion/AdLoader.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/services/media/MediaQueryDetails.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Log.h"

namespace Tovu::Service::AdCore {
namespace {

using Core::GraphQL::QueryRequest;
using Status = QueryRequest::Status;

// The server knows these by the hashes of their texts: every blank and every tab counts. The fragment for files follows
// the first one.
constexpr std::string_view kChannelDetails = R"(
			query adUnits($adUnitIds: [AdUnitID!]!, $langCode: AdLangCode, $imageLangCode: LangCode, $tzOffset: TimeZoneOffset, $excludeTags: [String!], $supportedAdTypes: [AdTypename!]) {
				adUnits(ids: $adUnitIds) {
					id
					ad (langCode: $langCode, tzOffset: $tzOffset, excludeTags: $excludeTags, supportedAdTypes: $supportedAdTypes){
						...ad
					}
				}
			}
			fragment ad on Ad {
				id
				campaignId
				adId
				__typename
				expiresAt
				adUnitTriggerCountDelay
				sessionStartSecDelay
				initialSessionsCountDelay
				title
				text
				actions {
					id
					targetUrl
					title
				}
				...imageAd
				...videoAd
			}
			
			fragment imageAd on ImageAd {
				image {
					id
					content (langCode: $imageLangCode) {
						langCode
						name
						description
						copyrights{
							author
							url
						}
						sourceUrl
						thumbnails {
							...mediaFile
						}
						downloadUrl
					}
				}
			}
			
			fragment videoAd on VideoAd {
				videoUrl
			}

			)";
// The variable adId carries the Id of the advertisement here and in the next text, not its AdId.
constexpr const char* kStartAdImpressionDetails = R"(
			mutation adImpressionStart($adId: AdID!) {
				adImpressionStart(id: $adId)
			})";
constexpr const char* kFinishAdImpressionDetails = R"(
			mutation adImpressionFinish($adId: AdID!, $actionId: ActionID!) {
				adImpressionFinish(id: $adId, actionId: $actionId)
			})";

void LogFailure(const char* operation, Status status) {
    Engine::Log::Error(std::string("AdLoader.") + operation + ": " + QueryRequest::Name(status));
}

}  // namespace

// The identifiers of the units are read once, here. Language, time zone and installed applications
// are read anew for each request, so a change of states takes effect with the request that it
// causes.
AdLoader::AdLoader(IStatesProvider& states, std::vector<AdType> supportedTypes)
    : states_(states), supportedTypes_(std::move(supportedTypes)), adUnitIds_(states.AdUnitIds()) {
    statesUpdated_ = states.StatesUpdated.Subscribe([this] { FillAdUnits(); });
}

void AdLoader::FillAdUnits() {
    // The same language goes out twice because the query declares two types for it, AdLangCode for
    // the words and LangCode for the picture.
    Json variables{{"langCode", states_.Language()},
                   {"imageLangCode", states_.Language()},
                   {"tzOffset", std::to_string(states_.TimeZoneOffset())},
                   {"adUnitIds", adUnitIds_}};
    // With no installed applications the variable is left out altogether instead of being sent as
    // an empty list.
    if (const auto installed = states_.InstalledApps(); !installed.empty()) variables["excludeTags"] = installed;
    // The first push_back turns the missing entry into an array, so without supported types there
    // is no such variable either.
    for (const AdType type : supportedTypes_) variables["supportedAdTypes"].push_back(Name(type));
    // The answer may come after the loader has gone; it is then dropped, be it a success or a
    // failure.
    const auto complete = [self = Engine::Ref(this)](const std::string&, Status status, const Json& node) {
        if (!self) return;
        if (status != Status::Complete) return LogFailure("FillAdUnits", status);
        self->AdUnitsUpdated(ParseAdUnits(node));
    };
    // The query uses the fragment mediaFile without defining it, so the appended text has to bring
    // it.
    Core::GraphQL::QueryPool::Post(
        {"adUnits", std::string(kChannelDetails).append(Media::kMediaFileFragment), complete}, std::move(variables),
        states_);
}

void AdLoader::StartAdImpression(const BaseAd& ad) {
    const auto complete = [self = Engine::Ref(this)](const std::string&, Status status, const Json&) {
        if (status != Status::Complete) return LogFailure("StartAdImpression", status);
        // Waiting for the confirmation makes the new request follow the server's record of this
        // impression.
        if (self) self->FillAdUnits();
    };
    Core::GraphQL::QueryPool::Post({"adImpressionStart", kStartAdImpressionDetails, complete}, {{"adId", ad.Id}},
                                   states_);
}

void AdLoader::FinishAdImpression(const BaseAd& ad, const AdAction* action) {
    // Captures nothing, so the outcome is handled even if the loader has gone by then.
    const auto complete = [](const std::string&, Status status, const Json&) {
        if (status != Status::Complete) LogFailure("FinishAdImpression", status);
    };
    // The mutation demands an action, so the back key needs a name of its own in place of null.
    Core::GraphQL::QueryPool::Post({"adImpressionFinish", kFinishAdImpressionDetails, complete},
                                   {{"adId", ad.Id}, {"actionId", action ? action->Id : "back"}}, states_);
}

}  // namespace Tovu::Service::AdCore
