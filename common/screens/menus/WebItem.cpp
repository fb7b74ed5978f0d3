/*
 * Shows a web page as a menu row and, where the controller supplies the address, lets it decide on
 * links; Init leaves the view hidden, and Open shows it and loads the page.
 */
#include "common/screens/menus/WebItem.h"

#include "common/foundation/startup/Dispatcher.h"

namespace Tovu::Interface::Menu {

void WebItem::Init(IMenuController& controller, Control& list) {
    controller_ = &controller;
    webView_ = &MenuBuilder::Create<WebView>("WebView", list);
    webView_->SetVisibility(false);
    webView_->Object().SetActive(false);
    webView_->SetMouseControl(true);
    webView_->onUrlLoading = [this](WebView&, const std::string& address) { return OnUrlLoading(address); };
}

void WebItem::Open() {
    isVisible_ = controller_->IsItemVisible(Name());
    webView_->SetVisibility(isVisible_);
    if (isVisible_) OpenUrl();
}

// Hiding acts at once; showing waits for Open(), which asks the controller again.
void WebItem::SetIsVisible(bool visible) {
    isVisible_ = visible;
    if (!visible) webView_->SetVisibility(false);
}

// One page of the menu.
float WebItem::Space() const {
    return isVisible_ ? webView_->Parent()->Size(true).y : 0;
}

void WebItem::OpenUrl() {
    const std::string address = options_.needRequest ? controller_->GetValue<std::string>(options_.name) : options_.url;
    // While this is set, OnUrlLoading() lets the row's own address pass.
    isOwnPage_ = true;
    options_.isLocal ? webView_->LoadLocalURL(address) : webView_->LoadURL(address);
    isOwnPage_ = false;
}

bool WebItem::OnUrlLoading(const std::string& address) {
    if (isOwnPage_ || !options_.needRequest || controller_->PerformResultAction(options_.name, address)) return true;
    // A refused link brings the row's own page back, through the dispatcher instead of from inside
    // the callback.
    Dispatcher::Add([this, view = webView_] {
        if (view) OpenUrl();  // the row lives as long as its control
    });
    return false;
}

}  // namespace Tovu::Interface::Menu
