/*
 * Holds the list of gallery pages, the pager that moves between them and the helpers with which
 * pages place their controls. RegisterGallery makes a scene of the whole gallery and one for each
 * page; they all go through Build, which sets up camera, safe area and pager and adds the pages in
 * the order of the list. In the pager, touches change a fractional place and a whole target,
 * updates let the place glide to the target, and layout turns the place into borders and switches
 * pages on and off.
 */
#include "gallery/interface/Gallery.h"

#include <algorithm>
#include <cmath>

#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/screens/search/SearchTemplates.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Pages.h"
#include "mathlib/Mathfx.h"

namespace Tovu::Interface {

// Built at the first call and unchanged after, so an index stands for the same page throughout.
// The order is that of swiping, and the name becomes part of a scene's path, so it must be unique.
const std::vector<GalleryPage>& GalleryPages() {
    // clang-format off
    static const std::vector<GalleryPage> pages = {
        {"type", "Type and colours", BuildTypePage},
        {"pictures", "Pictures", BuildPicturesPage},
        {"boxes", "Boxes", BuildBoxesPage},
        {"masks", "Masks and crops", BuildMasksPage},
        {"fades", "Fades and scales", BuildFadesPage},
        {"texts", "Texts", BuildTextsPage},
        {"links", "Links and running texts", BuildLinksPage},
        {"fields", "Fields", BuildFieldsPage},
        {"coordinates", "Coordinates", BuildCoordinatesPage},
        {"lists", "Lists", BuildListsPage},
        {"legend", "Legend", BuildLegendPage},
        {"buttons", "Buttons", BuildButtonsPage},
        {"switches", "Switches and sliders", BuildSwitchesPage},
        {"motion", "Moon, reels and glass", BuildMotionPage},
        {"panels", "Panels", BuildPanelsPage},
        {"hints", "Hints", BuildHintsPage},
        {"portions", "Portions", BuildPortionsPage},
        {"words", "Long words", BuildLongWordsPage},
        {"alerts", "Alerts", BuildAlertsPage},
        {"pickers", "Date and time", BuildPickersPage},
        {"menu", "Menu", BuildMenuPage},
        {"air", "Light in the air", BuildAirPage},
        {"phone", "This phone", BuildPhonePage},
        {"speech", "Speech", BuildSpeechPage},
        {"scripts", "From right to left", BuildScriptsPage},
        {"sharing", "Sharing", BuildSharingPage},
        {"server", "From the server", BuildServerPage},
        {"log", "The log", BuildLogPage},
    };
    // clang-format on
    return pages;
}

namespace {

using Engine::Global;
using Engine::SceneObject;

constexpr float kTitleHeight = 56;
// The height a page is given to fill; on a screen 640 high, pages can be lifted by up to 80.
constexpr float kPageHeight = 720;

// The pages in a row; the one that a sideways finger leaves nearest to the middle comes to rest there. Where the screen
// is lower than they are, they move up and down as well.
struct Pager : Control {
    // Not owned: the controls belong to the objects of their pages.
    std::vector<Control*> pages;
    float lift = 0;   // in design points
    // 1.5 is halfway between the second and the third page, as counting starts at 0.
    float place = 0;  // in pages
    int target = 0;
    bool isHeld = false;

    Pager() {
        anchor = {Anchor::BothSides, Anchor::BothSides};
        SetMouseControl(true);
    }

    bool HasHorizontalRespond() const override { return true; }
    bool HasVerticalRespond() const override { return HighestLift() > 0; }
    // A finger moving left has a negative delta and raises the place: half the width moves it by
    // 0.5. A purely vertical move returns early, so it doesn't stop pages that still glide. The
    // lift may leave its range here; OnLayout brings it back.
    void OnMove(Vector2, Vector2 delta) override {
        lift += delta.y / PixelScale();
        if (delta.x == 0) return;
        isHeld = true;
        place = std::clamp(place - delta.x / Size().x, 0.0f, Last());
    }
    void OnSlide(Vector2, Vector2 delta, float time) override {
        // A flick turns the page even when it was short.
        const float speed = time > 0 ? delta.x / time / Size().x : 0;
        // Half a page in the direction of the flick tips the rounding: at 1.2 a quick flick to the
        // left aims at 1.7 and lands on page 2, while a slow release goes back to 1.
        const float aim = std::abs(speed) > 0.5f ? place - std::copysign(0.5f, speed) : place;
        target = static_cast<int>(std::clamp(std::round(aim), 0.0f, Last()));
    }
    void OnEnd() override { isHeld = false; }

    void OnUpdate() override {
        if (isHeld) return;
        constexpr float kDampening = 14;
        constexpr float kSlowest = 0.05f;  // pages a second
        place = MathLib::Mathfx::Dampen(place, static_cast<float>(target), kDampening,
                                        Global<Engine::Clock>().FrameTime(), kSlowest);
    }

    void OnLayout() override {
        const float width = Size(true).x;
        // Done at each layout, since the range depends on the height of the screen as well as on
        // the finger.
        lift = std::clamp(lift, 0.0f, HighestLift());
        for (std::size_t i = 0; i < pages.size(); ++i) {
            // At a place of 1.25, page 1 lies a quarter of the width to the left and page 2 three
            // quarters to the right. Pages a whole width away or more are out of sight and
            // inactive, so at rest one page is active.
            const float distance = static_cast<float>(i) - place;
            pages[i]->borderMin.y = lift;
            pages[i]->borderMax.y = -lift;
            pages[i]->borderMin.x = distance * width;
            // Opposite values on the two sides shift the page without changing its width; the lift
            // does the same for its height.
            pages[i]->borderMax.x = -distance * width;
            pages[i]->Object().SetActive(std::abs(distance) < 1);
        }
    }

    float HighestLift() const { return std::max(0.0f, kPageHeight - Size(true).y); }
    // Upper limit for place and target. The clamps need it to be at least 0, so the pager must
    // have a page.
    float Last() const { return static_cast<float>(pages.size()) - 1; }
};

void AddPage(SceneObject& pager, const GalleryPage& page) {
    SceneObject& frame = pager.AddChild(page.name);
    auto& control = frame.Add<Control>();
    control.anchor = {Anchor::BothSides, Anchor::BothSides};
    pager.Get<Pager>()->pages.push_back(&control);
    frame.SetActive(false);  // it comes to life when it is seen

    AddCaption(frame, page.title, {kSide, kTitleHeight / 2}, "SizeTitle", "Text");
    frame.Instantiate(
        [&](SceneObject& object) {
            auto& content = object.Add<Control>();
            content.anchor = {Anchor::BothSides, Anchor::BothSides};
            content.borderMin = {kSide, kSide};
            content.borderMax = {kSide, kTitleHeight};
            page.build(object);
            // Comes after the builder, as it can only reach the controls that exist by then.
            UIUtils::ChangeStyleRecursively(object);
        },
        "Content");
}

void Build(SceneObject& root, std::size_t firstPage) {
    auto& camera = root.Add<Engine::Camera>();
    camera.SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    SceneObject& safe = root.AddChild("Safe area");
    safe.Add<SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    SceneObject& pages = safe.AddChild("Pages");
    auto& pager = pages.Add<Pager>();
    // Target and place are set alike, so the gallery opens on its page and doesn't glide there
    // from the first.
    pager.target = static_cast<int>(firstPage);
    pager.place = static_cast<float>(firstPage);
    for (const GalleryPage& page : GalleryPages()) AddPage(pages, page);
}

}  // namespace

// Anchored left and top, the control takes its distance from those two sides and its extent from
// designSize. The other two borders stay as they were.
void PlaceOnPage(Control& control, const Engine::Rect& place) {
    control.anchor = {Anchor::MinSide, Anchor::MaxSide};
    control.borderMin.x = place.x;
    control.borderMax.y = place.y;
    control.designSize = {place.width, place.height};
}

Control& AddCaption(SceneObject& page, const std::string& text, Vector2 place, const std::string& sizeTag,
                    const std::string& colorTag) {
    SceneObject& object = page.Instantiate(
        [&](SceneObject& line) {
            auto& caption = line.Add<SpriteText>();
            caption.isSimple = true;
            caption.colorTag = colorTag;
            caption.SetCharacterSizeTag(sizeTag);
            caption.SetText(text);
            // The text has to be set and measured first: with a height of 20, a middle at 16 puts
            // the top at 6.
            const Vector2 size = caption.GetTextSizeSimple(text);
            PlaceOnPage(caption, {place.x, place.y - size.y / 2, size.x, size.y});
        },
        text);
    return *object.Get<SpriteText>();
}

Control& AddSample(SceneObject& page, const Engine::Template& build, Vector2 place) {
    auto& sample = *page.Instantiate(build, "Sample").Get<Control>();
    if (sample.anchor[0] != Anchor::BothSides) sample.anchor[0] = Anchor::MinSide;
    sample.anchor[1] = Anchor::MaxSide;
    // Added to the template's own left border, whereas the upper one is replaced. The size stays
    // that of the template.
    sample.borderMin.x += place.x;
    sample.borderMax.y = place.y;
    return sample;
}

void AddButton(SceneObject& page, const ButtonOptions& look, Vector2 place, std::function<void()> action) {
    SceneObject& object = AddSample(page, MakeButton(look), place).Object();
    object.SetName(look.text);
    object.Get<Button>()->OnButtonClick.Add([action = std::move(action)](Button&) { action(); });
}

void BuildGallery(SceneObject& root) {
    Build(root, 0);
}

void RegisterGallery() {
    auto& templates = Global<Engine::Templates>();
    Search::RegisterSearchTemplates();
    templates.Register("Scenes/gallery", BuildGallery);
    for (std::size_t i = 0; i < GalleryPages().size(); ++i) {
        // The index is copied, as the builder runs after this loop is over. "Scenes/gallery/boxes"
        // opens page 2, the third.
        templates.Register("Scenes/gallery/" + GalleryPages()[i].name, [i](SceneObject& root) { Build(root, i); });
    }
}

}  // namespace Tovu::Interface
