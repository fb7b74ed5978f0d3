#pragma once

#include "common/content/news/NewsFeedProvider.h"
#include "common/content/pages/NewsFeedDetailInfo.h"
#include "common/content/pictures/MediaPicture.h"
#include "common/interface/panels/NavigationBar.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface::NewsFeed {

using Service::NewsFeed::NewsFeedItemPtr;
using Service::NewsFeed::NewsFeedProvider;

// The page of one article: its picture, and the text that scrolls up over it.
class NewsFeedDetailView : public Control {
public:
    Engine::Ref<Media::Scaler> pictureControl;
    Engine::Ref<Media::MediaPicture> mediaPicture;
    Engine::Ref<NewsFeedDetailInfo> infoControl;
    Engine::Ref<NavigationBar> bar;  // with a button to share at its right end
    // For hosts that let the picture show alone: how visible the bar and the text are.
    MathLib::AnimatedFloat fullScreenAnimation;

    void SetNewsBlock(const NewsFeedItemPtr& item);
    void SetImageBlock(const NewsFeedProvider& provider);
    void SetButtons();

    float FullScreenAlpha() const { return bar->alpha; }
    void SetFullScreenAlpha(float alpha);

    void OnCreate() override;
    void OnDisabled() override;
    void OnLayout() override;

private:
    void ShowTexts(bool translated);
    void OnTranslateButtonClick();
    void OnShareButtonClick() const;

    NewsFeedItemPtr item_;
    bool isTranslated_ = true;
};

}  // namespace Tovu::Interface::NewsFeed
