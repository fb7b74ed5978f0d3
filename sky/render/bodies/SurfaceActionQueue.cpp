/*
 * Puts the showing and hiding of surfaces in order and has the owner play them one at a time.
 * Enqueue sorts an action in among the waiting ones, Optimize drops pairs that cancel out, and
 * Launch starts the first; the end of one action then starts the next. The action in play lives in
 * current_, no longer among the waiting ones.
 */
#include "sky/render/bodies/SurfaceActionQueue.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"

namespace Tovu::Sky {
namespace {

bool AreOpposite(const SurfaceAction& a, const SurfaceAction& b) {
    return a.surfaceName == b.surfaceName && a.open != b.open;
}

}  // namespace

// Within one change: others hide, main surfaces hide, main surfaces show, others show.
int SurfaceActionQueue::Rank(const SurfaceAction& action) const {
    const bool isMain = owner_.IsMainSurface(action.surfaceName);
    if (action.open) return isMain ? 2 : 3;
    return isMain ? 1 : 0;
}

void SurfaceActionQueue::Enqueue(SurfaceAction action) {
    const auto isKnown = [&](const Entry& entry) { return entry.action == action; };
    if (current_ == action || std::ranges::any_of(waiting_, isKnown)) return;
    waiting_.push_back({std::move(action), priority_});
    // The change counts before the rank: a show of change 1, (1, 3), goes ahead of a hide of
    // change 2, (2, 0).
    std::ranges::stable_sort(waiting_, {},
                             [this](const Entry& entry) { return std::pair(entry.priority, Rank(entry.action)); });
}

bool SurfaceActionQueue::RemoveOpposites() {
    for (auto first = waiting_.begin(); first != waiting_.end(); ++first) {
        const auto second = std::find_if(first + 1, waiting_.end(),
                                         [&](const Entry& entry) { return AreOpposite(first->action, entry.action); });
        if (second == waiting_.end()) continue;
        // If the surface already is as the second action wants it, both go; otherwise the second
        // stays. For a visible surface, hide then show leaves nothing. The later element is erased
        // first, which keeps `first` valid.
        if (owner_.SurfaceEnabled(second->action.surfaceName) == second->action.open) waiting_.erase(second);
        waiting_.erase(first);
        return true;
    }
    return false;
}

void SurfaceActionQueue::Optimize() {
    Engine::Log::Info("Queue before optimization: " + Description());
    while (RemoveOpposites()) {
    }
    // What plays now is not wanted any more: the next one need not wait for its end.
    const auto contradicts = [this](const Entry& entry) { return current_ && AreOpposite(*current_, entry.action); };
    // This does not ask IsReady. It replaces current_, so a late end of the old action no longer
    // matches in PlayFirst and is ignored.
    if (std::ranges::any_of(waiting_, contradicts)) PlayFirst();
}

void SurfaceActionQueue::Launch() {
    if (!current_) Next();
}

void SurfaceActionQueue::Next() {
    if (!waiting_.empty() && owner_.IsReady()) PlayFirst();
}

void SurfaceActionQueue::PlayFirst() {
    current_ = std::move(waiting_.front().action);
    waiting_.erase(waiting_.begin());
    // A copy, because `ended` may reset current_ while Play still uses its argument.
    const SurfaceAction action = *current_;
    Engine::Log::Info("Launch " + action.Description());
    owner_.Play(action, [this, action] {
        if (current_ != action) return;
        current_.reset();
        owner_.SurfaceActionFinished(action);
        // SurfaceActionFinished may itself have launched another action.
        if (!current_) Next();
    });
}

std::string SurfaceActionQueue::Description() const {
    std::string all;
    for (const Entry& entry : waiting_) all += entry.action.Description();
    return all;
}

}  // namespace Tovu::Sky
