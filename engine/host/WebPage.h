#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/math/Rect.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A page of the web that the phone's system shows above the application, in a part of the screen. It takes the touches
// there. Here no page is drawn but its address; FollowLink is the finger on a link, and scripts have it as "follow".
class WebPage {
public:
    WebPage();
    ~WebPage();
    WebPage(const WebPage&) = delete;

    // Asked before the page goes to an address; false keeps it where it is.
    std::function<bool(const std::string& address)> urlLoading;

    void Load(std::string address);
    const std::string& Address() const { return address_; }

    // Pixels from the upper left corner of the screen, y down.
    const Rect& Frame() const { return frame_; }
    void SetFrame(const Rect& frame);
    // Hidden at first.
    bool IsVisible() const { return isVisible_; }
    void SetVisible(bool visible);
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);

    void FollowLink(const std::string& address) { Load(address); }
    // The one that was shown last; null for none.
    static WebPage* Shown();

private:
    void TakeTouches() const;
    void Draw();

    std::string address_;
    Rect frame_;
    bool isVisible_ = false;
    float alpha_ = 1;
    float depth_ = 0;
    Ref<SceneObject> panel_;
    Subscription frameBegins_;
    Subscription screenChanged_;
};

}  // namespace Engine
