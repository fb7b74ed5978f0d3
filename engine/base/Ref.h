#pragma once

#include <atomic>
#include <cstddef>
#include <type_traits>
#include <utility>

namespace Engine {

// Base of everything that a Ref can point to.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

protected:
    ~Referable() { ReleaseRefs(); }

    // From now on every Ref to this object reads as empty.
    void ReleaseRefs() {
        released_ = true;
        if (!life_) return;
        life_->alive.store(false, std::memory_order_release);
        Drop(std::exchange(life_, nullptr));
    }

private:
    template <class T>
    friend class Ref;

    struct Life {
        std::atomic<int> holders{1};
        std::atomic<bool> alive{true};
    };

    static void Drop(Life* life) {
        if (life && life->holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete life;
    }

    Life* Hold() const {
        if (released_) return nullptr;
        if (!life_) life_ = new Life;
        life_->holders.fetch_add(1, std::memory_order_relaxed);
        return life_;
    }

    mutable Life* life_ = nullptr;
    bool released_ = false;
};

// Points to an object that somebody else owns, and reads as empty from the moment in which that object is destroyed.
//
//   Ref<Button> button = ...;
//   dispatcher.Add([button] { if (button) button->Press(); });
//
// Refs may travel through other threads, but only the object's own thread may look through them.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : Ref(object, object) {}
    // For a pointer to an interface whose owner is the referable object.
    Ref(T* object, const Referable* owner) : object_(object), life_(object ? owner->Hold() : nullptr) {}

    Ref(const Ref& other) : object_(other.object_), life_(other.life_) {
        if (life_) life_->holders.fetch_add(1, std::memory_order_relaxed);
    }
    Ref(Ref&& other) noexcept
        : object_(std::exchange(other.object_, nullptr)), life_(std::exchange(other.life_, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>>>
    Ref(const Ref<U>& other) : object_(other.Get()), life_(object_ ? other.life_ : nullptr) {
        if (life_) life_->holders.fetch_add(1, std::memory_order_relaxed);
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        std::swap(life_, other.life_);
        return *this;
    }
    ~Ref() { Referable::Drop(life_); }

    T* Get() const { return life_ && life_->alive.load(std::memory_order_acquire) ? object_ : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    template <class U>
    friend class Ref;

    T* object_ = nullptr;
    Referable::Life* life_ = nullptr;
};

}  // namespace Engine
