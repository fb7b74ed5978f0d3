#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "common/screens/search/ExternalSearch.h"
#include "common/screens/search/SearchTab.h"

namespace Tovu::Interface::Search {

// What is found for a typed text. Below it stands perhaps a row that asks an external source for more.
class SearchResultsTab : public SearchTab {
public:
    using Filter = std::function<std::vector<SearchItemPtr>(const std::string& text)>;

    explicit SearchResultsTab(Filter filter);

    // Special rows; any of them may be missing.
    SearchItemPtr findMoreItem;  // starts an external search
    SearchItemPtr noMoreItem;    // it brought nothing new
    SearchItemPtr nothingFoundItem;

    const std::shared_ptr<IExternalSearchSource>& ExternalSearchSource() const { return external_; }
    void SetExternalSearchSource(std::shared_ptr<IExternalSearchSource> source);

    const std::string& SearchText() const { return searchText_; }
    void SetSearchText(const std::string& text);
    // Filters again.
    void UpdateResults();

    // Asks the external source.
    void FindMore();
    // All that it ever found.
    const std::vector<SearchItemPtr>& PreviousExternalResults() const { return previousExternalResults_; }

protected:
    // Whether an external result belongs to what was typed.
    virtual bool IsRelevant(const SearchItem& item, const IExternalSearchSource& source) const;

private:
    void OnFoundExternal(const IExternalSearchSource& source, const std::vector<SearchItemPtr>& results);
    void ShowSpecialRow(const SearchItemPtr& row);

    Filter filter_;
    std::shared_ptr<IExternalSearchSource> external_;
    Engine::Subscription found_;
    std::string searchText_;
    std::vector<SearchItemPtr> previousExternalResults_;
};

}  // namespace Tovu::Interface::Search
