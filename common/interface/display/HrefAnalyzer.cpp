/*
 * Keeps the links of a text, lays touch areas over them and turns touches into colours and into
 * the text's events. While the text is arranged, SetHrefs brings a new list,
 * FixHrefsForSymbolInsert corrects its indices, and PrepareHrefs builds frames and buttons from
 * them, so corrections have to come before it. A button knows its link by index and passes touches
 * on to HrefDown, HrefClicked and HrefUp. OnUpdate watches the time of a touch and turns a long
 * one into a selection, which takes the place of the click.
 */
#include "common/interface/display/HrefAnalyzer.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "common/interface/display/SpriteText.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {

using Engine::Global;
using Engine::Rect;

// The touch area over one line of a link. It lives as long as the links do.
class HrefAnalyzer::HrefButton : public Control {
public:
    HrefAnalyzer* analyzer = nullptr;
    // Index into the analyzer's hrefs_. It fits only the list that the button was made for, which
    // is why SetHrefs destroys the buttons together with the old links.
    std::size_t href = 0;

    void OnBegin(Vector2) override { analyzer->HrefDown(href); }
    void OnClick(Vector2) override { analyzer->HrefClicked(href); }
    void OnEnd() override { analyzer->HrefUp(href); }
};

SpriteText& HrefAnalyzer::Text() const {
    return *Object().Get<SpriteText>();
}

// --- The links

void HrefAnalyzer::SetHrefs(std::vector<HrefInfo> hrefs) {
    for (const auto& button : buttons_) {
        if (button) button->Object().Destroy();
    }
    buttons_.clear();
    hrefs_ = std::move(hrefs);
}

// For a link at 4 with length 3, a character inserted at 4 moves the start to 5, one inserted at 5
// or 6 makes the length 4, and one inserted at 7 changes nothing. Only the index without tags
// decides on the length, since the length counts shown characters.
void HrefAnalyzer::FixHrefsForSymbolInsert(int indexWithSceneTags, int indexWithNoTags) {
    for (HrefInfo& href : hrefs_) {
        if (href.startInTextWithSceneTags >= indexWithSceneTags) ++href.startInTextWithSceneTags;
        if (href.startInTextWithNoTags >= indexWithNoTags) {
            ++href.startInTextWithNoTags;
        } else if (indexWithNoTags < href.startInTextWithNoTags + href.length) {
            ++href.length;
        }
    }
}

void HrefAnalyzer::PrepareHrefs(const std::vector<Rect>& characters) {
    for (std::size_t i = 0; i < hrefs_.size(); ++i) {
        HrefInfo& href = hrefs_[i];
        const auto begin = static_cast<std::size_t>(href.startInTextWithNoTags);
        // A link may reach past the characters that show; the rest of it gets no frame.
        const std::size_t end = std::min(begin + static_cast<std::size_t>(href.length), characters.size());
        for (std::size_t c = begin; c < end; ++c) {
            const Rect& box = characters[c];
            // A new height means a new line: boxes with y of 0, 0 and 20 give two frames. The
            // comparison is exact, so characters of one line need the very same y.
            if (href.frames.empty() || href.frames.back().y != box.y) {
                href.frames.push_back(box);
                continue;
            }
            // Some scripts run to the left.
            Rect& frame = href.frames.back();
            // Taken before x moves, because Right() depends on x. A frame from 10 to 20 that meets
            // a box from 4 to 10 becomes x 4 and width 16.
            const float right = std::max(frame.Right(), box.Right());
            frame.x = std::min(frame.x, box.x);
            frame.width = right - frame.x;
        }
        for (const Rect& frame : href.frames) AddButton(i, frame);
    }
}

void HrefAnalyzer::AddButton(std::size_t href, const Rect& frame) {
    const SpriteText& text = Text();
    const float scale = text.PixelScale();
    Object().Instantiate(
        [&](Engine::SceneObject& object) {
            auto& button = object.Add<HrefButton>();
            button.analyzer = this;
            button.href = href;
            button.forcedScale = text.forcedScale;
            button.anchor = {Anchor::MinSide, Anchor::MaxSide};
            // Frames are in pixels and the control's borders in design points: at scale 2 a frame
            // at x 40 gets a border of 20.
            button.borderMin.x = frame.x / scale;
            button.borderMax.y = frame.y / scale;
            button.designSize = Vector2{frame.width, frame.height} / scale;
            button.SetMouseControl(true);
            buttons_.push_back(&button);
        },
        hrefs_[href].href);
}

// --- Touch. What listeners do may replace the links, so they come last.

void HrefAnalyzer::HrefDown(std::size_t i) {
    HrefInfo& href = hrefs_[i];
    // Forgets the long press of an earlier touch, which would otherwise swallow this click as
    // well.
    href.ignoreClick = false;
    href.isPressed = true;
    href.time = Global<Engine::Clock>().RealTime();
    Text().ColorizeHref(href, true);
    Text().DownHref(Text(), OpenHrefEventsArg{href.href});
}

void HrefAnalyzer::HrefClicked(std::size_t i) {
    // After a long press OnUpdate has set ignoreClick, so lifting the finger does not open the
    // link too.
    if (!hrefs_[i].ignoreClick) Text().OpenHref(Text(), OpenHrefEventsArg{hrefs_[i].href});
}

void HrefAnalyzer::HrefUp(std::size_t i) {
    hrefs_[i].isPressed = false;
    Text().ColorizeHref(hrefs_[i], true);
    Text().UpHref(Text(), OpenHrefEventsArg{hrefs_[i].href});
}

void HrefAnalyzer::OnUpdate() {
    const double now = Global<Engine::Clock>().RealTime();
    for (HrefInfo& href : hrefs_) {
        // With a limit of 1.5 a touch that began at 10.0 counts as long in the first frame after
        // 11.5.
        if (!href.isPressed || now <= href.time + static_cast<double>(pressTimeLimit)) continue;
        href.ignoreClick = true;
        // Ends the press here, so that the next frame does not toggle the selection again while
        // the finger stays down.
        href.isPressed = false;
        href.isSelected = !href.isSelected;
        Text().ColorizeHref(href, true);
        // A listener may replace hrefs_, and with it the list that this loop runs over; the loop
        // must not go on after the call.
        Text().PressHref(Text(), OpenHrefEventsArg{href.href});
        return;  // one finger presses one link
    }
}

// Of a finger that is still down when the page closes nobody hears any more.
void HrefAnalyzer::OnDisable() {
    for (HrefInfo& href : hrefs_) {
        // The flag is cleared before the link is coloured, since GetColorString chooses the style
        // by it.
        if (std::exchange(href.isPressed, false)) Text().ColorizeHref(href, true);
    }
}

// --- Colour

std::string HrefAnalyzer::GetColorString(const HrefInfo& href) const {
    const std::string& tag =
        href.isSelected ? (href.isPressed ? selectedPressed : selected) : (href.isPressed ? normalPressed : normal);
    const Engine::Color color = Global<Styles>().ColorByKey(tag);
    // Cuts the fraction off: a part of 0.5 gives 127, written 7F. Parts have to lie between 0 and
    // 1, as a larger one would take three digits. Alpha is left out.
    const auto byte = [](float part) { return Engine::Truncate<int>(part * 255); };
    return fmt::format("#{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
}

void HrefAnalyzer::ColorizeAllHrefs() {
    for (const HrefInfo& href : hrefs_) Text().ColorizeHref(href, false);
}

}  // namespace Tovu::Interface
