#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

using Engine::Vector2;

// How a control stands in its parent on one axis. Min is left or bottom, Max is right or top.
enum class Anchor { MinSide, MaxSide, BothSides, Center, Ratio };

// Which of the two pixel scales a control uses, compared with its parent.
enum class RelativeScale { Small = -1, AsParent = 0, Big = 1 };

// The base of everything that the interface shows: a rectangle that finds its place in its parent's.
//
// What a template sets is in design points; what the layout computes is in device pixels, and positions are centres
// measured from the middle of the screen, y up. The whole tree is laid out in every frame.
class Control : public Engine::Component {
public:
    std::array<Anchor, 2> anchor = {Anchor::Center, Anchor::Center};
    Vector2 designSize;
    Vector2 initialSize;  // what ratios and proportions refer to: the design size at the first activation
    Vector2 borderMin;
    Vector2 borderMax;
    bool keepProportions = false;
    bool roundPixel = false;  // keeps the centre on whole pixels
    float alpha = 1;
    RelativeScale relativeScale = RelativeScale::AsParent;
    float forcedScale = 0;  // used instead of the global pixel scale when it is not 0

    void OnEnable() final;
    void OnDisable() final;
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}

    // --- Layout

    // Lays out this control and its active children; without a parent, against the screen.
    virtual void Layout(const Control* parent);
    // Runs when the own size and position are known, before the children are laid out.
    virtual void OnLayout() {}

    virtual Vector2 Size(bool inPoints = false) const { return inPoints ? size_ / PixelScale() : size_; }
    Vector2 Position() const { return position_; }
    // Laid-out size over designed size.
    Vector2 Ratio() const;
    // The size that the layout would give.
    Vector2 ExpectedSize(const Control* parent, bool inPoints = false) const;
    Vector2 ExpectedSize(Vector2 parentSize, Vector2 parentRatio, bool inPoints = false) const;
    // The size that encloses the active children with their borders.
    Vector2 SufficientSize(bool withSelf, bool inPoints = false) const;

    float FinalAlpha() const { return finalAlpha_; }
    int ScaleType() const;
    float PixelScale() const;
    void SetForcedScaleRecursive(float scale);

    // Design-point lengths that come out as whole pixels.
    float WholePixel(double x) const;
    float EvenSize(double x) const { return 2 * WholePixel(x / 2 + 0.5); }
    Vector2 WholeVector(double x, double y) const { return {WholePixel(x), WholePixel(y)}; }
    Vector2 WholeVector(Vector2 v) const { return WholeVector(v.x, v.y); }

    // Activates or deactivates the object; what appears is laid out at once.
    void SetActive(bool active);

    // The control on the parent object, and the one on a child object; null where there is none.
    Control* Parent() const;
    static Control* GetComponent(const Engine::SceneObject& child) { return child.Get<Control>(); }

    // --- Touch: positions and steps in screen pixels from the bottom left, speeds in pixels per second

    bool MouseControl() const { return mouseControl_; }
    void SetMouseControl(bool on);
    void Register();
    void Unregister();
    // How far a touch may travel and still be a click, in hundredths of an inch.
    float MoveSensitivity() const { return moveSensitivity_; }
    void SetMoveSensitivity(float value) { moveSensitivity_ = value; }

    static bool InRect(Vector2 position, Vector2 size, Vector2 screenPos);
    virtual bool HitTest(Vector2 pos) const { return InRect(position_, size_, ToLayout(pos)); }
    // In pixels.
    virtual float ClickLimit() const;

    virtual void OnBegin(Vector2 /*pos*/) {}
    virtual void OnEnd() {}
    virtual void OnClick(Vector2 /*pos*/) {}
    virtual void OnMove(Vector2 /*pos*/, Vector2 /*deltaPos*/) {}
    virtual void OnMoveRight(Vector2 /*pos*/, Vector2 /*deltaPos*/) {}
    virtual void OnMove2(const std::array<Vector2, 2>& /*pos*/, const std::array<Vector2, 2>& /*deltaPos*/) {}
    // Without a step and a time for a finger that had come to rest.
    virtual void OnSlide(Vector2 /*pos*/, Vector2 /*deltaPos*/, float /*deltaTime*/) {}
    virtual void OnSlide2(const std::array<Vector2, 2>& /*pos*/, const std::array<Vector2, 2>& /*speed*/) {}
    // False leaves it to the parent.
    virtual bool OnWheel(float /*wheel*/) { return false; }
    virtual void OnGetFocus() {}
    virtual void OnLoseFocus() {}

    virtual bool IsScrollable() const { return false; }
    virtual bool HasVerticalRespond() const { return false; }
    virtual bool HasHorizontalRespond() const { return false; }
    virtual bool ScrollMousePriority() const { return false; }

protected:
    // A container that draws its content larger or smaller than it is laid out says by how much.
    virtual Vector2 ContentScale() const { return {1, 1}; }
    // A screen position in the frame in which this control is laid out, below containers that scale.
    Vector2 ToLayout(Vector2 pos) const;
    // The same, measured like positions of controls: from the middle of the screen.
    Vector2 FromMiddle(Vector2 pos) const;

    // The children that are controls, inactive ones included.
    struct Child {
        Engine::SceneObject* object;
        Control* control;
    };
    const std::vector<Child>& Children() const;

    Vector2 size_;
    Vector2 position_;

private:
    Vector2 Offset(Vector2 parentSize, Vector2 parentRatio) const;

    float finalAlpha_ = 1;
    int finalScaleType_ = 1;
    float moveSensitivity_ = 20;
    bool mouseControl_ = false;
    mutable std::vector<Child> children_;
    mutable unsigned childrenVersion_ = 0;
};

// A control with a colour; sprites, texts and text fields are of this kind.
class Colored : public Control {
public:
    Engine::Color color;
    std::string colorTag;  // a style that names the colour

    // What is drawn: the colour with the opacity of all above it. The drawing classes compute it.
    Engine::Color FinalColor() const { return finalColor_; }

    virtual void ColorizeByTag(const std::function<Engine::Color(const std::string&)>& colorByKey);

    // Takes the colour of its tag.
    void OnCreate() override;

protected:
    Engine::Color finalColor_;
};

// The descendant at a path of names, "row/title"; null when there is none or it has no T.
template <class T>
T* GetChild(const Control& control, std::string_view childName) {
    const Engine::SceneObject* child = control.Object().Find(childName);
    return child ? child->Get<T>() : nullptr;
}

// The nearest descendant with this name, level by level; inactive ones included.
Engine::SceneObject* FindBreadthFirst(const Engine::SceneObject& object, std::string_view name);

template <class T>
T* GetChildRecursively(const Control& control, std::string_view childName) {
    const Engine::SceneObject* child = FindBreadthFirst(control.Object(), childName);
    return child ? child->Get<T>() : nullptr;
}

}  // namespace Tovu::Interface
