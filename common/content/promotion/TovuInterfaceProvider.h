#pragma once

#include "common/content/promotion/Ads.h"
#include "common/screens/alerts/AlertManager.h"

namespace Tovu::Service::AdCore {

// Shows advertisements as alerts, with or without a picture.
class TovuInterfaceProvider : public IInterfaceProvider {
public:
    explicit TovuInterfaceProvider(Interface::Alerts::AlertManager& alertManager);

    std::vector<AdType> SupportedAdTypes() const override { return supportedAdTypes_; }
    // False also while another alert is open.
    bool ShowAd(const AdPtr& ad, AdActionCompletionHandler completion) override;
    // One that is large enough for an alert, or else the first.
    const Media::MediaFile* AppropriateThumbnail(const std::vector<Media::MediaFile>& thumbnails) const override;

private:
    Engine::Ref<Interface::Alerts::AlertManager> alertManager_;
    std::vector<AdType> supportedAdTypes_;
};

}  // namespace Tovu::Service::AdCore
