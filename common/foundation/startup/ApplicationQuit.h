#pragma once

#include "engine/base/Event.h"

namespace Tovu {

// The way out of the application: Global<ApplicationQuit>().Quit().
class ApplicationQuit {
public:
    // Asked before each quit. Whoever wants to stay sets the flag to false.
    Engine::Event<bool&> CanQuit;

    // Sends the application to the background unless somebody wants to stay. After that, nobody is asked any more.
    void Quit();
};

}  // namespace Tovu
