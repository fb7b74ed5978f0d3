#pragma once

#include <vector>

#include "engine/math/Rect.h"

namespace Tovu::Quenvar {

// Texts on the screen that must not lie over each other. Whoever comes first stands.
class TextPlaces {
public:
    // In pixels, between any two.
    explicit TextPlaces(float gap) : gap_(gap) {}

    // False when another text stands there.
    bool Take(const Engine::Rect& box);
    // For what is no text.
    void KeepFree(const Engine::Rect& box) { boxes_.push_back(box); }
    // Moves the box down until nothing stands there; returns how far.
    float TakeBelow(Engine::Rect box);

private:
    const Engine::Rect* InTheWay(const Engine::Rect& box) const;

    float gap_;
    std::vector<Engine::Rect> boxes_;
};

}  // namespace Tovu::Quenvar
