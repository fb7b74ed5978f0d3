#pragma once

#include <array>

#include "app/screens/search/ResultItemData.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI::Calculator {

// Where Sun, Moon and Milky Way stand at one moment: a line for each, with its altitude, its azimuth and what matters
// most about its light.
class ResultItemTable : public Interface::Control {
public:
    static constexpr int kRows = 3;
    static constexpr int kColumns = 4;  // the name comes first
    std::array<std::array<Engine::Ref<Interface::SpriteText>, kColumns>, kRows> texts;

    const ResultItemData& Data() const { return data_; }
    void SetData(const ResultItemData& data);

    void OnLayout() override;

private:
    ResultItemData data_;
    float width_ = 0;  // for which the columns stand
    float size_ = 0;   // of the texts
};

// As wide as its parent.
Engine::Template MakeResultItemTable();

}  // namespace Tovu::Quenvar::UI::Calculator
