#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"
#include "engine/math/Color.h"
#include "engine/text/LineEditor.h"
#include "engine/text/TextStyle.h"

namespace Engine {

enum class ReturnKeyType { Search, Send, Done, Go };

// One line of text that the phone's system lets the person edit. It lies above all that the application draws and takes
// the touches inside it. At most one field has the focus, and with it the keyboard.
class EditField {
public:
    EditField();
    ~EditField();
    EditField(const EditField&) = delete;

    // By typing or by SetText.
    Event<const std::string&> TextChanged;
    Event<bool> FocusChanged;
    Event<bool /*withShift*/> Returned;

    std::string Text() const;
    // Nothing happens with a text that is longer than allowed.
    void SetText(const std::string& text);
    void SetMaxLength(int characters) { editor_.maxLength = characters; }
    // Takes digits, a point and a minus sign only. The first touch selects the number, so that typing replaces it.
    void SetNumeric(bool numeric) { isNumeric_ = numeric; }
    // What the keyboard writes on its return key.
    ReturnKeyType ReturnKey() const { return returnKey_; }
    void SetReturnKey(ReturnKeyType type) { returnKey_ = type; }

    bool IsVisible() const { return isVisible_; }
    void SetVisible(bool visible);
    // Distances from the edges of the screen.
    void SetMargins(const Insets& margins);
    void SetStyle(const TextStyle& style);
    void SetColor(const Color& color);

    bool IsFocused() const;
    void SetFocused(bool focused);

private:
    struct Panel;
    struct View;

    Rect Place() const;
    void FollowFrame();
    void FollowTouches();
    void FollowKeys();
    bool Follow(Key key, bool selects);
    bool Type(const std::string& text);
    bool TypeDraft(const std::string& text);
    void KeepDraft();
    std::size_t CharacterAt(Vector2 position) const;
    bool IsAtTap(Vector2 position) const;
    void TextHasChanged();
    void UpdateVisibility();
    void Draw();

    LineEditor editor_;
    std::u32string draft_;   // what an input method still works on; it is selected
    std::string sentDraft_;  // as the input method knows it
    bool isNumeric_ = false;
    ReturnKeyType returnKey_ = ReturnKeyType::Search;
    bool isVisible_ = true;
    Insets margins_;
    TextStyle style_;
    Color color_;
    std::optional<int> touch_;    // the finger on it
    bool selects_ = false;        // that finger does
    std::optional<Vector2> tap_;  // where the last finger came down, if it stayed there
    double tapTime_ = 0;
    double caretTime_ = 0;  // when the caret moved last
    float scroll_ = 0;      // how far the text has moved to the left
    std::shared_ptr<Panel> panel_;
    std::unique_ptr<View> view_;
    Subscription frameBegins_;
    Subscription beforeRender_;
};

}  // namespace Engine
