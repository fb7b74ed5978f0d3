#pragma once

#include <functional>
#include <string>
#include <vector>

#include "common/interface/buttons/CheckBox.h"

namespace Tovu::Sky {

// What can be switched over the 3D sky, in its upper left corner. Each switch shows how things are, whoever changed
// them.
//
//   auto& switches = SkySwitches::AddTo(window);
//   switches.Add({"hills", [&] { return sky.IsStanding(); }, [&](bool) { sky.Do({"stand"}); }});
class SkySwitches : public Interface::Control {
public:
    struct Switch {
        std::string picture;
        std::function<bool()> IsOn;
        std::function<void(bool on)> Turn;
    };

    static SkySwitches& AddTo(Engine::SceneObject& window);
    void Add(const Switch& what);

    void OnUpdate() override;

private:
    struct Box : Interface::CheckBox {
        std::function<bool()> IsOn;
    };
    std::vector<Box*> boxes_;
};

}  // namespace Tovu::Sky
