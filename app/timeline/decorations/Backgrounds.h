#pragma once

#include <vector>

#include "app/timeline/decorations/EventColors.h"
#include "app/timeline/decorations/TimeLineView.h"
#include "common/interface/display/SpriteBase.h"
#include "engine/math/Color32.h"

namespace Tovu::Quenvar::UI {

// Colours that flow into each other from left to right.
class GradientMesh : public Interface::Sprite {
public:
    struct Key {
        Engine::Color color;
        float time;  // of the width; may lie outside 0 to 1
    };

    GradientMesh();

    // With fewer than two keys it keeps its look.
    void GenerateMesh(std::vector<Key> keys);
    void UpdateMesh() override;
    void UpdateColors() override { finalColor_ = ColorWithFinalAlpha(); }  // they are in the mesh

protected:
    // Two vertices for each edge, the lower one first, each with its colour.
    void Fill(const std::vector<float>& edges, const std::vector<Engine::Color32>& colors);

private:
    std::vector<Key> keys_;
};

// Three bands of red, green and blue. The outer ones lie beyond its sides, a quarter of its width each.
class DaySprite : public GradientMesh {
public:
    void UpdateMesh() override;
};

// The light of each moment. A day of the far north may have no change of light at all; then it has the one colour.
class DayBackground : public BaseTimeView {
public:
    Engine::Ref<GradientMesh> gradient;

    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;

protected:
    // Events may lie outside the periods.
    void Show(const std::vector<JdColor>& stops, const SkyParams& param, double period);
    static bool IsStop(const JdColor& event);

    EventColorsHelper events_{EventColorSettings::Grounds()};
};

// Most hours have no change of light: they take their colours from the changes around them.
class HourBackground : public DayBackground {
public:
    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;
};

// Winters and summers.
class YearBackground : public BaseTimeView {
public:
    Engine::Ref<GradientMesh> gradient;

    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;
};

}  // namespace Tovu::Quenvar::UI
