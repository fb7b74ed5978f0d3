/*
 * Keeps a list of title bars, each paired with a shadow made as its child. Add moves a bar under
 * the container, UpdateAppearance shifts it and fades its shadow, and Remove forgets the pair but
 * leaves the bar itself to the caller.
 */
#include "common/interface/panels/NavigationContainer.h"

#include <algorithm>

namespace Tovu::Interface {

NavigationContainer::Bar* NavigationContainer::Find(const Control& navigation) {
    const auto found = std::ranges::find_if(bars_, [&](const Bar& bar) { return bar.navigation == &navigation; });
    return found == bars_.end() ? nullptr : &*found;
}

void NavigationContainer::Add(Control& navigation, float gradientZ) {
    Engine::SceneObject& object = navigation.Object();
    const bool isKnown = Find(navigation);
    // A known bar that hangs elsewhere is only moved back; it keeps its first shadow, and
    // gradientZ is ignored.
    if (isKnown && object.Parent() == &Object()) return;
    if (!isKnown) {
        Engine::SceneObject& shadow = object.Instantiate(gradient, "Gradient");
        shadow.SetLocalPosition({0, 0, gradientZ});
        auto& control = *shadow.Get<Control>();
        control.borderMin.y = -control.designSize.y;
        control.alpha = 0;
        bars_.push_back({&navigation, &control});
    }
    object.SetParent(Object());
    object.SetLocalPosition({0, 0, 0});
    navigation.anchor[1] = Anchor::MinSide;
}

void NavigationContainer::Remove(Control& navigation) {
    const Bar* bar = Find(navigation);
    if (!bar) return;
    if (bar->gradient) bar->gradient->Object().Destroy();
    // The difference of the pointers is the index. After the erase, bar must not be used.
    bars_.erase(bars_.begin() + (bar - bars_.data()));
}

void NavigationContainer::UpdateAppearance(const Control& navigation, float progress) {
    const Bar* bar = Find(navigation);
    if (!bar) return;
    // A bar 50 high at progress 0.5 gets -25.
    bar->navigation->borderMin.y = -navigation.designSize.y * progress;
    bar->gradient->alpha = progress;
}

}  // namespace Tovu::Interface
