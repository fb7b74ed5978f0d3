#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "engine/text/TextStyle.h"

namespace Engine {

// What was worked out for the texts of late. After `capacity` characters, those that nobody asked for meanwhile go.
template <class Value>
class RecentTexts {
public:
    explicit RecentTexts(std::size_t capacity) : capacity_(capacity) {}

    std::shared_ptr<const Value> Find(std::string_view text, const TextStyle& style) {
        const View view{text, style};
        if (const auto found = young_.find(view); found != young_.end()) return found->second;
        const auto old = old_.find(view);
        if (old == old_.end()) return nullptr;
        const std::shared_ptr<const Value> value = old->second;
        auto node = old_.extract(old);
        MakeRoom(text.size());
        young_.insert(std::move(node));
        return value;
    }

    std::shared_ptr<const Value> Add(std::string_view text, const TextStyle& style, Value value) {
        auto shared = std::make_shared<const Value>(std::move(value));
        MakeRoom(text.size());
        young_.emplace(Key{std::string(text), style}, shared);
        return shared;
    }

private:
    struct View {
        std::string_view text;
        const TextStyle& style;
    };
    struct Key {
        std::string text;
        TextStyle style;
        operator View() const { return {text, style}; }
    };
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(const View& view) const {
            std::size_t hash = std::hash<std::string_view>()(view.text);
            const auto mix = [&](std::size_t value) { hash = (hash ^ value) * 0x9E3779B97F4A7C15u; };
            mix(std::hash<const void*>()(view.style.font));
            mix(static_cast<std::size_t>(view.style.pixelSize));
            mix(std::hash<float>()(view.style.width));
            return hash;
        }
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(const View& a, const View& b) const { return a.text == b.text && a.style == b.style; }
    };
    using Map = std::unordered_map<Key, std::shared_ptr<const Value>, Hash, Equal>;

    void MakeRoom(std::size_t characters) {
        constexpr std::size_t kOverhead = 16;  // of an entry, so that short texts end as well
        if (size_ + characters > capacity_) {
            old_ = std::exchange(young_, {});
            size_ = 0;
        }
        size_ += characters + kOverhead;
    }

    std::size_t capacity_;
    std::size_t size_ = 0;
    Map young_;
    Map old_;
};

}  // namespace Engine
