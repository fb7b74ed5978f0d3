#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "common/interface/lists/ListItem.h"
#include "common/interface/lists/ListItemDetails.h"
#include "common/screens/search/SearchResultsTab.h"

namespace Tovu::Interface::Search {

// Styles of a row; an empty one leaves that of its template.
struct SearchColorTags {
    std::string title;
    std::string comment;
    std::string info;  // for what SetSearchInfo adds
    std::string icon;  // of a custom icon
    std::string background;
};

// What an application lets people search: its tabs, how it finds things, how rows look and what a tap does. Derive from
// it; FilterItems and SelectItem are the least.
//
//   struct Sky : SearchProvider {
//       Sky() { tabs = {std::make_shared<Planets>(), std::make_shared<Stars>()}; }
//       std::vector<SearchItemPtr> FilterItems(const std::string& text) override {
//           return Engine::Global<SearchIndex>().FindExactSubstring(text);
//       }
//       void SelectItem(const SearchItemPtr& item) override { ShowInSky(item->name); }
//   };
class SearchProvider {
public:
    static constexpr const char* kTemplates = "Templates/Interface/";

    SearchProvider();
    virtual ~SearchProvider() = default;

    std::vector<std::shared_ptr<SearchTab>> tabs;
    const std::shared_ptr<SearchResultsTab>& SearchResults() const { return results_; }
    // All there is, for a search index. Loads all tabs.
    virtual std::vector<SearchItemPtr> Items();
    virtual std::vector<SearchItemPtr> FilterItems(const std::string& /*text*/) { return {}; }

    // --- Taps on a row, and on the mark at its end

    virtual void SelectItem(const SearchItemPtr& /*item*/) {}
    virtual void DetailClick(const SearchItemPtr& /*item*/) {}
    // Whether a tap on the row opens what is below it.
    bool ShouldOpenGroup(const SearchItem& item) const { return !item.isSelectable && item.children; }
    virtual bool PlaysClick(const SearchItem& /*item*/) const { return true; }

    // --- Rows. Templates are named by their paths; a control is new and goes to the row.

    virtual std::string ItemTemplatePath(const SearchItem&, const SearchTab&) const;
    virtual std::string ItemDetailsTemplatePath(const SearchItem&, const SearchTab&) const;  // may be empty
    virtual std::string ItemIconTemplatePath(const SearchItem&, const SearchTab&) const;
    virtual std::string SectionHeaderTemplatePath() const;
    virtual ItemDetailsType GetItemDetailType(const SearchItem&, const SearchTab&) const {
        return ItemDetailsType::None;
    }
    // In place of the item's picture. The row that finds more has a wheel while that goes on.
    virtual Control* GetCustomIcon(const SearchItem& item, Engine::SceneObject& row) const;
    virtual SearchColorTags GetColorTags(const SearchItem&, const SearchTab&) const { return {}; }
    virtual float GetSectionSpace(const SearchSection& section, const SearchTab&) const;
    virtual float GetItemSpace(const SearchItem&, const SearchTab&) const { return 48; }

    // Adds something to a row that is filled, and to all rows in view in each frame.
    virtual void SetSearchInfo(ListItem& /*row*/, const SearchItem&) {}
    virtual void SetSearchInfo(const std::map<std::pair<int, int>, Engine::Ref<Control>>& /*rows*/, const SearchTab&) {}

    // --- The page

    virtual void SetPlaceHolder(EditText& /*field*/) {}
    virtual void LocalizeTitle(SpriteText& title, const std::string& tag) const;

private:
    std::shared_ptr<SearchResultsTab> results_;
};

}  // namespace Tovu::Interface::Search
