#pragma once

#include <string>

#include "common/content/pages/NewsFeedDetailView.h"
#include "common/content/pages/NewsFeedList.h"
#include "common/interface/panels/Panel.h"

namespace Tovu::Interface::NewsFeed {

// The news of the maker: a list, and the page of one article that slides in from the right. The news must have started
// before:
//
//   NewsFeedProvider::Instance()->Init(states);
//   panels.RegisterPanel<NewsFeedView>("NewsFeed/NewsFeedView");
//   panels.Open<NewsFeedView>();
//   panels.GetPanel<NewsFeedView>(true)->SetItemIdToOpen("a7f3");   // straight to an article
class NewsFeedView : public Panel {
public:
    Engine::Ref<Control> listPage;
    Engine::Ref<NavigationBar> bar;  // with a button to mark all as read at its right end
    Engine::Ref<NewsFeedList> list;
    Engine::Ref<Control> wheel;
    Engine::Ref<SpriteText> errorMessage;

    Engine::Ref<Control> detailPage;
    Engine::Ref<NavigationBar> detailBar;
    Engine::Ref<Control> detailBarBackground;  // where the screen is wide
    Engine::Ref<Control> detailBarShade;       // and where it is not
    Engine::Ref<NewsFeedDetailView> detail;

    std::string ClassName() const override { return "NewsFeedView"; }

    // The short id of an article that waits to be shown.
    const std::string& ItemIdToOpen() const { return itemIdToOpen_; }
    void SetItemIdToOpen(const std::string& id);
    bool IsItemOpened() const { return shift_ != 0; }
    // Goes back to the list, and from there out.
    void CloseCurrent();

    void OnBackButtonPressed() override { CloseCurrent(); }
    void OnCreate() override;
    void OnUpdate() override;
    void OnLayout() override;

protected:
    void WillOpen() override;
    void DidOpen() override;
    void WillClose() override;
    void DidClose() override;

private:
    void SetShift(float shift);
    void OnShiftAnimationFinished();
    void SelectItem(const NewsFeedItemPtr& item);
    void CloseItem(bool immediately);
    NewsFeedItemPtr ItemToOpen() const;  // null while it is not here
    void OpenCustomItem();
    void OnUpdateItems(bool success);
    void TryAgain();
    void ShowMarkReadButton(int newItems);
    void ListenToNews();

    float shift_ = 0;  // from 0, the list, to 1, the article
    MathLib::AnimatedFloat shiftAnimation_;
    std::string itemIdToOpen_;
    std::string lastOpenedId_;
    bool isFirstOpen_ = true;
    std::vector<Engine::Subscription> subscriptions_;
};

// Makes the panel and all that it consists of known.
void RegisterNewsFeedTemplates();

}  // namespace Tovu::Interface::NewsFeed
