#pragma once

#include <optional>
#include <string>

#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Interface {

// Whether the line between two rows shows, and which of its ends keep away from the sides.
enum class SeparatorState { None, Bordered, LeftBorder, RightBorder, Full };

// The standard row of a list: a text with a comment below it, a control on either side, lines to its neighbours, and
// below all that perhaps a description. Everything but the text is optional.
class ListItem : public Button {
public:
    static constexpr float Height = 56;

    // --- Set by a template

    float offset = 16;           // of controls, lines and the description from the sides
    float leftBorderFull = 64;   // where texts begin behind a control
    float leftBorderEmpty = 16;  // and without one
    float emptyDescriptionContainerHeight = 16;
    float pressedBorderMin = 0;  // of the pressed look, in a row without a line below

    // Children with these names are found by themselves: Text, Comment, Separator.
    Engine::Ref<SpriteText> text;
    Engine::Ref<SpriteText> comment;
    Engine::Ref<Control> separator;
    Engine::Ref<Control> topSeparator;
    Engine::Ref<Control> cell;  // all but the description, which lies in a container below it
    Engine::Ref<Control> descriptionContainer;
    Engine::Ref<SpriteText> description;

    // --- Content

    // Texts with the word "color" may have parts in colours of their own.
    void SetText(const std::string& value);
    // An empty one hides it.
    void SetComment(const std::string& value);
    // An empty one leaves some room below the row, none leaves nothing.
    void SetDescription(const std::optional<std::string>& value);

    // They move into the row; the one before stays where it is.
    Control* Left() const { return left_.Get(); }
    void SetLeft(Control* control);
    Control* Right() const { return right_.Get(); }
    void SetRight(Control* control);

    void SetTopSeparatorState(SeparatorState state);
    void SetBottomSeparatorState(SeparatorState state);
    // Of the normal look.
    void SetNormalColorTag(const std::string& tag);

    // The height of the whole row. A description wraps in the width of the row's parent.
    float GetHeightWithDescription(float cellHeight);
    // Makes room for the controls on the sides; one of them may have been shown or hidden.
    void UpdateBorders();

    // It is lit once a finger has rested on it for a moment, and briefly after a quick tap: a drag lights no rows.
    void OnCreate() override;
    void OnDisabled() override;
    void OnUpdate() override;
    void OnBegin(Vector2 pos) override;
    void OnEnd() override;
    void OnClick(Vector2 pos) override;

private:
    void FindParts();
    void PlaceSide(Control* control, const char* name, Anchor side);

    double litFrom_ = 0;  // in running time; 0 for not at all
    double litUntil_ = 0;
    Engine::Ref<Control> left_;
    Engine::Ref<Control> right_;
};

}  // namespace Tovu::Interface
