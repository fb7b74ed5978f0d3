/*
 * Shows a web page as a framed card with its address as text; the content of the address is not
 * fetched. A change of address, frame, visibility, alpha or screen goes through Draw, which builds
 * the panel anew. All pages stand in one global list, whose order decides which of them Shown
 * returns.
 */
#include "engine/host/WebPage.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/host/Panels.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

constexpr float kFirstDepth = 800;  // below the dialogs of the system
constexpr float kEdge = 2;
constexpr float kPageMargin = 12;
constexpr int kLeastTextSize = 14;
constexpr float kTextParts = 30;  // of the width

struct WebPages {
    // Not owned: the constructor enters each page and the destructor strikes it out.
    std::vector<WebPage*> all;  // the one that was shown last stands last
};

}  // namespace

WebPage::WebPage()
    : frameBegins_(Global<Scene>().FrameBegins.Subscribe([this] { TakeTouches(); })),
      screenChanged_(Global<Screen>().Changed.Subscribe([this] { Draw(); })) {
    std::vector<WebPage*>& all = Global<WebPages>().all;
    depth_ = kFirstDepth;
    // One above the highest of the others, since no two panels may share a depth: next to 800 and
    // 801 it is 802. The page joins the list afterwards, so it does not count itself.
    for (const WebPage* page : all) depth_ = std::max(depth_, page->depth_ + 1);
    all.push_back(this);
}

WebPage::~WebPage() {
    std::erase(Global<WebPages>().all, this);
    if (panel_) panel_->Destroy();
}

void WebPage::Load(std::string address) {
    bool mayLoad = true;
    // A handler that answers false leaves the old address and picture; without a handler each
    // address is taken.
    if (urlLoading) Log::Guard("WebPage.Load", [&] { mayLoad = urlLoading(address); });
    if (!mayLoad) return;
    address_ = std::move(address);
    Draw();
}

void WebPage::SetFrame(const Rect& frame) {
    if (frame_ == frame) return;
    frame_ = frame;
    Draw();
}

void WebPage::SetVisible(bool visible) {
    if (isVisible_ == visible) return;
    isVisible_ = visible;
    std::vector<WebPage*>& all = Global<WebPages>().all;
    std::erase(all, this);
    // Hiding moves the page too, which does no harm, as Shown passes over hidden ones.
    all.push_back(this);
    Draw();
}

void WebPage::SetAlpha(float alpha) {
    if (alpha_ == alpha) return;
    alpha_ = alpha;
    Draw();
}

WebPage* WebPage::Shown() {
    const std::vector<WebPage*>& all = Global<WebPages>().all;
    // Searched from the back, so the visible page that was changed last is found first.
    const auto shown = std::ranges::find(all.rbegin(), all.rend(), true, &WebPage::isVisible_);
    return shown == all.rend() ? nullptr : *shown;
}

void WebPage::TakeTouches() const {
    if (!isVisible_) return;
    Input& input = Global<Input>();
    const Rect area = OnScreen(frame_);
    const std::vector<Touch> touches = input.Touches();
    for (const Touch& touch : touches) {
        // Taken when the finger comes down; one that slides in from outside stays with the
        // application.
        if (touch.phase == TouchPhase::Began && area.Contains(touch.position)) input.TakeAway(touch.id);
    }
}

void WebPage::Draw() {
    // Comes before the check, so that hiding the page or giving it an empty frame removes the
    // picture.
    if (panel_) panel_->Destroy();
    if (!isVisible_ || frame_.width <= 0 || frame_.height <= 0) return;
    panel_ = &AddPanel("Web page", depth_);
    const Vector2 middle = Global<Screen>().Size() / 2;
    const Rect area = OnScreen(frame_);
    const Rect card{area.x - middle.x, area.y - middle.y, area.width, area.height};
    AddCard(*panel_, card, 0, {0.6f, 0.6f, 0.65f, alpha_});
    // The white card is smaller by kEdge on each side, and the gray one shows around it as a
    // border.
    AddCard(*panel_, {card.x + kEdge, card.y + kEdge, card.width - 2 * kEdge, card.height - 2 * kEdge}, 0,
            {1, 1, 1, alpha_});
    // A width of 1080 gives 36 pixels; one of 300 would give 10 and gets the least size, 14.
    const TextStyle style{.font = &Global<Fonts>().Default(),
                          .pixelSize = std::max(kLeastTextSize, static_cast<int>(frame_.width / kTextParts)),
                          .width = area.width - 2 * kPageMargin,
                          .wraps = true};
    AddText(*panel_, address_, style, {area.x - middle.x + kPageMargin, area.Top() - middle.y - kPageMargin},
            {0.1f, 0.2f, 0.5f, alpha_});
}

}  // namespace Engine
