/*
 * A ListControl whose sections, items and spaces come from the tab it is given, while the provider
 * decides how its rows look. SearchTabView owns the order: it passes the provider first and then a
 * tab, and has the content renewed when that tab raises Loaded.
 */
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "common/interface/lists/ListControl.h"
#include "common/screens/search/SearchProvider.h"

namespace Tovu::Interface::Search {

// The sections of a tab as rows. Rows that leave the view are filled again for those that come.
class SearchList : public ListControl {
public:
    // Stores the pointer and does nothing to rows that exist already, so it belongs before the
    // first SetTab, as in SearchView::OnStart.
    void SetSearchProvider(std::shared_ptr<SearchProvider> provider) { provider_ = std::move(provider); }
    const std::shared_ptr<SearchTab>& Tab() const { return tab_; }
    void SetTab(std::shared_ptr<SearchTab> tab);

    void OnUpdate() override;

protected:
    int SectionCount() const override;
    int ItemCount(int section) const override;
    float GetHeaderSpace(int section) const override;
    float GetItemSpace(int section, int index) const override;
    Control* CreateHeader(int section) override;
    Control* CreateItem(int section, int index) override;
    bool WillItemDestroy(Control& row, int section, int index) override;

private:
    ListItem* TakeRow(const SearchItem& item);
    void Fill(ListItem& row, const SearchItemPtr& item);
    void ShowIcon(ListItem& row, const SearchItem& item, const std::string& colorTag);
    SeparatorState Separator(int section, int index) const;
    void Tap(const SearchItemPtr& item, bool onDetails);

    std::shared_ptr<SearchProvider> provider_;
    std::shared_ptr<SearchTab> tab_;
    // A row can stand in for another just when both have the same template, so the stock is split
    // by that key.
    std::map<std::string, std::vector<Engine::Ref<ListItem>>> parked_;  // by their templates
};

}  // namespace Tovu::Interface::Search
