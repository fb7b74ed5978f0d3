/*
 * Puts an advertisement into an alert and turns the pressed button back into one of its actions.
 * ShowAd picks the kind of alert by the type of the advertisement and refuses what does not fit
 * one; the completion handler hears later which action was chosen, or null.
 */
#include "common/content/promotion/TovuInterfaceProvider.h"

namespace Tovu::Service::AdCore {
namespace {

using Interface::Alerts::Alert;
using Interface::Alerts::AlertManager;

constexpr int kLeastSide = 420;

const AdAction* ButtonAdAction(const std::string& buttonName, const std::vector<AdAction>& actions) {
    if (buttonName == Alert::kOk) return &actions.front();
    // With a single action, cancel falls back to that one.
    if (buttonName == Alert::kCancel) return &actions[actions.size() > 1 ? 1 : 0];
    return nullptr;
}

}  // namespace

TovuInterfaceProvider::TovuInterfaceProvider(AlertManager& alertManager)
    : alertManager_(&alertManager), supportedAdTypes_{AdType::TextAd} {
    if (alertManager.IsImageAlertSupported()) supportedAdTypes_.push_back(AdType::ImageAd);
}

bool TovuInterfaceProvider::ShowAd(const AdPtr& ad, AdActionCompletionHandler completion) {
    if (!alertManager_ || !ad || ad->Actions.empty()) return false;
    AlertManager::Question question{"adcore", ad->Title, ad->Text, ad->Actions[0].Title, {}, true};
    if (ad->Actions.size() > 1) question.cancelTitle = ad->Actions[1].Title;
    // The handler holds ad, so the action pointer into its list is still valid when the answer
    // comes.
    const auto answer = [ad, completion = std::move(completion)](const std::string& buttonName) {
        completion(ad, ButtonAdAction(buttonName, ad->Actions));
    };
    if (const auto* image = dynamic_cast<const ImageAd*>(ad.get())) {
        return alertManager_->IsImageAlertSupported() &&
               alertManager_->ShowImageAlert(question, image->Texture, answer);
    }
    return ad->Type() == AdType::TextAd && ad->Actions.size() <= 2 && alertManager_->ShowAlert(question, answer);
}

const Media::MediaFile* TovuInterfaceProvider::AppropriateThumbnail(
    const std::vector<Media::MediaFile>& thumbnails) const {
    const Media::MediaFile* best = thumbnails.empty() ? nullptr : &thumbnails.front();
    for (const Media::MediaFile& thumbnail : thumbnails) {
        // The search goes on after a match, so the last one that fits wins: 500 x 450 followed by
        // 600 x 420 gives the second. The result points into the caller's list.
        if (thumbnail.Width >= kLeastSide && thumbnail.Height >= kLeastSide) best = &thumbnail;
    }
    return best;
}

}  // namespace Tovu::Service::AdCore
