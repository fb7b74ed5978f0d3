#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "common/interface/lists/ListControl.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// A page of a field guide: texts, pictures and values below each other. Fill it, then let it show itself:
//
//   card.Clear();
//   card.AddText("Saturn", "Text", "SizeHeadline", 4);
//   card.ShowFromTop();
class GuideCard : public Interface::ListControl {
public:
    struct Value {
        std::string name;
        std::string text;
    };

    GuideCard();

    void Clear();
    void ShowFromTop();
    // A bar also covers what notches and the system's bars take; ask in each frame.
    void StayBelow(const Interface::Control& bar);

    // The Moon of this moment in place of a missing one.
    void AddPicture(const std::shared_ptr<Engine::Texture>& picture);
    void AddText(const std::string& text, const char* colorTag, const char* sizeTag, float gap);
    void AddHeading(const std::string& text);
    // What happens from noon to noon.
    void AddNight(std::shared_ptr<Engine::Texture> night);
    void AddValues(const std::vector<Value>& values);

    void OnLayout() override;

protected:
    int ItemCount(int) const override { return static_cast<int>(rows_.size()); }
    float GetItemSpace(int, int index) const override;
    Interface::Control* CreateItem(int, int index) override;
    bool WillItemDestroy(Interface::Control&, int, int) override { return false; }

private:
    // It knows how high it is in a width.
    struct Row : Interface::Control {
        std::function<float(float width)> fit;
    };
    Row& At(int index) const { return *rows_[static_cast<std::size_t>(index)]; }
    Row& Add(const Engine::Template& build, std::function<float(float)> fit);

    std::vector<Engine::Ref<Row>> rows_;
};

}  // namespace Tovu::Quenvar
