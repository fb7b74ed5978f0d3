#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/content/media/IMediaDataProvider.h"
#include "common/foundation/basics/Json.h"
#include "engine/base/Clock.h"
#include "engine/base/Ref.h"

// The maker's own advertisements: a few words with one or two buttons. Each belongs to a unit, a place of the
// application where one may appear.
namespace Tovu::Service::AdCore {

enum class AdType { TextAd, ImageAd, VideoAd };
const char* Name(AdType type);  // on the server

struct AdAction {
    std::string Id;
    std::string Title;      // of its button
    std::string TargetURL;  // what the button opens; may be empty
};

class IInterfaceProvider;

struct BaseAd : Engine::Referable {
    virtual ~BaseAd() = default;

    std::string Id;
    std::string CampaignId;
    std::string AdId;
    std::string Title;
    std::string Text;
    std::vector<AdAction> Actions;
    Engine::Clock::TimePoint ExpiresAt;
    int TriggerCountDelay = 0;          // attempts to show it that fail first
    int SessionStartDelay = 0;          // seconds since the start
    int InitialSessionsCountDelay = 0;  // launches since the installation

    bool IsExpired() const;
    virtual AdType Type() const = 0;
    virtual bool IsReady() const { return true; }
    // Fetches what it needs before it can be shown.
    virtual void Prepare(const IInterfaceProvider&) {}
    // For the log.
    virtual std::string ToString() const;
};

struct TextAd : BaseAd {
    AdType Type() const override { return AdType::TextAd; }
    std::string ToString() const override;
};

struct ImageAd : BaseAd {
    ~ImageAd() override;

    Media::MediaItem<Media::ImageContent> MediaItem;
    Media::TexturePtr Texture;  // null until it was prepared

    AdType Type() const override { return AdType::ImageAd; }
    bool IsReady() const override { return Texture != nullptr; }
    void Prepare(const IInterfaceProvider& interfaceProvider) override;
    std::string ToString() const override;
};

struct VideoAd : BaseAd {
    std::string VideoURL;
    AdType Type() const override { return AdType::VideoAd; }
    std::string ToString() const override;
};

using AdPtr = std::shared_ptr<BaseAd>;
// By the identifiers of the units; null where the server has nothing to show.
using AdUnits = std::map<std::string, AdPtr>;

// Nothing for what is no list. Units that are broken are logged and left out.
std::optional<AdUnits> ParseAdUnits(const Json& node);
// Into the log.
void PrintAllAdUnits(const AdUnits& units);

// Shows advertisements.
class IInterfaceProvider {
public:
    // With the button that closed it, or null for the back key.
    using AdActionCompletionHandler = std::function<void(const AdPtr& ad, const AdAction* action)>;

    virtual ~IInterfaceProvider() = default;
    virtual std::vector<AdType> SupportedAdTypes() const = 0;
    // False when it can't be shown now; no call comes then.
    virtual bool ShowAd(const AdPtr& ad, AdActionCompletionHandler completion) = 0;
    // The size to show; null for none.
    virtual const Media::MediaFile* AppropriateThumbnail(const std::vector<Media::MediaFile>& thumbnails) const = 0;
};

}  // namespace Tovu::Service::AdCore
