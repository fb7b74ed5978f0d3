/*
 * Gives tests a local server and service states whose ServerUrl leads to it, and lets them wait
 * for a callback's value as if it were returned.
 */
#pragma once

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/services/server/ServiceStates.h"
#include "engine/net/test/StandInServer.h"

namespace Tovu {

// An application whose server is the stand-in.
class ServerTest : public ServicesTest {
protected:
    ServerTest() { Dispatcher::Instance(); }

    struct States : Service::Core::BaseServiceStates {
        std::string url;
        std::string ServerUrl() const override { return url; }
    };

    // What a function hands to its completion: Answer<bool>([&](auto done) { Ask(question, done); })
    template <class T, class Function>
    static T Answer(Function function) {
        // Shared with the callback, so an answer that comes after the waiting has ended still has
        // a place to go.
        const auto answer = std::make_shared<std::optional<T>>();
        function([answer](T value) { answer->emplace(std::move(value)); });
        WaitFor([&] { return answer->has_value(); });
        EXPECT_TRUE(answer->has_value()) << "no answer";
        return answer->value_or(T());
    }

    Engine::StandInServer server_{data_ / "server"};
    // Reads the server's address, so it must stay declared after server_.
    States states_ = [this] {
        States states;
        states.url = server_.Address("");
        return states;
    }();
};

}  // namespace Tovu
