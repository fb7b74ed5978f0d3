#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/interface/display/Sprite9.h"
#include "common/interface/lists/ListControl.h"
#include "engine/assets/Loading.h"
#include "engine/scene/SceneObject.h"
#include "gallery/guide/SkyPictures.h"

namespace Tovu::Quenvar {

// From the table of the guides, with values in place of their names: "%{TIME}".
std::string GuideText(const std::string& key, std::initializer_list<std::pair<const char*, std::string>> values = {});

// One that another thread may still be loading or drawing.
using LatePicture = Engine::Loading<Engine::Texture>;
// There is none, and none will come.
bool IsNone(const LatePicture& picture);
// It shows once it is there.
Interface::Sprite9& AddPicture(Engine::SceneObject& parent, const LatePicture& picture, Engine::Vector2 size);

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
    // As far down as before, as long as there is something.
    void ShowInPlace();
    // A bar also covers what notches and the system's bars take; ask in each frame.
    void StayBelow(const Interface::Control& bar);

    // The Moon of this moment in place of a missing one.
    void AddPicture(const LatePicture& picture);
    // What the page is about, beside a value in its gauge.
    void AddAnswer(const std::string& text, const std::string& note, int value, const LatePicture& gauge);
    void AddText(const std::string& text, const char* colorTag, const char* sizeTag, float gap);
    void AddHeading(const std::string& text);
    // A picture of a night as high as it was drawn, with those of its hours that have room beside the ones before them.
    // Marks stand where they have room on their paths: the best places come first, as parts of the picture.
    struct Hour {
        double part = 0;
        std::string text;
        const char* colorTag = "TextQuiet";
    };
    struct Mark {
        LatePicture picture;
        std::string name;
        std::vector<Engine::Vector2> places;
    };
    void AddNight(const LatePicture& night, float height, const std::vector<Hour>& hours,
                  const std::vector<Mark>& marks = {});
    // From noon to noon.
    void AddNight(const LatePicture& night);
    // What there is to see, in as many columns as fit.
    struct Cell {
        LatePicture picture;
        std::string name;
        std::string note;
        std::string value = {};
        std::string valueNote = {};
        std::string icon = {};                 // for what has no picture; without both it is the Moon
        std::optional<double> moonPhase = {};  // of another moment, as an angle from full Moon
        std::function<void()> tapped = {};
    };
    struct Grid {
        float narrowest = 360;
        Engine::Vector2 picture = {40, 40};
        bool isBelow = false;  // texts, below a picture that fills the column
    };
    void AddCells(const std::vector<Cell>& cells, const Grid& grid);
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
