/*
 * Drives the phone's page from a control: its frame, its visibility and what it loads. The ways to
 * load end in LoadURL, which also deletes the file of a generated page once another address
 * replaces it. Shipped pages are copied to a cache folder when LocalPages is constructed, and
 * generated ones are written beside them so that relative links work.
 */
#include "common/screens/menus/WebView.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Interface {
namespace {

namespace Files = Engine::Files;
using Engine::Global;

constexpr const char* kFile = "file://";

struct LocalPages {
    std::string folder;
    int count = 0;  // of the pages that were made in this run

    // The list has one path per line; if it cannot be read, nothing is copied.
    LocalPages() : folder(Files::Join(Global<Engine::Folders>().TemporaryCache(), "HTML")) {
        const std::string& shipped = Global<Engine::Folders>().ReadOnlyData();
        Files::MakeFolder(folder);
        std::istringstream list(Files::ReadText(Files::Join(shipped, "html.txt")).value_or(""));
        for (std::string path; std::getline(list, path);) {
            if (!path.empty()) Files::Copy(Files::Join(shipped, "HTML/" + path), Files::Join(folder, path));
        }
    }
};

}  // namespace

std::string LocalHtmlPath() {
    return Global<LocalPages>().folder;
}

std::optional<std::string> ReadTextLocalHtmlResource(const std::string& path) {
    return Files::ReadText(Files::Join(LocalHtmlPath(), path));
}

void WebView::OnCreate() {
    Control::OnCreate();
    page_.urlLoading = [this](const std::string& address) { return !onUrlLoading || onUrlLoading(*this, address); };
}

void WebView::OnDestroy() {
    ForgetTemporaryPage();
}

void WebView::SetVisibility(bool visible) {
    isVisible_ = visible;
    UpdateVisibility();
}

void WebView::UpdateVisibility() {
    // A wish to show is remembered while the control is inactive and takes effect when OnEnabled()
    // calls this.
    page_.SetVisible(isVisible_ && Object().IsActiveInHierarchy());
}

void WebView::ForgetTemporaryPage() {
    // The name is cleared as the file goes, so a second call does nothing.
    if (!temporaryFile_.empty()) Files::Delete(std::exchange(temporaryFile_, {}));
}

bool WebView::LoadURL(const std::string& address) {
    if (address.empty()) {
        Engine::Log::Warning("WebView loadURL url is empty or null");
        return false;
    }
    // A blank page leaves the file in place, and a generated page must not delete itself as it
    // loads.
    if (address != "about:blank" && address != kFile + temporaryFile_) ForgetTemporaryPage();
    page_.Load(address);
    return true;
}

bool WebView::LoadLocalURL(const std::string& path) {
    return LoadURL(kFile + Files::Join(LocalHtmlPath(), path));
}

bool WebView::LoadHtmlStringWithLocalHtmlResources(const std::string& html) {
    const std::string file =
        Files::Join(LocalHtmlPath(), "page" + std::to_string(++Global<LocalPages>().count) + ".html");
    // If writing fails, the former page and its file stay.
    if (!Files::Write(file, html)) return false;
    ForgetTemporaryPage();
    temporaryFile_ = file;
    return LoadURL(kFile + file);
}

void WebView::OnLayout() {
    const auto& screen = Global<Engine::Screen>();
    const Vector2 place = Position();
    const Vector2 size = Size();
    // From an origin in the middle with y up to one at the top left with y down: on a screen of
    // 1000 by 2000, a centred control of 400 by 600 lands at (300, 700).
    page_.SetFrame({place.x - size.x / 2 + static_cast<float>(screen.Width()) / 2,
                    static_cast<float>(screen.Height()) / 2 - (place.y + size.y / 2),
                    std::max(1.0f, std::trunc(size.x)), std::max(1.0f, std::trunc(size.y))});
}

}  // namespace Tovu::Interface
