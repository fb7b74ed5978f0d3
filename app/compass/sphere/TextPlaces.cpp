/*
 * Holds the boxes taken so far and tests each wish, widened by the gap, against them in the order
 * they came. Take refuses a box that collides, TakeBelow moves it on.
 */
#include "app/compass/sphere/TextPlaces.h"

#include <algorithm>

namespace Tovu::Quenvar {

const Engine::Rect* TextPlaces::InTheWay(const Engine::Rect& box) const {
    const Engine::Rect area = box.Grown({gap_, gap_});
    const auto found = std::ranges::find_if(boxes_, [&](const Engine::Rect& other) {
        const Engine::Rect common = area.Intersection(other);
        return common.width > 0 && common.height > 0;
    });
    // Points into boxes_, so it holds only until the next push_back.
    return found == boxes_.end() ? nullptr : &*found;
}

bool TextPlaces::Take(const Engine::Rect& box) {
    if (InTheWay(box)) return false;
    boxes_.push_back(box);
    return true;
}

float TextPlaces::TakeBelow(Engine::Rect box) {
    const float top = box.y;
    // Rounding can leave a sliver in the way: each box moves the name once at most.
    for (std::size_t left = boxes_.size(); left > 0; --left) {
        const Engine::Rect* other = InTheWay(box);
        if (!other) break;
        // y runs upwards: under a box at 100, with gap 4 and height 20, the new one goes to 76.
        box.y = other->y - gap_ - box.height;
    }
    boxes_.push_back(box);
    return top - box.y;
}

}  // namespace Tovu::Quenvar
