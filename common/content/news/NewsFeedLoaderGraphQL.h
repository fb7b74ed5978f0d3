#pragma once

#include "common/content/news/INewsFeedLoader.h"
#include "common/foundation/basics/Json.h"
#include "common/services/server/ServiceStates.h"
#include "engine/base/Ref.h"

namespace Tovu::Service::NewsFeed {

// News from the maker's server. The first page of each language stays on this device for times without a server.
class NewsFeedLoaderGraphQL : public INewsFeedLoader, public Engine::Referable {
public:
    // The states must outlive it.
    explicit NewsFeedLoaderGraphQL(Core::IServiceStates& states) : states_(states) {}

    Ids LoadReadItemIDs() override;
    Ids LoadSeenItemIDs() override;
    void SaveReadItemIDs(const Ids& ids) override;
    void SaveSeenItemIDs(const Ids& ids) override;

    void Load(LoadCompletion completion, const std::string& cursor, bool save) override;
    void LoadSingle(LoadCompletion completion, const std::string& id) override;
    void LoadOriginalTranslate(const NewsFeedItemPtr& item, std::function<void()> completion) override;

    static std::string FilePath(const std::string& language);

    // The articles of an answer; those that are broken are logged and left out.
    std::optional<NewsFeedItems> ParseData(const Json& answer);

private:
    Core::IServiceStates& states_;
};

}  // namespace Tovu::Service::NewsFeed
