#pragma once

#include <string>
#include <string_view>

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"
#include "common/interface/display/TagProcessing.h"
#include "engine/Engine.h"
#include "engine/base/Event.h"
#include "engine/text/TextStyle.h"

namespace Tovu::Interface {

// What happens to a text that does not suit its control.
enum class TruncateMode {
    Truncate,  // wraps it, then shrinks it, then cuts it
    Resize,    // the control takes the text's size
    DoNothing
};

struct OpenHrefEventsArg {
    std::string href;
};

// A text in its control:
//
//   auto& title = object.Add<SpriteText>();
//   title.designSize = {200, 48};
//   title.SetCharacterSizeTag("SizeTitle");
//   title.colorTag = "Text";
//   title.SetText("%%TONIGHT*main%%");
//
// Sizes are in design points. A text without room for a single character shows nothing, so give the control a size, or
// let it follow the text with isSimple. At creation, a text between two "%%" is looked up: its tag, and perhaps "*" and
// the table.
class SpriteText : public Colored {
public:
    enum class HorizontalAlignment { Left, Center, Right };

    SpriteText();

    const Engine::Font* font;  // the application's at first
    Engine::FontStyle fontStyle;
    HorizontalAlignment horizontalAlignment = HorizontalAlignment::Left;
    float lineSpacing = 1;
    int tabSize = 4;
    bool multiline = false;          // lines wrap
    bool inCapitals = false;         // without tags
    bool richText = false;           // tags give parts of the text a look of their own
    bool hasVerticalLimit = true;    // the text must fit the control's height; otherwise the height follows the text
    bool shouldResizeToFit = false;  // with a limit, the height still follows what fits
    bool isSimple = false;           // never arranged; the control takes the text's size
    TruncateMode truncateMode = TruncateMode::Truncate;
    float minCharacterSize = 0;  // how far it may shrink to fit; 0 for not at all

    const std::string& Text() const { return text_; }
    virtual void SetText(const std::string& value);
    // What shows, with its line breaks.
    const std::string& DisplayString() const { return displayString_; }

    float BaseCharacterSize() const { return characterSize_; }
    void SetBaseCharacterSize(float size);
    // A style that names the base size.
    const std::string& CharacterSizeTag() const { return characterSizeTag_; }
    void SetCharacterSizeTag(const std::string& tag);
    // After shrinking.
    float RealCharacterSize() const { return realCharacterSize_; }
    void SetRealCharacterSize(float size);

    // Limits other than the control's own size; 0 for none.
    void SetExpectedWidth(float width);
    void SetExpectedWidthAndHeight(float width, float height);

    float RealTextWidth();
    // In one line.
    float GetTextWidth(const std::string& text) const;
    float GetTextWidthForCharacterSize(const std::string& text, float size) const;
    // With a width, lines wrap there.
    Vector2 GetTextSizeSimple(const std::string& text, float fixedWidth = 0) const;

    // Asks for a new arrangement after a field above has changed.
    void Restart();

    Engine::TextMesh& TextMesh();

    // --- Links, when there is a HrefAnalyzer on the same object

    using HrefEvent = Engine::Event<SpriteText&, const OpenHrefEventsArg&>;
    HrefEvent OpenHref;   // a tap
    HrefEvent PressHref;  // a long press, instead of the tap
    HrefEvent DownHref;
    HrefEvent UpHref;

    // Gives a link the colour of its state.
    void ColorizeHref(const TagProcessing::HrefInfo& href, bool updateMesh);
    void ColorizeByTag(const std::function<Engine::Color(const std::string&)>& colorByKey) override;

    static std::string LocalizeString(const std::string& text);

    void OnCreate() override;
    void Layout(const Control* parent) override;
    void OnLayout() override;

protected:
    void LayoutText();
    void UpdateMesh();

private:
    bool IsArranged() const { return !isSimple && truncateMode == TruncateMode::Truncate; }
    Engine::TextStyle StyleOf(float characterSize) const;
    std::string ShownText() const;
    void ArrangeSimply();
    void Arrange(HrefAnalyzer* analyzer);
    void Fill(TextRoom room, HrefAnalyzer* analyzer);
    void PlaceHrefs(HrefAnalyzer& analyzer) const;

    std::string text_;
    std::string displayString_;
    std::vector<bool> isTag_;  // for each of its characters, once it was arranged
    std::string characterSizeTag_;
    float characterSize_ = 16;
    float realCharacterSize_ = 16;
    float expectedWidth_ = 0;
    float expectedHeight_ = 0;
    Vector2 realSize_;

    bool needsLayout_ = true;
    Vector2 arrangedSize_;
    float arrangedScale_ = 0;
    Engine::TextMesh* textMesh_ = nullptr;
};

}  // namespace Tovu::Interface
