#pragma once

#include "common/interface/display/SpriteBase.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface::NewsFeed {

// The ground of an article. It lets the picture above the text show and closes over it as the text rises.
class DetailBackgrounds : public Control {
public:
    Engine::Ref<SpriteBase> top;  // over the picture
    Engine::Ref<SpriteBase> mid;  // where the picture fades into the page; its material has the float "_Full"
    Engine::Ref<SpriteBase> bot;  // behind the text

    // How much room the picture has above the text, in design points; and how far the text has risen, from 0 to 1.
    void Update(float space, float offset);
};

}  // namespace Tovu::Interface::NewsFeed
