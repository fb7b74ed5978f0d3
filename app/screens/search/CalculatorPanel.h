#pragma once

#include <array>
#include <functional>
#include <string>

#include "app/compass/orientation/ARTarget.h"
#include "app/screens/search/CalculatorBlocks.h"
#include "app/screens/search/PositionSearch.h"
#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/panels/Panel.h"
#include "common/interface/panels/PanelAnimator.h"

namespace Tovu::Quenvar::UI::Calculator {

// Results, one below the other; a tap picks one.
class CalculatorResultList : public Interface::ListControl {
public:
    Engine::Event<const ResultItemData&> ItemClicked;

    const std::vector<ResultItemData>& Results() const { return results_; }
    // Rows before the last one stay as they are.
    void SetResults(std::vector<ResultItemData> results);
    void Clear();

protected:
    int ItemCount(int /*section*/) const override { return static_cast<int>(results_.size()); }
    float GetItemSpace(int section, int index) const override;
    Interface::Control* CreateItem(int section, int index) override;
    void OnItemClick(int section, int index) override;

private:
    std::vector<ResultItemData> results_;
};

// Finds when the Sun or the Moon will stand where a photographer wants it. First the page of what is wanted, then the
// results, which grow while the search goes on.
class CalculatorPanel : public Interface::Panel {
public:
    static constexpr const char* Path = "Calculator/CalculatorPanel";  // for a PanelManager

    // One for each body, by its ARButtonType.
    struct Tab {
        Engine::Ref<Interface::Control> view;
        Engine::Ref<CalculatorSliderBlock> illumination;  // the Moon's only
        Engine::Ref<CalculatorSliderBlock> altitude;
        Engine::Ref<CalculatorSliderBlock> azimuth;
        Engine::Ref<CalculatorTimeBlock> time;
        Engine::Ref<Interface::Button> search;
    };
    std::array<Tab, 2> tabs;

    // What its template sets; see BuildCalculatorPanel.
    Engine::Ref<Interface::PanelAnimator> animator;
    Engine::Ref<Interface::NavigationBar> bar;
    Engine::Ref<Interface::AnimatedTabControl> tabBar;
    Engine::Ref<Interface::Control> paramControl;
    Engine::Ref<Interface::Control> resultControl;
    Engine::Ref<Interface::SpriteText> resultParamText;
    Engine::Ref<CalculatorResultList> resultList;
    Engine::Ref<Interface::Control> loadingIndicator;
    Engine::Ref<Interface::SpriteText> emptyText;

    // Lets the person pick another date; `completion` hears it.
    std::function<void(double jd, std::function<void(double jd)> completion)> PickDate;

    // Fills in where the device is aimed.
    void SetCalculatorData(Controls::ARButtonType buttonType, float altitude, float azimuth);

    bool ShowsResults() const { return content_.Target() == 1; }
    const PositionSearch& Search() const { return search_; }

    std::string ClassName() const override { return "CalculatorPanel"; }
    void OnBackButtonPressed() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnLayout() override;
    void OnDisabled() override { EndSearch(); }

protected:
    void WillOpen() override;
    void WillClose() override;
    void UpdateAppearanceProgress(float progress) override;

private:
    void ApplySelectedTab();
    void SetStart(double jd);
    void StartSearch(std::size_t body);
    std::string ParamText(std::size_t body, const WantedPosition& position, const WantedLight& light) const;
    void ShowPassages(const std::string& params, std::vector<ResultItemData> passages);
    void EndSearch();
    void ShowResults(const std::string& params);
    void HideResults(bool animated);
    void ShowContent();

    PositionSearch search_;
    PositionSearch passages_;  // in the same direction, when the wanted altitude had no result
    std::function<void()> searchPassages_;
    bool isCut_ = false;              // the panel closed before all results were there
    MathLib::AnimatedFloat content_;  // from the wishes, 0, to the results, 1
    Engine::Subscription placeChanged_;
};

void BuildCalculatorPanel(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI::Calculator
