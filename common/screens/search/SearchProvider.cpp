/*
 * Gives the default look of search rows and gathers what can be searched. Template paths share one
 * prefix, so a derived class may override a single path and keep the rest. The results tab made in
 * the constructor calls back into FilterItems, which is how typed text reaches the application.
 */
#include "common/screens/search/SearchProvider.h"

#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::Search {
namespace {

std::string Path(const char* name) {
    return std::string(SearchProvider::kTemplates) + name;
}

}  // namespace

// FilterItems is virtual and is called at the time of a search, so the override answers. The tab
// keeps a bare this: it must not filter after the provider is gone.
SearchProvider::SearchProvider()
    : results_(std::make_shared<SearchResultsTab>([this](const std::string& text) { return FilterItems(text); })) {}

std::vector<SearchItemPtr> SearchProvider::Items() {
    std::vector<SearchItemPtr> all;
    const auto append = [&](const std::vector<SearchItemPtr>& items) {
        all.insert(all.end(), items.begin(), items.end());
    };
    // Loads all tabs before it collects. A tab whose content comes later adds just what it has by
    // now.
    for (const auto& tab : tabs) tab->Load();
    for (const auto& tab : tabs) append(tab->Items());
    append(results_->PreviousExternalResults());
    return all;
}

std::string SearchProvider::ItemTemplatePath(const SearchItem&, const SearchTab&) const {
    return Path("ListItem");
}

std::string SearchProvider::ItemDetailsTemplatePath(const SearchItem&, const SearchTab&) const {
    return Path("ListItemDetails");
}

std::string SearchProvider::ItemIconTemplatePath(const SearchItem&, const SearchTab&) const {
    return Path("Search/Icon");
}

std::string SearchProvider::SectionHeaderTemplatePath() const {
    return Path("Menu/SectionHeader");
}

Control* SearchProvider::GetCustomIcon(const SearchItem& item, Engine::SceneObject& row) const {
    const auto& external = results_->ExternalSearchSource();
    // Compares addresses, so the row must hold the very findMoreItem.
    if (&item != results_->findMoreItem.get() || !external || !external->IsSearching()) return nullptr;
    return Engine::Global<Engine::Templates>().Instantiate(Path("WaitWheel"), row)->Get<Control>();
}

float SearchProvider::GetSectionSpace(const SearchSection& section, const SearchTab&) const {
    // Untitled sections, such as both of the results tab, take no header space.
    return section.title.empty() ? 0 : 20;
}

void SearchProvider::LocalizeTitle(SpriteText& title, const std::string& tag) const {
    title.SetText(Localization::Localize(tag));
}

}  // namespace Tovu::Interface::Search
