/*
 * Keeps results in two generations of a hash map. New ones enter the young map, and a hit in the
 * old map moves its entry back there. When the young map is full it becomes the old one, and what
 * was still in the old one is dropped; values in use elsewhere live on through their shared
 * pointers.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

namespace Engine {

// What was worked out for the texts of late, each with a look that has a Hash(). After `capacity` characters, those
// that nobody asked for meanwhile go.
template <class Char, class Look, class Value>
class RecentTexts {
public:
    using Text = std::basic_string_view<Char>;

    explicit RecentTexts(std::size_t capacity) : capacity_(capacity) {}

    std::shared_ptr<const Value> Find(Text text, const Look& look) {
        const View view{text, look};
        if (const auto found = young_.find(view); found != young_.end()) return found->second;
        const auto old = old_.find(view);
        if (old == old_.end()) return nullptr;
        const std::shared_ptr<const Value> value = old->second;
        // Taken out before room is made, since MakeRoom may drop the whole old map and this entry
        // with it.
        auto node = old_.extract(old);
        MakeRoom(text.size());
        young_.insert(std::move(node));
        return value;
    }

    std::shared_ptr<const Value> Add(Text text, const Look& look, Value value) {
        auto shared = std::make_shared<const Value>(std::move(value));
        MakeRoom(text.size());
        // If the key is already young, the stored value stays, though the caller gets the new one.
        young_.emplace(Key{std::basic_string<Char>(text), look}, shared);
        return shared;
    }

private:
    // Lets a lookup do without copying text and look; it must not outlive either.
    struct View {
        Text text;
        const Look& look;
    };
    struct Key {
        std::basic_string<Char> text;
        Look look;
        // Hash and Equal take views only; through this, stored keys hash and compare just as
        // lookups do.
        operator View() const { return {text, look}; }
    };
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(const View& view) const { return std::hash<Text>()(view.text) ^ view.look.Hash(); }
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(const View& a, const View& b) const { return a.text == b.text && a.look == b.look; }
    };
    using Map = std::unordered_map<Key, std::shared_ptr<const Value>, Hash, Equal>;

    void MakeRoom(std::size_t characters) {
        constexpr std::size_t kOverhead = 16;  // of an entry, so that short texts end as well
        // With a capacity of 100, texts of 10 cost 26 each: the fourth brings the size to 104, and
        // the fifth starts a new generation. A text longer than the capacity is still kept.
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
