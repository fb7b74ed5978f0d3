#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"

namespace Engine {

// Something that is read or drawn on another thread, and then there for all who asked for it:
//
//   const Loading<Texture> map = Global<Assets>().Load<Texture>("Textures/Planets/Earth");
//   map.Then(this, [this](const std::shared_ptr<Texture>& texture) { ... });
//   co_await Until([&] { return map.IsDone(); });
//
// Everything here happens on the main thread, between two frames. Whoever holds this or the asset keeps it in memory.
template <class T>
class Loading {
public:
    using Use = std::function<void(const std::shared_ptr<T>&)>;

    // Done, with nothing or with an asset that is there.
    Loading() : Loading(std::shared_ptr<T>()) {}
    explicit Loading(std::shared_ptr<T> asset) : state_(std::make_shared<State>()) {
        state_->asset = std::move(asset);
        state_->done = true;
    }

    bool IsDone() const { return state_->done; }
    // Null until then, and when it could not be read.
    const std::shared_ptr<T>& Get() const { return state_->asset; }

    // At once when it is done. Never when its owner is gone by then.
    void Then(Ref<Component> owner, Use use) const {
        if (state_->done) return use(state_->asset);
        state_->waiting.emplace_back(std::move(owner), std::move(use));
    }

private:
    friend class Assets;

    struct State {
        bool done = false;
        std::shared_ptr<T> asset;
        std::vector<std::pair<Ref<Component>, Use>> waiting;

        void Finish(std::shared_ptr<T> made) {
            asset = std::move(made);
            done = true;
            for (const auto& [owner, use] : std::exchange(waiting, {})) {
                if (owner) Log::Guard("Assets.Load", [&] { use(asset); });
            }
        }
    };
    explicit Loading(std::shared_ptr<State> state) : state_(std::move(state)) {}

    std::shared_ptr<State> state_;
};

}  // namespace Engine
