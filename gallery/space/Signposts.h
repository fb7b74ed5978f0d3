#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/interface/control/Control.h"
#include "engine/math/Rect.h"

namespace Tovu::Sky {

// What lies beyond the screen: points at its edge, each on the side on which something is, with a name. A tap leads
// there.
//
//   auto& signposts = window.Object().AddChild("Signposts").Add<Signposts>();
//   signposts.Update = [](Signposts& all) { all.signs = {{"Mars", {-3, 1}, [] { FlyToMars(); }}}; };
class Signposts : public Interface::Control {
public:
    struct Sign {
        std::string name;
        Engine::Vector2 way;  // towards it, however long; zero while there is no need for it
        std::function<void()> Follow;
    };

    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;

    std::function<void(Signposts&)> Update = [](Signposts&) {};  // in each frame
    std::vector<Sign> signs;                                     // new ones show when the old ones have faded
    // What stays free, in points from the middle of the screen.
    float radius = 0;
    std::vector<Engine::Rect> kept;
    // What moves: names fade while it stands under them.
    std::vector<Engine::Rect> passing;

    Signposts();
    void OnUpdate() override;

private:
    struct Tag;

    void Show(Tag& tag, const Sign& sign);
    bool IsFree(const Engine::Rect& room) const;
    // None where there is no room.
    std::optional<Engine::Vector2> PlaceFor(Engine::Vector2 way, Engine::Vector2 size) const;

    std::vector<Tag*> tags_;
    std::vector<Engine::Rect> taken_;
};

}  // namespace Tovu::Sky
