/*
 * Lets a person edit a line of text that is drawn in the scene by a camera of its own. All fields
 * share one panel, which holds that camera, the focused field and the strokes it has still to
 * follow. When a frame begins, a visible field follows touches and, if focused, keys; both change
 * the LineEditor. Before the camera renders, Draw lays out the editor's text afresh and places
 * text, selection and caret. Positions in the text and places on the screen differ where reading
 * directions mix, so ReadingOrder translates between them.
 */
#include "engine/device/EditField.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <deque>
#include <iterator>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Utf8.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Person.h"
#include "engine/input/Input.h"
#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "engine/render/ClipArea.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/ReadingOrder.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextMesh.h"
#include "engine/text/TypedNumber.h"

namespace Engine {
namespace {

// Far away from all that the application's cameras see, and above them.
constexpr Vector3 kPlace{0, 100000, 0};
constexpr float kDepth = 500;
constexpr const char* kLayer = "EditField";
constexpr float kSelectionOpacity = 0.3f;
constexpr double kBlinkTime = 0.5;
// So long an application takes to answer the return key. What is typed meanwhile is meant for the next field.
constexpr int kFramesToMoveFocus = 2;

// As Hebrew and Arabic do.
bool BeginsAtTheRight(const ReadingOrder& order) {
    // An empty text compares the same caret with itself and so begins at the left.
    return order.Caret(0) > order.Caret(order.Shown().size());
}

// The mesh is one unit wide from its left edge and one unit high around its middle, so PlaceBar
// can give left and width directly and leave the height centred on the line.
MeshRenderer& AddBar(SceneObject& parent, std::string name) {
    auto& bar = parent.AddChild(std::move(name)).Add<MeshRenderer>();
    bar.GetMesh().SetPositions(std::array<Vector3, 4>{{{0, -0.5f}, {0, 0.5f}, {1, -0.5f}, {1, 0.5f}}});
    bar.GetMesh().SetTriangles(std::array<std::uint32_t, 6>{0, 1, 2, 2, 1, 3});
    bar.SetMaterial(std::make_shared<Material>("Sprite"));
    return bar;
}

void PlaceBar(MeshRenderer& bar, bool isShown, float left, float width, float height, const Color& color) {
    SceneObject& object = bar.Object();
    object.SetActive(isShown);
    if (!isShown) return;
    object.SetLocalPosition({RoundHalfUp(left), 0, 0});
    object.SetLocalScale({RoundHalfUp(width), height, 1});
    bar.GetMesh().SetColor(color);
}

// From left to right. Where a text runs in both directions, characters that follow each other may show apart.
std::vector<std::pair<float, float>> SelectedParts(const LineEditor& editor, const ReadingOrder& order,
                                                   const TextLayout& layout) {
    // Indexed by the place on the screen, not in the text. The extra entry at the end stays false
    // and closes a part that reaches the last character. With places 1 and 2 of four selected, a
    // part begins at i = 1 and ends at i = 3.
    std::vector<bool> isSelected(editor.Text().size() + 1);
    for (std::size_t i = editor.SelectionBegin(); i < editor.SelectionEnd(); ++i) {
        isSelected[static_cast<std::size_t>(order.Place(i))] = true;
    }
    std::vector<std::pair<float, float>> places;
    float begin = 0;
    for (std::size_t i = 0; i < isSelected.size(); ++i) {
        if (isSelected[i] == (i > 0 && isSelected[i - 1])) continue;
        const float edge = layout.Cursor(static_cast<int>(i)).x;
        if (isSelected[i]) {
            begin = edge;
        } else {
            places.emplace_back(begin, edge);
        }
    }
    return places;
}

// What lies in a field's rectangle shows only there.
struct Frame : Component, ClipArea {
    Rect rect;

    const SceneObject* ContentRoot() const override { return &Object(); }
    int ContentLayer() const override { return Object().Layer(); }
    Rect ScreenRect() const override { return rect; }
};

}  // namespace

// What all fields share.
struct EditField::Panel {
    Ref<SceneObject> object;
    EditField* focused = nullptr;
    std::deque<Input::Stroke> strokes;  // that the focused one has not followed yet
    std::int64_t frame = 0;             // of the newest
    std::int64_t goesOn = 0;            // the frame for the next one
    std::string kept;                   // a draft that somebody left as it was

    // Some input methods send what they worked on once more when they are to forget it.
    bool IsKnown(const Input::Stroke& stroke) {
        // A stroke with neither key nor text says nothing and must not use up the kept draft.
        if (!stroke.key && stroke.text.empty()) return false;
        // The first real stroke empties the kept draft, whether it matches or not. After "ni" was
        // kept, one "ni" that follows directly is dropped, while a second one is typed.
        return std::exchange(kept, {}) == stroke.text && !stroke.key && !stroke.isDraft;
    }

    // Returns the field that had the focus before. Waiting strokes are dropped only when nobody
    // takes over; from one field to another they stay, since they are meant for the next.
    EditField* Focus(EditField* field) {
        if (!field) strokes.clear();
        return std::exchange(focused, field);
    }

    SceneObject& Object() {
        if (!object) {
            SceneObject& made = Global<Scene>().Add("Edit fields");
            made.SetLocalPosition(kPlace);
            made.SetLayer(LayerByName(kLayer));
            auto& camera = made.Add<Camera>();
            camera.SetRange(-10, 10);
            camera.SetDepth(kDepth);
            // Clears depth alone, so the picture of the cameras beneath remains visible around the
            // text.
            camera.SetClear(ClearMode::DepthOnly);
            camera.SetLayers(LayerMask(made.Layer()));
            object = &made;
        }
        return *object;
    }

    static std::shared_ptr<Panel> Common() {
        // A type of its own gives the panel its own global. Fields hold the panel by shared
        // pointer too, so it lives until the last of them is gone.
        struct Holder {
            std::shared_ptr<Panel> panel = std::make_shared<Panel>();
        };
        return Global<Holder>().panel;
    }
};

// The references point into the scene object and its children, so they are good only as long as
// that object exists.
struct EditField::View {
    Ref<SceneObject> object;
    Frame& frame;
    SceneObject& selection;  // a bar for each part of it
    TextMesh& text;
    MeshRenderer& caret;

    explicit View(SceneObject& root)
        : object(&root),
          frame(root.Add<Frame>()),
          selection(root.AddChild("Selection")),
          text(root.AddChild("Text").Add<TextMesh>()),
          caret(AddBar(root, "Caret")) {
        text.SetAnchor(TextAlignment::Left);
    }
};

EditField::EditField() : panel_(Panel::Common()) {
    view_ = std::make_unique<View>(panel_->Object().AddChild("Field"));
    frameBegins_ = Global<Scene>().FrameBegins.Subscribe([this] { FollowFrame(); });
    beforeRender_ = panel_->Object().Get<Camera>()->BeforeRender.Subscribe([this](Camera&) { Draw(); });
    UpdateVisibility();
}

EditField::~EditField() {
    KeepDraft();
    if (IsFocused()) panel_->Focus(nullptr);
    // The scene may have destroyed the object before the field.
    if (!view_->object) return;
    view_->object->Destroy();
    UpdateVisibility();
}

// --- What the application asks

std::string EditField::Text() const {
    return ToUtf8(editor_.Text());
}

void EditField::SetText(const std::string& text) {
    if (editor_.SetText(ToCodePoints(text))) TextHasChanged();
}

void EditField::SetVisible(bool visible) {
    if (isVisible_ == visible) return;
    isVisible_ = visible;
    if (!visible) SetFocused(false);
    UpdateVisibility();
}

// The camera sits on the panel's object, so switching that off when no field is active stops the
// camera too.
void EditField::UpdateVisibility() {
    if (view_->object) view_->object->SetActive(isVisible_);
    SceneObject& panel = panel_->Object();
    bool isAnyVisible = false;
    for (int i = 0; i < panel.ChildCount(); ++i) isAnyVisible |= panel.Child(i)->IsActive();
    panel.SetActive(isAnyVisible);
}

void EditField::SetMargins(const Insets& margins) {
    margins_ = margins;
}

void EditField::SetStyle(const TextStyle& style) {
    style_ = style;
}

void EditField::SetColor(const Color& color) {
    color_ = color;
}

// Counted from the lower left corner. On a screen of 1080 by 1920, margins of 40 left and right,
// 100 above and 1700 below give a place at (40, 1700) that is 1000 wide and 120 high.
Rect EditField::Place() const {
    const Vector2 screen = Global<Screen>().Size();
    return {margins_.left, margins_.bottom, screen.x - margins_.left - margins_.right,
            screen.y - margins_.top - margins_.bottom};
}

bool EditField::IsFocused() const {
    return panel_->focused == this;
}

void EditField::SetFocused(bool focused) {
    if (focused == IsFocused()) return;
    // The draft has to end while its field still has the focus; strokes for the next field must
    // not replace it.
    if (panel_->focused) panel_->focused->KeepDraft();
    EditField* const previous = panel_->Focus(focused ? this : nullptr);
    caretTime_ = Global<Clock>().RunningTime();
    if (focused && isNumeric_) editor_.SelectAll();
    // Events come last, when the focus has already moved, so that listeners who ask IsFocused get
    // the new answer. The field that loses it is told first.
    if (previous) previous->FocusChanged(false);
    if (focused) FocusChanged(true);
}

void EditField::TextHasChanged() {
    // A touch after a change counts as a first tap again, even if it comes quickly at the same
    // spot.
    tap_.reset();
    caretTime_ = Global<Clock>().RunningTime();
    TextChanged(Text());
}

// --- What the person does

void EditField::FollowFrame() {
    if (!isVisible_ || color_.a == 0) return touch_.reset();  // nobody sees the finger leave
    FollowTouches();
    if (IsFocused()) FollowKeys();
}

std::size_t EditField::CharacterAt(Vector2 position) const {
    const ReadingOrder order(editor_.Text());
    const TextLayout layout(ToUtf8(order.Shown()), style_);
    // From the screen into the text: with the field at 40 and the text scrolled by 100, a touch at
    // 240 means 300.
    const float x = position.x - Place().x + scroll_;
    const auto distance = [&](std::size_t i) { return std::abs(layout.Cursor(order.Caret(i)).x - x); };
    const std::vector<std::size_t> stops = editor_.Stops();
    // Only stops of the editor are candidates, so the caret cannot land between them. The list
    // must not be empty; of two equally near the first wins.
    return *std::ranges::min_element(stops, {}, distance);
}

// Half a line is less than a drag, and more than a finger trembles.
bool EditField::IsAtTap(Vector2 position) const {
    return tap_ && Length(position - *tap_) < style_.LineHeight() / 2;
}

void EditField::FollowTouches() {
    Input& input = Global<Input>();
    const auto moveTo = [&](Vector2 position, bool selects) {
        editor_.MoveTo(CharacterAt(position), selects);
        caretTime_ = Global<Clock>().RunningTime();
    };
    if (input.HasLostTouches()) touch_.reset();
    for (const Touch& touch : input.TakenTouches()) {
        // Without a finger on the field touch_ is empty, equals no id, and this passes over all of
        // them.
        if (touch.id != touch_) continue;
        if (selects_ && touch.phase == TouchPhase::Moved && !IsAtTap(touch.position)) {
            // Once the finger has left the spot, it goes on selecting even when it comes back
            // there.
            tap_.reset();
            moveTo(touch.position, true);
        }
        if (touch.phase != TouchPhase::Ended) continue;
        touch_.reset();
        input.ForgetTap();
    }
    const std::vector<Touch> touches = input.Touches();
    for (const Touch& touch : touches) {
        if (touch.phase != TouchPhase::Began || !Place().Contains(touch.position)) continue;
        if (input.IsSecondTap(touch.position, style_.LineHeight())) continue;
        input.TakeAway(touch.id);
        const double now = Global<Clock>().RunningTime();
        // This and the next line need the state before the touch: the old tap, its time and the
        // old focus are overwritten just below.
        const bool isSecond = IsFocused() && IsAtTap(touch.position) && now < tapTime_ + Input::kDoubleTap;
        const bool isSelected = isNumeric_ && !IsFocused();
        tap_ = touch.position;
        tapTime_ = now;
        SetFocused(true);
        if (isSecond) editor_.SelectWord(CharacterAt(touch.position));
        touch_ = touch.id;
        // A word just selected, or a number selected by gaining the focus, would be lost if this
        // finger set the caret.
        selects_ = !isSecond && !isSelected;
        if (selects_) moveTo(touch.position, input.IsShiftHeld());
    }
}

void EditField::FollowKeys() {
    const std::int64_t now = Global<Clock>().FrameNumber();
    std::deque<Input::Stroke>& strokes = panel_->strokes;
    // Strokes of a frame are fetched once. If the focus moves to a field that follows later in the
    // same frame, that one finds the number already stored and does not add them again.
    if (std::exchange(panel_->frame, now) != now)
        std::ranges::copy(Global<Input>().Strokes(), std::back_inserter(strokes));
    // Something other than the input method, such as a touch or SetText, has changed the
    // selection, so the draft is over.
    if (editor_.Selected() != draft_) KeepDraft();
    const std::size_t caret = editor_.Caret();
    bool isChanged = false;
    bool hasReturned = false;
    bool withShift = false;
    // Stops behind a return or tab and leaves the rest in the queue for the field that gets the
    // focus. After a return in frame 100 nothing is followed before frame 102.
    while (!hasReturned && !strokes.empty() && now >= panel_->goesOn) {
        const Input::Stroke stroke = std::move(strokes.front());
        strokes.pop_front();
        if (panel_->IsKnown(stroke)) continue;
        const auto& [key, text, isDraft, hasShift] = stroke;
        // The draft is still selected, so Type replaces it. Forgetting it here keeps KeepDraft
        // from recording it as left behind.
        if (!key && !isDraft) draft_.clear();  // it has become this text
        isChanged |= key ? Follow(*key, hasShift) : isDraft ? TypeDraft(text) : Type(text);
        hasReturned = key == Key::Return || key == Key::Tab;
        withShift = hasShift;
    }
    if (caret != editor_.Caret()) caretTime_ = Global<Clock>().RunningTime();
    // One event for all strokes of the frame, and before Returned, so that whoever answers the
    // return key has heard of the last text.
    if (isChanged) TextHasChanged();
    // The back key puts the keyboard away first, and only then means the page.
    if (Global<Input>().WasReleased(Key::Escape)) {
        Global<Input>().TakeAway(Key::Escape);
        return SetFocused(false);
    }
    if (!hasReturned) return;
    panel_->goesOn = now + kFramesToMoveFocus;
    Returned(withShift);
}

// Whether the text is another one now.
bool EditField::Follow(Key key, bool selects) {
    switch (key) {
        case Key::SelectAll:
            editor_.SelectAll();
            return false;
        case Key::Home:
            editor_.MoveTo(0, selects);
            return false;
        case Key::End:
            editor_.MoveTo(editor_.Text().size(), selects);
            return false;
        case Key::Left:
        case Key::Right:
            // Left goes back in a text that begins at the left and forward in one that begins at
            // the right; Right does the opposite.
            if ((key == Key::Left) == BeginsAtTheRight(ReadingOrder(editor_.Text()))) {
                editor_.StepForward(selects);
            } else {
                editor_.StepBackward(selects);
            }
            return false;
        case Key::Copy:
        case Key::Cut:
            if (!editor_.HasSelection()) return false;
            Global<Clipboard>().SetText(ToUtf8(editor_.Selected()));
            // Copy stops at the comparison and reports no change; Cut goes on and erases the
            // selection.
            return key == Key::Cut && editor_.EraseBackward();
        case Key::Paste:
            return Type(Global<Clipboard>().Text());
        case Key::Backspace:
            return editor_.EraseBackward();
        case Key::Delete:
            return editor_.EraseForward();
        default:
            return false;
    }
}

bool EditField::Type(const std::string& text) {
    std::u32string characters = ToCodePoints(text);
    if (isNumeric_) characters = TypedNumber(std::move(characters));
    // Keeps the text on one line: a pasted "a\nb" becomes "a b". Each control character gives a
    // space, so "\r\n" gives two.
    std::ranges::replace_if(
        characters, [](char32_t c) { return c < U' ' || c == 0x7F; }, U' ');
    return editor_.Insert(characters);
}

// It stays selected, so that what comes next replaces it.
bool EditField::TypeDraft(const std::string& text) {
    // The former draft goes first, but only if it is still what is selected. If the new one then
    // changes nothing, the text may have changed by this erasing all the same, which is why
    // isErased is returned.
    const bool isErased = !draft_.empty() && editor_.Selected() == draft_ && editor_.EraseBackward();
    draft_.clear();
    const std::size_t begin = editor_.SelectionBegin();
    if (!Type(text)) return isErased;
    // With "ab" in the field, a draft "n" is selected from 2 to 3; the draft "ni" after it erases
    // that and is selected from 2 to 4.
    const std::size_t end = editor_.Caret();
    editor_.MoveTo(begin, false);
    editor_.MoveTo(end, true);
    // Read back from the editor because Type may have altered characters. The text as sent is
    // stored beside it, since IsKnown compares with what the input method sends.
    draft_ = editor_.Selected();
    sentDraft_ = text;
    return true;
}

// As it is, because the person goes on elsewhere.
void EditField::KeepDraft() {
    if (draft_.empty()) return;
    // Moving to the caret's own position only drops the selection, so the next stroke adds to the
    // draft instead of replacing it.
    if (editor_.Selected() == draft_) editor_.MoveTo(editor_.Caret(), false);
    draft_.clear();
    panel_->kept = std::exchange(sentDraft_, {});
    Person::EndDraft();
}

// --- How it looks

void EditField::Draw() {
    if (!isVisible_) return;
    const Vector2 half = Global<Screen>().Size() / 2;
    // Half the screen's height makes one unit one pixel, with the origin in the middle of the
    // screen; hence half is subtracted from the place below.
    panel_->Object().Get<Camera>()->SetOrthographic(half.y);
    const Rect place = Place();
    const ReadingOrder order(editor_.Text());
    const std::string shown = ToUtf8(order.Shown());
    const TextLayout layout(shown, style_);
    const float height = RoundHalfUp(style_.LineHeight());
    const float caretWidth = std::max(1.0f, RoundHalfUp(static_cast<float>(style_.pixelSize) / 12));
    const auto placeOf = [&](std::size_t character) { return layout.Cursor(order.Caret(character)).x; };

    // The caret stays in sight; without it the beginning of the text does.
    const float caret = placeOf(editor_.Caret());
    const float beginning = BeginsAtTheRight(order) ? layout.NaturalWidth() : 0;
    const float inSight = IsFocused() ? caret : beginning;
    const float room = std::max(0.0f, place.width - caretWidth);
    // First takes back scrolling that a shorter text no longer needs, then moves just far enough
    // for the caret. With a room of 300, a text of 500 and the caret at 450, a scroll of 0 becomes
    // 150; with the caret at 100 it then becomes 100.
    scroll_ = std::min(scroll_, std::max(0.0f, layout.NaturalWidth() - room));
    scroll_ = std::clamp(scroll_, std::max(0.0f, inSight - room), inSight);

    view_->frame.rect = place;
    view_->object->SetLocalPosition({place.x - half.x - scroll_, place.Center().y - half.y, 0});
    view_->text.SetStyle(style_);
    view_->text.SetText(shown);
    view_->text.SetColor(color_);
    const auto selected = SelectedParts(editor_, order, layout);
    // Bars are added when there are more parts than before and hidden, not removed, when there are
    // fewer.
    for (int i = 0; i < std::max(view_->selection.ChildCount(), static_cast<int>(selected.size())); ++i) {
        if (i == view_->selection.ChildCount()) AddBar(view_->selection, "Part");
        const bool isShown = IsFocused() && i < static_cast<int>(selected.size());
        const auto [left, right] = isShown ? selected[static_cast<std::size_t>(i)] : std::pair<float, float>();
        PlaceBar(*view_->selection.Child(i)->Get<MeshRenderer>(), isShown, left, right - left, height,
                 color_.WithAlpha(color_.a * kSelectionOpacity));
    }
    if (IsFocused()) {
        Global<Input>().SetCaret({place.x + caret - scroll_, place.Center().y - height / 2, caretWidth, height});
    }
    const double time = Global<Clock>().RunningTime() - caretTime_;
    // Half a second on, half a second off, counted from the last move: at 0.7 s it is hidden, at
    // 1.2 s shown. Restarting caretTime_ therefore keeps it visible while somebody types.
    PlaceBar(view_->caret, IsFocused() && std::fmod(time, 2 * kBlinkTime) < kBlinkTime, caret, caretWidth, height,
             color_);
}

}  // namespace Engine
