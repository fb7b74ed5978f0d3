#pragma once

#include <functional>
#include <optional>
#include <string>

#include "common/interface/control/Control.h"
#include "engine/host/WebPage.h"

namespace Tovu::Interface {

// A web page in the place of a control. The phone shows it above everything else, so it goes with its control, and
// comes back with it.
//
//   view.onUrlLoading = [](WebView&, const std::string& address) { return !address.starts_with("quenvar:"); };
//   view.LoadURL("https://...");
class WebView : public Control {
public:
    // Asked for each address that the page wants to go to; false keeps it where it is.
    std::function<bool(WebView&, const std::string& address)> onUrlLoading;

    // False, with a line in the log, for an empty address.
    bool LoadURL(const std::string& address);
    // One of the pages that ship with the application, by its path below their folder.
    bool LoadLocalURL(const std::string& path);
    // A page made now, which may refer to the shipped ones; its file goes with the page.
    bool LoadHtmlStringWithLocalHtmlResources(const std::string& html);

    const std::string& Address() const { return page_.Address(); }
    void SetVisibility(bool visible);
    void SetAlpha(float alpha) { page_.SetAlpha(alpha); }

    bool IsScrollable() const override { return true; }
    void OnCreate() override;
    void OnEnabled() override { UpdateVisibility(); }
    void OnDisabled() override { UpdateVisibility(); }
    void OnDestroy() override;
    void OnLayout() override;

private:
    void ForgetTemporaryPage();
    void UpdateVisibility();

    Engine::WebPage page_;
    bool isVisible_ = false;
    std::string temporaryFile_;
};

// The text of a file that ships for the pages, by its path below their folder.
std::optional<std::string> ReadTextLocalHtmlResource(const std::string& path);

// Where the shipped pages lie for the phone's browser; they are copied there once in a run.
std::string LocalHtmlPath();

}  // namespace Tovu::Interface
