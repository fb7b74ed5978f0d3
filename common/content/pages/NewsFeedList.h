#pragma once

#include <string>

#include "common/content/news/NewsFeedProvider.h"
#include "common/interface/lists/ImageListItem.h"
#include "common/interface/lists/ListControl.h"

namespace Tovu::Interface::NewsFeed {

// Those of the application.
Service::NewsFeed::NewsFeedProvider& News();

// All news that have been loaded, and at the end a row that loads more.
class NewsFeedList : public ListControl {
public:
    float itemHeight = 64;
    Engine::Template ItemTemplate;      // a ListItem
    Engine::Template PictureTemplate;   // a MediaPicture, for its left side
    Engine::Template DotTemplate;       // for the right side of what is new
    Engine::Template LoadMoreTemplate;  // an ImageListItem with the children "Icon" and "WaitWheel"

    Engine::Event<const Service::NewsFeed::NewsFeedItemPtr&> OnSelectItem;
    Engine::Event<ListItem&, const std::string&> OnLoadMoreNews;  // after this cursor

    void OnCreate() override;
    void OnLayout() override;

protected:
    int ItemCount(int section) const override;
    float GetItemSpace(int, int) const override { return itemHeight; }
    Control* CreateItem(int section, int index) override;

private:
    ListItem& CreateNewsRow(const Service::NewsFeed::NewsFeedItemPtr& item);
    ListItem& CreateLoadMoreRow();
    void UpdateDots();

    Engine::Subscription loaded_;
    Engine::Subscription counted_;
};

}  // namespace Tovu::Interface::NewsFeed
