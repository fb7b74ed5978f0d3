/*
 * Puts the page of an article together from a bar, a picture and the scrolling text. SetNewsBlock
 * must come first, since SetImageBlock, SetButtons and the handlers read the item it stores. On
 * each layout the scroll progress of the text is handed on to the picture, and a running
 * full-screen animation moves on by one frame.
 */
#include "common/content/pages/NewsFeedDetailView.h"

#include <cmath>

#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/sound/Click.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/links/Sharing.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::NewsFeed {
namespace {

// A picture begins below the status bar, where the screen is upright.
constexpr float kTopBorder = 32;
constexpr float kBehindBar = 12;  // where the text begins to show

}  // namespace

void NewsFeedDetailView::OnCreate() {
    infoControl->OnTranslateClicked.Add([this] { OnTranslateButtonClick(); });
    bar->ForceInit();
    // The right control may be missing or no button at all; then there is nothing to share with.
    if (auto* share = dynamic_cast<Button*>(bar->rightControl.Get())) {
        share->OnButtonClick.Add([this](Button&) { OnShareButtonClick(); });
    }
}

void NewsFeedDetailView::SetNewsBlock(const NewsFeedItemPtr& item) {
    item_ = item;
    // Each item starts with its translated texts.
    ShowTexts(true);
}

void NewsFeedDetailView::SetImageBlock(const NewsFeedProvider& provider) {
    auto* pictures = provider.PictureProvider();
    // Before the provider's Init there are no pictures, and the item's image is set up with a null
    // source.
    mediaPicture->Initialize(item_->Image, pictures ? pictures->MediaDataProvider() : nullptr);
}

void NewsFeedDetailView::SetButtons() {
    if (bar->rightControl) bar->rightControl->SetActive(item_->CanBeShared());
}

void NewsFeedDetailView::ShowTexts(bool translated) {
    isTranslated_ = translated;
    infoControl->SetNews(*item_, translated);
}

// The original comes from the server when somebody asks for it; until then the page stays as it is.
void NewsFeedDetailView::OnTranslateButtonClick() {
    PlayClick();
    // May run much later, after a load. It does nothing if the page is gone, shows another item or
    // has already turned, so two taps during one load turn the page and log the event only once.
    const auto turn = [self = Engine::Ref(this), item = item_, translated = !isTranslated_] {
        if (!self || self->item_ != item || self->isTranslated_ == translated) return;
        self->ShowTexts(translated);
        Metrics::Analytics::LogEvent("NewsFeed", "Translate", translated ? "ShowTranslated" : "ShowOriginal");
    };
    // Only the way to the original can need a load, and only while the English text is missing.
    if (isTranslated_ && !item_->Descriptions.contains("en")) {
        NewsFeedProvider::Instance()->LoadOriginalTranslate(item_, turn);
    } else {
        turn();
    }
}

void NewsFeedDetailView::OnShareButtonClick() const {
    PlayClick();
    std::string tags;
    // Tags Moon and Mars become "#Moon #Mars".
    for (const std::string& tag : item_->Tags) tags += (tags.empty() ? "#" : " #") + tag;
    Sharing::Instance()->ShareActivity({.message = Localization::Common("COMMON_SHARING_NEWS_MESSAGE"),
                                        .subject = Localization::Common("COMMON_SHARING_NEWS_SUBJECT"),
                                        .link = item_->ShareURL,
                                        .tag = tags,
                                        .contentType = "text/plain"});
}

void NewsFeedDetailView::SetFullScreenAlpha(float alpha) {
    bar->alpha = alpha;
    infoControl->alpha = alpha;
}

void NewsFeedDetailView::OnDisabled() {
    fullScreenAnimation.StopAnimation();
    // An animation stopped halfway would leave the bar and the text half transparent.
    SetFullScreenAlpha(1);
}

void NewsFeedDetailView::OnLayout() {
    if (fullScreenAnimation.Processing()) {
        SetFullScreenAlpha(fullScreenAnimation.Update(Engine::Global<Engine::Clock>().FrameTime()));
    }
    const Vector2 size = Size(true);
    // An upright page of 400 by 800 puts a picture of 225 at 32 below the top; a wide one starts
    // at 0.
    const float top = size.x > size.y ? 0 : kTopBorder;
    pictureControl->modeProgress = infoControl->FakeOffset();
    pictureControl->designSize.y = std::trunc(size.x * NewsFeedDetailInfo::kPictureAspect);
    pictureControl->borderMax.y = top;
    infoControl->backgrounds->borderMax.y = top;
    // With a bar of 60 the text is cut off at 48, so it slides a little way under the bar.
    infoControl->clippingPanel->borderMax.y = bar->designSize.y - kBehindBar;
}

}  // namespace Tovu::Interface::NewsFeed
