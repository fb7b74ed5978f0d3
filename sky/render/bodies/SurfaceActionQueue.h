#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Tovu::Sky {

// The showing or hiding of one surface.
struct SurfaceAction {
    std::string surfaceName;
    bool open = true;

    friend bool operator==(const SurfaceAction&, const SurfaceAction&) = default;
    std::string Description() const { return "/ " + surfaceName + (open ? " True /" : " False /"); }
};

// What a body still has to show and hide, one after the other.
//
// Actions of earlier changes come first. Within one change, main surfaces stay as long as possible: others hide before
// them and show after them.
class SurfaceActionQueue {
public:
    // What the body answers and does.
    class Owner {
    public:
        virtual ~Owner() = default;
        virtual bool IsReady() const = 0;
        virtual bool IsMainSurface(const std::string& name) const = 0;
        virtual bool SurfaceEnabled(const std::string& name) const = 0;
        // Begins an action; `ended` may be called before this returns.
        virtual void Play(const SurfaceAction& action, std::function<void()> ended) = 0;
        virtual void SurfaceActionFinished(const SurfaceAction& action) = 0;
    };

    explicit SurfaceActionQueue(Owner& owner) : owner_(owner) {}
    SurfaceActionQueue(const SurfaceActionQueue&) = delete;

    // What is enqueued from now on belongs to the next change.
    void UpdatePriority() { ++priority_; }
    // Nothing for one that waits or plays already.
    void Enqueue(SurfaceAction action);
    // Leaves out what would be undone before anybody sees it.
    void Optimize();
    // Plays everything, once the body is ready.
    void Launch();

    int Count() const { return static_cast<int>(waiting_.size()); }
    std::string Description() const;

private:
    struct Entry {
        SurfaceAction action;
        int priority;
    };
    int Rank(const SurfaceAction& action) const;
    bool RemoveOpposites();
    void Next();
    void PlayFirst();

    Owner& owner_;
    std::vector<Entry> waiting_;
    std::optional<SurfaceAction> current_;
    int priority_ = 0;
};

}  // namespace Tovu::Sky
