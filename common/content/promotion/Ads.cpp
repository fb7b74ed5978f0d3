/*
 * Turns the server's answer into advertisements and holds what these can do themselves: tell
 * whether they have expired, describe themselves for the log, and fetch their picture. Parsing
 * throws at the first field that is missing or wrong, and ParseAdUnits catches this for each unit,
 * so one broken unit doesn't cost the others. A picture is loaded later by Prepare; until it
 * arrives, its advertisement isn't ready. The texture goes back to the media provider when the
 * advertisement is destroyed.
 */
#include "common/content/promotion/Ads.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "common/foundation/basics/JsonFields.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/texts/UtcText.h"
#include "engine/base/Log.h"

namespace Tovu::Service::AdCore {
namespace {

using Initializer::ServiceInitializer;
using JsonFields::Member;
using JsonFields::RequiredNumber;

// Numbers count as texts here.
std::string Text(const Json& node, const char* key) {
    const Json& value = Member(node, key);
    if (value.is_string()) return value.get<std::string>();
    // Null, lists and objects give an empty text, which Required then refuses. A number such as 12
    // becomes "12".
    return value.is_primitive() && !value.is_null() ? JsonText(value) : "";
}

std::string Required(const Json& node, const char* key, const char* name) {
    std::string text = Text(node, key);
    // An empty text counts as missing, just like null.
    return text.empty() ? throw std::runtime_error(std::string(name) + " is null") : text;
}

AdAction ParseAction(const Json& node) {
    // The target alone may be empty: such a button closes the advertisement and opens nothing.
    return {Required(node, "id", "Id"), Required(node, "title", "Title"), Text(node, "targetUrl")};
}

AdPtr MakeAd(const Json& node) {
    const std::string type = Text(node, "__typename");
    // These are the same names that the loader sends as supported types, so both sides change
    // together through Name.
    if (type == Name(AdType::TextAd)) return std::make_shared<TextAd>();
    if (type == Name(AdType::ImageAd)) return std::make_shared<ImageAd>();
    if (type == Name(AdType::VideoAd)) return std::make_shared<VideoAd>();
    throw std::runtime_error("Unsupported type of ad");
}

AdPtr ParseAd(const Json& node) {
    // Null is a valid answer, a unit with nothing to show at present. It stays in the map with a
    // null pointer and isn't treated as an error.
    if (node.is_null()) return nullptr;
    AdPtr ad = MakeAd(node);
    ad->Id = Required(node, "id", "Id");
    ad->CampaignId = Required(node, "campaignId", "CampaignId");
    ad->AdId = Required(node, "adId", "AdId");
    ad->Title = Required(node, "title", "Title");
    ad->Text = Required(node, "text", "Text");
    const std::string expiresAt = Required(node, "expiresAt", "ExpiresAt");
    const auto date = UtcText::Parse(expiresAt);
    ad->ExpiresAt = date ? *date : throw std::runtime_error("ExpiresAt is wrong: \"" + expiresAt + "\"");
    const Json& actions = Member(node, "actions");
    // The list must be there but may be empty; the advertisement then has no buttons.
    if (!actions.is_array()) throw std::runtime_error("Actions is null");
    ad->TriggerCountDelay = RequiredNumber(node, "adUnitTriggerCountDelay", "TriggerCountDelay");
    ad->SessionStartDelay = RequiredNumber(node, "sessionStartSecDelay", "SessionStartDelay");
    ad->InitialSessionsCountDelay = RequiredNumber(node, "initialSessionsCountDelay", "InitialSessionsCountDelay");
    for (const Json& action : actions) ad->Actions.push_back(ParseAction(action));
    // The shared fields are filled by now; what follows depends on the type that MakeAd chose.
    if (auto* image = dynamic_cast<ImageAd*>(ad.get())) {
        image->MediaItem = Media::MediaItem<Media::ImageContent>::Parse(Member(node, "image"));
    }
    if (auto* video = dynamic_cast<VideoAd*>(ad.get())) video->VideoURL = Required(node, "videoUrl", "VideoURL");
    return ad;
}

}  // namespace

const char* Name(AdType type) {
    // In the order of the enumeration, whose value is the index. A new type needs its name at the
    // same position.
    constexpr const char* kNames[] = {"TextAd", "ImageAd", "VideoAd"};
    return kNames[static_cast<int>(type)];
}

std::optional<AdUnits> ParseAdUnits(const Json& node) {
    // No list and an empty list differ here: the first gives nothing, the second an empty map.
    if (!node.is_array()) return std::nullopt;
    AdUnits units;
    for (const Json& unit : node) {
        try {
            const std::string id = Required(unit, "id", "Id");
            // The right side is evaluated first, so an advertisement that throws leaves no null
            // entry behind. When an identifier comes twice, the later unit replaces the earlier
            // one, unless the later one is broken.
            units[id] = ParseAd(Member(unit, "ad"));
        } catch (const std::exception& error) {
            Engine::Log::Error(std::string("Can't parse FillAdUnits: ") + error.what());
        }
    }
    return units;
}

void PrintAllAdUnits(const AdUnits& units) {
    if (units.empty()) Engine::Log::Info("AdCore.AdUnit: no ad units");
    for (const auto& [id, ad] : units) {
        Engine::Log::Info(fmt::format("AdCore.AdUnit: Id: {}\nAd: {}", id, ad ? ad->ToString() : "null"));
    }
}

// The derived types put their own lines after this text.
std::string BaseAd::ToString() const {
    std::string actions;
    for (const AdAction& action : Actions) {
        actions += fmt::format("\nId: {}\nTitle: {}\nTargetURL: {}", action.Id, action.Title, action.TargetURL);
    }
    return fmt::format("Id: {}\nTitle: {}\nText: {}\nExpiresAt: {}\nActions: {}\n", Id, Title, Text,
                       UtcText::Format(ExpiresAt), actions);
}

std::string TextAd::ToString() const {
    return BaseAd::ToString() + "\nType: Text";
}

std::string ImageAd::ToString() const {
    return fmt::format("{}\nType: Image\nImage: {}\nSourceUrl: {}", BaseAd::ToString(), MediaItem.Id,
                       MediaItem.Content ? MediaItem.Content->SourceUrl : "");
}

std::string VideoAd::ToString() const {
    return fmt::format("{}\nType: Video\nVideoURL: {}", BaseAd::ToString(), VideoURL);
}

bool BaseAd::IsExpired() const {
    // At the very moment of expiry it is still valid.
    return Engine::Global<Engine::Clock>().Utc() > ExpiresAt;
}

ImageAd::~ImageAd() {
    // The provider is looked up only if there is a texture to give back, and it may be missing by
    // then.
    auto* pictures = Texture ? ServiceInitializer::Instance<Media::IMediaDataProvider>() : nullptr;
    if (pictures) pictures->Unload(Texture);
}

// Leaving early, for lack of content, of a fitting size or of a provider, keeps the texture null.
// IsReady then stays false and the advertisement is never shown, though the others are not
// affected.
void ImageAd::Prepare(const IInterfaceProvider& interfaceProvider) {
    const auto& content = MediaItem.Content;
    if (!content || !content->Thumbnails) return;
    const Media::MediaFile* thumbnail = interfaceProvider.AppropriateThumbnail(*content->Thumbnails);
    auto* pictures = ServiceInitializer::Instance<Media::IMediaDataProvider>();
    if (!thumbnail || !pictures) return;
    // Loading may outlast the advertisement, or a second Prepare may deliver another texture. In
    // both cases nobody would keep the new one, so it is unloaded at once; a texture already held
    // is not replaced.
    const auto keep = [self = Engine::Ref(this), pictures](const Media::MediaFile&, const Media::TexturePtr& texture) {
        if (self && !self->Texture) {
            self->Texture = texture;
        } else if (texture) {
            pictures->Unload(texture);
        }
    };
    pictures->LoadTexture(*thumbnail, content->SourceUrl, std::make_shared<const Media::LoadingArgs>(keep));
}

}  // namespace Tovu::Service::AdCore
