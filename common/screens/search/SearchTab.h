#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "common/screens/search/SearchItem.h"
#include "engine/base/Event.h"

namespace Tovu::Interface::Search {

struct SearchSection {
    std::string title;  // as it shows; empty for no header
    std::vector<SearchItemPtr> items;
};

// A page of things to browse. It fetches its content when it is needed first:
//
//   struct Planets : SearchTab {
//       Planets() : SearchTab("PLANETS", true) {}
//       bool LoadImpl() override { AddSection().items = ...; return true; }
//   };
class SearchTab {
public:
    SearchTab(std::string title, bool isSearchable) : title(std::move(title)), isSearchable(isSearchable) {}
    virtual ~SearchTab() = default;

    std::string title;                // a key; also what the statistics call it
    bool isSearchable;                // has a field to type in, and the tab bar
    std::weak_ptr<SearchTab> parent;  // where one came from; none for a root
    bool needReload = false;          // fetches its content each time it is shown
    int currentSortingMode = 0;       // of the sorting types

    // The content has changed, or whether it is there.
    Engine::Event<> Loaded;

    const std::deque<SearchSection>& Sections() const { return sections_; }
    SearchSection& AddSection(std::string title = {});
    // Null for a place that is not there any more.
    SearchItemPtr Item(int section, int index) const;
    // All items, each with what opens below it.
    std::vector<SearchItemPtr> Items() const;

    void Load();
    void Reset();
    bool HasLoaded() const { return hasLoaded_; }
    void SetHasLoaded(bool loaded);

    // Keys of the ways to order the content; none for no choice.
    virtual std::vector<std::string> SortingTypes() const { return {}; }

protected:
    // Fills the sections. Content that comes later answers false, and then sets HasLoaded.
    virtual bool LoadImpl() { return true; }
    virtual void Clear() { sections_.clear(); }

    std::deque<SearchSection> sections_;

private:
    bool hasLoaded_ = false;
};

}  // namespace Tovu::Interface::Search
