#pragma once

#include "common/content/media/CacheMediaDataProvider.h"
#include "common/content/news/NewsFeedProvider.h"
#include "common/content/promotion/StatesProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/Settings.h"
#include "common/services/updates/RemoteConfig.h"

namespace Tovu::Quenvar {

// What scenes with content from a server need: the maker's, or else the stand-in on this machine.
struct ContentServices : Engine::Component {
    Service::AdCore::StatesProvider states;

    void OnCreate() override {
        using namespace Service;
        Dispatcher::Instance();
        Engine::Global<Settings>().UseServer("http://127.0.0.1:8137");
        if (!Initializer::ServiceInitializer::Instance<Media::IMediaDataProvider>()) {
            Initializer::ServiceInitializer::RegisterInstance<Media::CacheMediaDataProvider>(
                std::make_shared<Media::CacheMediaDataProvider>());
        }
        NewsFeed::NewsFeedProvider::Instance()->Init(states);
        // Options stay when the scene has gone, and so does what asks for them.
        struct Options {
            Core::BaseServiceStates states;
            Configs::ConfigDataProvider provider{states, {"config"}};
        };
        const auto options = std::make_shared<Options>();
        RemoteConfig::Instance()->Init({options, &options->provider});
    }
};

}  // namespace Tovu::Quenvar
