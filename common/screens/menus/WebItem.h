#pragma once

#include "common/screens/menus/MenuContracts.h"
#include "common/screens/menus/WebView.h"

namespace Tovu::Interface::Menu {

// A web page that fills the page of the menu.
class WebItem : public IMenuItem {
public:
    struct Options {
        std::string url;
        std::string name;
        bool isLocal = false;      // the address is the path of a shipped page
        bool needRequest = false;  // the controller gives the address and decides on links
    };
    explicit WebItem(Options options) : options_(std::move(options)) {}

    void Init(IMenuController& controller, Control& list) override;
    void Open() override;
    void Close() override { webView_->SetVisibility(false); }
    Control* GetControl() const override { return webView_.Get(); }
    float Space() const override;
    std::string Name() const override { return "Web"; }
    void SetIsVisible(bool visible) override;

private:
    void OpenUrl();
    bool OnUrlLoading(const std::string& address);

    Options options_;
    IMenuController* controller_ = nullptr;
    Engine::Ref<WebView> webView_;
    bool isVisible_ = false;
    bool isOwnPage_ = false;  // the row itself loads it
};

}  // namespace Tovu::Interface::Menu
