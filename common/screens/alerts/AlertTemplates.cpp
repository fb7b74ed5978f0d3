/*
 * Builds the alerts in code: each Make function returns a template, and the objects come into
 * being only when that template is run on an object. AddBox comes first, as the other helpers hang
 * their parts on its boxControl; texts and buttons follow, and FadeContent closes the work by
 * collecting what stands on the box for the animation. The alerts with one or two buttons and the
 * rating share FillAlert, while those with a picture or for speech arrange their own parts.
 * MinSide is the bottom or the left here, MaxSide the top or the right.
 */
#include "common/screens/alerts/AlertTemplates.h"

#include "common/interface/control/PortionsControl.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/alerts/AlertAnimation.h"
#include "common/screens/alerts/ImageAlert.h"
#include "common/screens/alerts/Rate.h"
#include "common/screens/alerts/SpeechRecognitionAlert.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::SceneObject;

constexpr float kMargin = 20;       // beside the texts
constexpr float kTitleHeight = 56;  // room for two lines
constexpr float kOutside = 16;      // between the box and the screen's edges
constexpr int kRadius = 20;

// A button's face is smaller than the area that takes its touches.
constexpr float kTouchHeight = 68;
constexpr float kFaceHeight = 44;
constexpr float kSide = 6;
// Together with the 12 points between a face and the lower edge of its touch area, this puts the
// visible button 16 points above the bottom of the box, as far as kOutside.
constexpr float kBelowButtons = 4;
constexpr float kGap = 16;

constexpr float kSmallest = 11;

struct Colors {
    const char* normal;
    const char* pressed;
    const char* ink;
};
constexpr Colors kMain{"MainButton", "MainButtonPressed", "TextOnAccent"};
constexpr Colors kRemoving{"RemoveButton", "RemoveButtonPressed", "TextOnAccent"};
// The resting face of the second button uses the tag "ButtonPressed", so a change of that colour
// shows here too.
constexpr Colors kSecond{"ButtonPressed", "TabSelected", "Text"};

// Stretches over its parent in both directions. Callers that need a fixed height replace anchor[1]
// and set designSize.y afterwards.
Control& AddArea(SceneObject& parent, const char* name) {
    auto& area = parent.AddChild(name).Add<Control>();
    area.anchor = {Anchor::BothSides, Anchor::BothSides};
    return area;
}

SpriteText& AddLines(SceneObject& parent, const char* name, const TextOptions& options) {
    auto& text = *parent.Instantiate(MakeText(options), name).Get<SpriteText>();
    text.multiline = true;
    text.minCharacterSize = kSmallest;
    return text;
}

// The button and its caption.
std::pair<Button*, SpriteText*> AddButton(SceneObject& parent, const char* name, const Colors& colors,
                                          Vector2 touchMargin) {
    SceneObject& object = parent.AddChild(name);
    auto& button = object.Add<Button>();
    button.anchor = {Anchor::BothSides, Anchor::BothSides};
    button.SetMouseControl(true);
    SpriteText* caption = nullptr;
    // The order matters: caption is overwritten in each turn, so the one handed back belongs to
    // the "normal" face, which is built last. The "pressed" face has a caption of its own.
    for (const bool isPressed : {true, false}) {
        Control& face = AddArea(object, isPressed ? "pressed" : "normal");
        face.borderMin = face.borderMax = touchMargin;
        face.Object().Instantiate(MakeBox({.radius = 12, .colorTag = isPressed ? colors.pressed : colors.normal}),
                                  "Box");
        caption = &AddLines(face.Object(), "Text",
                            {.colorTag = colors.ink,
                             .sizeTag = "SizeBody",
                             .alignment = SpriteText::HorizontalAlignment::Center,
                             .left = 8,
                             .right = 8});
    }
    return {&button, caption};
}

void AddButtons(Alert& alert, const AlertLook& look) {
    SceneObject& row = alert.boxControl->Object().AddChild("Buttons");
    Control& area = look.hasCancel ? row.Add<PortionsControl>() : row.Add<Control>();
    area.anchor = {Anchor::BothSides, Anchor::MinSide};
    area.designSize.y = kTouchHeight;
    // The row starts 10 points from the edge of the box, and the face lies another 6 points inside
    // its touch area, so the visible button stands 16 points from the edge.
    area.borderMin = {kOutside - kSide, kBelowButtons};
    area.borderMax.x = kOutside - kSide;
    // Above and below the face, (68 - 44) / 2 = 12 points still take touches.
    const Vector2 margin{kSide, (kTouchHeight - kFaceHeight) / 2};
    const auto add = [&](const char* name, const Colors& colors) { return AddButton(row, name, colors, margin); };
    // Cancel is added before OK and so comes first among the children of the row.
    if (look.hasCancel) std::tie(alert.buttonCancel, alert.buttonCancelCaption) = add(Alert::kCancel, kSecond);
    std::tie(alert.buttonOk, alert.buttonOkCaption) = add(Alert::kOk, look.removes ? kRemoving : kMain);
    alert.buttonWidthProportion = 0.45f;
}

// Must run before the other helpers: it sets boxControl, on which they build, and adds the
// AlertAnimation that FadeContent fetches without a test.
void AddBox(Alert& alert, const AlertLook& look) {
    SceneObject& object = alert.Object();
    alert.anchor = {Anchor::BothSides, Anchor::BothSides};
    alert.SetMouseControl(true);  // what lies below is out of reach
    alert.boxOuterBorders = {kOutside, kOutside};
    SceneObject& shade = object.Instantiate(MakeBox({.radius = 0, .colorTag = "Shade"}), "Shade");

    SceneObject& box = object.AddChild("Box");
    alert.boxControl = &box.Add<Control>();
    alert.boxControl->designSize = look.size;
    alert.boxControl->roundPixel = true;
    box.Instantiate(MakeShadow(kAlertShadow), "Shadow");
    SceneObject& ground = box.Instantiate(MakeBox({.radius = kRadius}), "Ground");

    auto& animation = object.Add<AlertAnimation>();
    animation.background = {shade.Get<Control>()};
    animation.box = alert.boxControl;
    // If this is a Sprite9, AlertAnimation::Init takes the smallest size of the box from its
    // borders, so that the corners fit from the start.
    animation.boxBackground = ground.Get<Control>();
}

void AddTexts(Alert& alert) {
    SceneObject& box = alert.boxControl->Object();
    alert.messageControl = &AddArea(box, "Message");
    alert.alertText = &AddLines(alert.messageControl->Object(), "Text", {.left = kMargin, .right = kMargin});
    alert.alertText->anchor[1] = Anchor::MaxSide;
    alert.alertText->shouldResizeToFit = true;
    // Keeps 4 + 68 = 72 points at the bottom of the message free for the row of buttons.
    alert.alertText->borderMin.y = kBelowButtons + kTouchHeight;
    alert.noTitleBorder = kMargin;

    // The title is a strip of fixed height at the top of the box, a sibling of the message and not
    // a part of it.
    alert.titleControl = &AddArea(box, "Title");
    alert.titleControl->anchor[1] = Anchor::MaxSide;
    alert.titleControl->designSize.y = kTitleHeight;
    alert.alertTitle = &AddLines(alert.titleControl->Object(), "Text",
                                 {.sizeTag = "SizeLabel", .bold = true, .left = kMargin, .right = kMargin});
}

// All that stands on the box appears together, once the box is there.
void FadeContent(Alert& alert) {
    // Sees only the direct children that the box has by now, so it has to run after they are all
    // added. Shadow and ground are left out because they must show while the box unfolds. Each
    // other child needs a Control, since the animation sets its alpha without a test.
    auto& animation = *alert.Object().Get<AlertAnimation>();
    const SceneObject& box = alert.boxControl->Object();
    for (int i = 0; i < box.ChildCount(); ++i) {
        const std::string& name = box.Child(i)->Name();
        if (name != "Shadow" && name != "Ground") animation.boxAlertContent.push_back(box.Child(i)->Get<Control>());
    }
}

}  // namespace

void FillAlert(Alert& alert, const AlertLook& look) {
    AddBox(alert, look);
    AddTexts(alert);
    AddButtons(alert, look);
    FadeContent(alert);
}

Engine::Template MakeOkAlert() {
    return [](SceneObject& object) { FillAlert(object.Add<Alert>(), {.hasCancel = false}); };
}

Engine::Template MakeOkCancelAlert() {
    return [](SceneObject& object) { FillAlert(object.Add<Alert>(), {}); };
}

Engine::Template MakeRateAlert() {
    return [](SceneObject& object) {
        constexpr int kStars = 5;
        constexpr float kSize = 48;
        constexpr float kRow = kSize + kGap;
        auto& rate = object.Add<Rate>();
        FillAlert(rate, {});
        // Adds to the border that AddTexts has set, so it must follow FillAlert: 72 + 64 = 136
        // points stay free below the text. The stars take those from 72 to 120, which leaves a gap
        // of 16.
        rate.alertText->borderMin.y += kRow;
        // Belongs to the message and not to the box: FadeContent has already run within FillAlert
        // and would miss a new child of the box.
        SceneObject& row = rate.messageControl->Object().AddChild("Stars");
        auto& area = row.Add<Control>();
        area.anchor[1] = Anchor::MinSide;
        area.designSize = {kStars * kSize, kSize};
        area.borderMin.y = kBelowButtons + kTouchHeight;
        for (int i = 0; i < kStars; ++i) {
            SceneObject& star = row.AddChild("star" + std::to_string(i));
            auto& box = star.Add<CheckBox>();
            box.anchor[0] = Anchor::MinSide;
            box.designSize = {kSize, kSize};
            // The stars stand side by side without a gap, at 0, 48, 96, 144 and 192, and fill the
            // row of 5 * 48 = 240 points. They enter rate.stars in the same order, from left to
            // right.
            box.borderMin.x = static_cast<float>(i) * kSize;
            box.SetMouseControl(true);
            star.Instantiate(MakeIcon({.picture = "star", .colorTag = "TextFaint", .size = 32}), "off");
            star.Instantiate(MakeIcon({.picture = "starFilled", .colorTag = "SunColor", .size = 32}), "on");
            rate.stars.push_back(&box);
        }
    };
}

// Does without FillAlert, because the buttons lie inside the message here instead of in a row of
// the box. They therefore appear together with the message, and FadeContent need not know them.
Engine::Template MakeImageAlert() {
    return [](SceneObject& object) {
        constexpr float kMost = 720;
        auto& alert = object.Add<ImageAlert>();
        AddBox(alert, {.size = {kMost, kMost}});
        alert.designSize = {kMost, kMost};
        SceneObject& box = alert.boxControl->Object();

        alert.imageControl = &box.AddChild("Image").Add<Control>();
        alert.imageControl->anchor = {Anchor::MinSide, Anchor::MaxSide};
        SceneObject& picture = alert.imageControl->Object().AddChild("Picture");
        alert.image = &picture.Add<MaskedSprite>();
        alert.image->anchor = {Anchor::BothSides, Anchor::BothSides};
        SetRoundMask(*alert.image, kRadius);
        // Comes to 42: the radius of 20 for each of two corners, and 2 more between them.
        alert.image->mask_uv_width = alert.image->mask_uv_height = 2 * kRadius + 2;

        AddTexts(alert);
        SceneObject& buttons = alert.messageControl->Object().AddChild("Buttons");
        alert.buttonsControl = &buttons.Add<Control>();
        alert.buttonsControl->anchor = {Anchor::BothSides, Anchor::MinSide};
        // Without a margin the face fills the whole button, so the area that takes touches is just
        // as high as the face, 44 points.
        std::tie(alert.buttonOk, alert.buttonOkCaption) = AddButton(buttons, Alert::kOk, kMain, {});
        std::tie(alert.buttonCancel, alert.buttonCancelCaption) = AddButton(buttons, Alert::kCancel, kSecond, {});
        for (const auto& button : {alert.buttonOk, alert.buttonCancel}) {
            button->anchor[1] = Anchor::MaxSide;
            button->designSize.y = kFaceHeight;
            button->borderMin.x = button->borderMax.x = kMargin;
        }
        // Cancel is centred instead of stretched, so the side margins that the loop has just given
        // it are taken back.
        alert.buttonCancel->anchor[0] = Anchor::Center;
        alert.buttonCancel->borderMin.x = alert.buttonCancel->borderMax.x = 0;
        alert.spaces = alert.innerBorder = kGap;
        FadeContent(alert);
    };
}

Engine::Template MakeSpeechRecognitionAlert() {
    return [](SceneObject& object) {
        constexpr int kDiscRadius = 24;
        auto& alert = object.Add<SpeechRecognitionAlert>();
        AddBox(alert, {.size = {280, 400}});
        SceneObject& box = alert.boxControl->Object();
        // From the top of the box down; what comes last is the sound of the voice or the button.
        const auto add = [&](const Engine::Template& build, const char* name) {
            auto& part = *box.Instantiate(build, name).Get<Control>();
            part.anchor[1] = Anchor::MaxSide;
            return &part;
        };
        const auto area = [](Vector2 size) {
            // The size is captured by value because the returned template runs after this call has
            // ended.
            return [size](SceneObject& part) { part.Add<Control>().designSize = size; };
        };
        constexpr float kBelowDisc = 6;
        // The area is 48 wide and 54 high. The disc leaves the lowest 6 points free, which makes
        // it a square of 48, and a radius of 24 turns that into a circle.
        alert.micPicControl = add(area({2 * kDiscRadius, 2 * kDiscRadius + kBelowDisc}), "Microphone");
        auto& round = alert.micPicControl->Object().AddChild("Disc").Add<Control>();
        round.anchor = {Anchor::BothSides, Anchor::BothSides};
        round.borderMin.y = kBelowDisc;
        SceneObject& disc = round.Object();
        disc.Instantiate(MakeBox({.radius = kDiscRadius, .colorTag = "MainButton"}), "Box");
        disc.Instantiate(MakeIcon({.picture = "microphone", .colorTag = "TextOnAccent"}), "Picture");
        // The text hangs on the box itself. This alert sets no message, title or cancel button, so
        // those references stay null.
        alert.alertText = &AddLines(box, "Text", {.alignment = SpriteText::HorizontalAlignment::Center});
        alert.alertText->anchor = {Anchor::Center, Anchor::MaxSide};
        alert.alertText->hasVerticalLimit = false;
        // As high as the button below, so the last place needs the same height whichever of the
        // two stands there.
        alert.voiceImage = add(area({kTouchHeight, kTouchHeight}), "Voice");
        alert.voiceImage->Object().Instantiate(MakeIcon({.picture = "voice", .colorTag = "Accent"}), "Picture");
        // The margin keeps the face 20 points from the sides and 12 from the top and bottom of the
        // touch area, which itself reaches across the whole box.
        std::tie(alert.buttonOk, alert.buttonOkCaption) =
            AddButton(box, Alert::kOk, kMain, {kMargin, (kTouchHeight - kFaceHeight) / 2});
        alert.buttonOk->anchor[1] = Anchor::MaxSide;
        alert.buttonOk->designSize.y = kTouchHeight;
        alert.fixAutoButtonOkWidth = false;
        FadeContent(alert);
    };
}

}  // namespace Tovu::Interface::Alerts
