#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"

namespace Engine {

// What the running application can ask of the system around it.
class SystemActions {
public:
    // In whatever application the person has for such a link.
    virtual void OpenLink(const std::string& link) = 0;
    // Over the whole screen, with the system's own player; the application waits until the person closes it.
    virtual void PlayVideo(const std::string& address) = 0;
    // The system's page with the settings of this application.
    virtual void OpenSettings() = 0;
    virtual void Vibrate() = 0;
    // The application goes to the background and keeps running.
    virtual void MoveToBack() = 0;
    // Whether the screen stays on although nobody touches it.
    virtual void KeepScreenOn(bool on) = 0;

    // The link that started or resumed the application; empty for none.
    virtual std::string LaunchLink() const = 0;
    virtual void ClearLaunchLink() = 0;

    // The store's own prompt for a rating: first the request, answered on the main thread in a later frame, then the
    // launch. Errors are numbers, 0 for none.
    virtual void RequestReview(std::function<void(int error)> answer) = 0;
    virtual int LaunchReview() = 0;

    // Another application comes to the front, however it was opened. Until it covers this one, touches still arrive
    // here.
    Event<> Leaving;

protected:
    ~SystemActions() = default;
};

}  // namespace Engine
