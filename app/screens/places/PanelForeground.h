#pragma once

#include <functional>

#include "common/interface/panels/Panel.h"

// How the parts of the main screen ask it to open something for them.
namespace Tovu::Quenvar::UI {

// Told when what was asked for is finished; may be empty.
using PanelCompletionHandler = std::function<void()>;

using ShowPanelEventHandler = std::function<void(const PanelCompletionHandler& completion)>;
using ShowPermissionAlertEventHandler = std::function<void(const PanelCompletionHandler& completion)>;
using ShowManualLocationAlertEventHandler = std::function<void(const PanelCompletionHandler& completion)>;
using ButtonClickedEventHandler = std::function<void()>;

// A panel that knows whether it is in front of all other panels and alerts; the main screen tells it.
class PanelForeground : public Interface::Panel {
public:
    bool IsForeground() const { return isForeground_; }
    void SetIsForeground(bool value) {
        if (isForeground_ == value) return;
        isForeground_ = value;
        IsForegroundChange(value);
    }

protected:
    virtual void IsForegroundChange(bool /*newValue*/) {}

    void WillOpen() override {
        SetIsForeground(true);
        Panel::WillOpen();
    }
    void DidClose() override {
        SetIsForeground(false);
        Panel::DidClose();
    }

private:
    bool isForeground_ = false;
};

}  // namespace Tovu::Quenvar::UI
