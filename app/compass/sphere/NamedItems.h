#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// Components of scene objects under the names that their owner gave; one name may hold several. Removing a name
// destroys its objects.
template <class T>
class NamedItems {
public:
    void Add(std::string name, T& item) { items_[std::move(name)].emplace_back(&item); }
    bool Contains(std::string_view name) const { return items_.contains(name); }
    const std::vector<T*>& At(std::string_view name) const { return items_.find(name)->second; }

    void Remove(std::string_view name) {
        const auto found = items_.find(name);
        if (found == items_.end()) return;
        for (T* item : found->second) item->Object().Destroy();
        items_.erase(found);
    }
    void RemoveAll() {
        while (!items_.empty()) Remove(std::string(items_.begin()->first));
    }

    template <class F>
    void ForEach(const F& call) const {
        for (const auto& [name, items] : items_) {
            for (T* item : items) call(*item);
        }
    }

private:
    std::map<std::string, std::vector<T*>, std::less<>> items_;
};

}  // namespace Tovu::Quenvar
