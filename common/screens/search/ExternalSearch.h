#pragma once

#include <memory>
#include <string>
#include <vector>

#include "common/screens/search/SearchItem.h"
#include "engine/base/Event.h"

namespace Tovu::Interface::Search {

// Finds more than the application knows itself, on a server for example. All happens on the main thread.
class IExternalSearchSource {
public:
    virtual ~IExternalSearchSource() = default;

    // What a search has found. A source that has more answers again for the same text.
    Engine::Event<IExternalSearchSource&, const std::vector<SearchItemPtr>&> Found;

    virtual bool IsSearchEnded() const = 0;  // no more can come
    virtual bool IsSearching() const = 0;
    // Of the present search, prepared.
    virtual std::vector<std::string> SearchWords() const = 0;
    virtual void StartSearching(const std::string& searchText) = 0;
    virtual void StopSearching() = 0;
};

// Several sources as one: it answers when all of them have.
class ProxySearchSource : public IExternalSearchSource {
public:
    explicit ProxySearchSource(std::vector<std::shared_ptr<IExternalSearchSource>> sources);

    bool IsSearchEnded() const override;
    bool IsSearching() const override { return isSearching_; }
    std::vector<std::string> SearchWords() const override { return searchWords_; }
    void StartSearching(const std::string& searchText) override;
    void StopSearching() override;

private:
    struct Source {
        std::shared_ptr<IExternalSearchSource> search;
        Engine::Subscription found;
        bool hasAnswered = false;
    };
    void Complete(std::size_t source, const std::vector<SearchItemPtr>& items);
    void Forget();

    std::vector<Source> sources_;
    std::vector<SearchItemPtr> items_;  // answers so far
    std::vector<std::string> searchWords_;
    bool isSearching_ = false;
};

}  // namespace Tovu::Interface::Search
