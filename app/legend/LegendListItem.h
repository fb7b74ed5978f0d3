#pragma once

#include <utility>
#include <vector>

#include "app/core/providers/TableKind.h"
#include "app/legend/LegendDataString.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/Sprite9.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar::UI::Legend {

// A card of the legend, for one layer of the sky. It moves in two directions: sideways between tucked away, where only
// a tab with its icon shows at the edge of the screen, and open; and upright between low, so that all cards have room
// below each other, and as high as its lines.
//
// A tap on the tab turns the layer on or off, one on the open card asks for its table. A finger pulls the card along.
class LegendListItem : public Interface::Button {
public:
    // What its template sets.
    TableKind kind = TableKind::Count;
    Engine::Ref<Control> content;
    Engine::Ref<Interface::SpriteText> text;
    Engine::Ref<Interface::SpriteText> label;
    Engine::Ref<Interface::SpriteText> objectName;        // beside the first card of each body
    Engine::Ref<Interface::MoonPhaseControl> objectIcon;  // the Moon's only
    Engine::Ref<Interface::Sprite9> leftBorderLine;
    Engine::Ref<Interface::Sprite9> coloredBackground;
    Engine::Ref<Interface::Sprite9> baseBackground;
    Engine::Ref<Interface::Sprite9> shortContent;  // the glass of the tab
    Engine::Ref<Interface::Sprite9> blackout;      // lights up under a finger
    Engine::Ref<Control> fullContent;
    std::vector<Engine::Ref<LegendDataString>> dataStrings;
    float fullSize = 0;  // its height with all lines
    Engine::Color colorOn;
    Engine::Color colorOff;

    Engine::Event<TableKind, bool> LayerSwitched;
    Engine::Event<TableKind> TableRequested;

    bool On() const { return isOn_; }
    // As the sky shows it; raises no event.
    void SetOn(bool on) { isOn_ = on; }

    // --- The place, in points

    struct Room {
        float width = 0;       // of the open card
        float compact = 0;     // its height while it is low
        float rightInset = 0;  // what the edge of the screen takes away
    };
    // Tucks it away.
    void SetRoom(const Room& room);
    float XProgress() const { return x_; }  // from tucked away, 0, to open, 1
    void SetXProgress(float progress);
    void SetSizeProgress(float progress);  // from low, 0, to high, 1

    // Its part in a movement of all cards, between two parts of its time.
    void PrepareForHAnimation(bool toLeft, float begin, float end);
    void MoveAlong(float progress);

    // Where the finger wants to have the legend; told once.
    enum class Wish { None, Open, Tuck };
    Wish TakeWish() { return std::exchange(wish_, Wish::None); }

    // --- The values

    // Whether they follow every moment, or only the day.
    bool IsOfMoment() const;
    void Refresh();

    void OnUpdate() override;
    void OnBegin(Interface::Vector2 pos) override;
    void OnMove(Interface::Vector2 pos, Interface::Vector2 delta) override;
    void OnEnd() override;
    void OnClick(Interface::Vector2 pos) override;
    bool HasHorizontalRespond() const override { return true; }

private:
    float HiddenWidth() const;
    void SetCorners(int radius);
    void Colorize();
    void Light(float target, float time);

    bool isOn_ = true;
    Room room_;
    float x_ = 0;
    float size_ = 0;
    float titleAlpha_ = 1;
    int radius_ = 0;
    struct {
        float from = 0;
        float to = 0;
        float begin = 0;
        float end = 1;
    } move_;
    Interface::Vector2 beginPos_;  // of the finger
    Wish wish_ = Wish::None;
    MathLib::AnimatedFloat light_;
};

}  // namespace Tovu::Quenvar::UI::Legend
