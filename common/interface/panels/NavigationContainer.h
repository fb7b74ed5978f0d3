#pragma once

#include <vector>

#include "common/interface/control/Control.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Holds the title bars of all open pages, so that they lie above everything that the pages show. Its lower edge is the
// upper one of the screen: the bars come down from there, each with a shadow below it.
class NavigationContainer : public Control {
public:
    static constexpr const char* Tag = "Navigation";

    Engine::Template gradient;  // of the shadow

    // Takes a bar over from its page; the shadow lies at this depth.
    void Add(Control& navigation, float gradientZ);
    void Remove(Control& navigation);
    // From 0, out of sight, to 1, in its place.
    void UpdateAppearance(const Control& navigation, float progress);

private:
    struct Bar {
        Engine::Ref<Control> navigation;
        Engine::Ref<Control> gradient;
    };
    Bar* Find(const Control& navigation);

    std::vector<Bar> bars_;
};

}  // namespace Tovu::Interface
