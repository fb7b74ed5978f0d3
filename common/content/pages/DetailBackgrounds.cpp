/*
 * Splits the ground of an article into three parts, stacked from the top, for a given scroll
 * position.
 */
#include "common/content/pages/DetailBackgrounds.h"

#include <algorithm>

#include "engine/render/Material.h"

namespace Tovu::Interface::NewsFeed {

void DetailBackgrounds::Update(float space, float offset) {
    const float fade = mid->designSize.y;
    // With a space of 300, a fade of 100 and a height of 800, top is 200 high, mid reaches from
    // 200 to 300, and bot fills the last 500.
    const float above = WholePixel(space - fade);
    const float height = Size(true).y;
    const bool isClosed = offset >= 1;
    mid->borderMax.y = above;
    mid->OwnMaterial().SetFloat("_Full", offset);
    mid->SetActive(!isClosed);
    top->alpha = offset;
    // Once closed, mid is hidden and top takes over its place.
    top->designSize.y = isClosed ? WholePixel(space) : above;
    top->SetActive(top->designSize.y >= 0);
    // A space below zero would make it higher than the whole.
    bot->designSize.y = std::min(WholePixel(height - above - fade), height);
}

}  // namespace Tovu::Interface::NewsFeed
