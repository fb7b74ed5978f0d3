/*
 * Puts one page on the screen and leads it through a fixed list of objects with the two buttons of
 * its bar. Open gathers the list, makes the page and shows the first object; Turn moves number_
 * through the list in a circle and writes what it shows to the log. Renew replaces the held
 * objects and fills the page again at the same number.
 */
#include "gallery/sky/InformationScene.h"

#include "common/foundation/metrics/FileLogger.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/panels/NavigationBar.h"
#include "gallery/guide/CatalogueMissions.h"
#include "gallery/guide/GuideScene.h"
#include "sky/model/bodies/SolarConstructor.h"

namespace Tovu::Quenvar {
namespace {

using Interface::Button;
using Shown = std::shared_ptr<const Sky::SkyObject>;

// One of each kind.
std::vector<Shown> ObjectsToShow(const GuideScene& scene) {
    using enum Sky::SkyObjectType;
    constexpr Sky::SkyObjectKey keys[] = {{Star, 32262},       {Planet, 6},         {Planet, 31},
                                          {Constellation, 46}, {DeepSpace, 42},     {MeteorShower, 4},
                                          {Comet, 1000036},    {Asteroid, 2000004}, {Satellite, 25544}};
    std::vector<Shown> objects;
    // Find may return null; such entries stay until the erase below, so the pages need no null
    // check.
    for (const Sky::SkyObjectKey& key : keys) objects.push_back(scene.Find(key));
    constexpr int jupiter = 5;
    if (const auto planet = scene.Objects()->SkyObject<Sky::SolarObject>(Planet, jupiter)) {
        for (auto& mission : Sky::SolarConstructor::CreateMissions(planet, Sky::CatalogueMissions()))
            objects.push_back(std::move(mission));
    }
    std::erase(objects, nullptr);
    return objects;
}

class FieldGuide : public GuideScene {
    void Open() override {
        shown_ = ObjectsToShow(*this);
        page_ =
            Object()
                .Instantiate(
                    MakeGuidePage({.title = " ", .left = "chevronLeft", .right = "chevronRight", .isTopmost = true}),
                    "Page")
                .Get<GuidePage>();
        page_->anchor[0] = Interface::Anchor::BothSides;
        page_->bar->leftControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Turn(-1); });
        page_->bar->rightControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Turn(1); });
        page_->Open();
        // The log starts before the first Turn, which already writes to it.
        FileLogger::Instance()->StartLog();
        Turn(0);
    }
    void Renew() override {
        // What has an orbit was built anew with it.
        for (Shown& object : shown_) {
            // An object that is not found again keeps its old instance, so the list never gets
            // shorter and number_ stays valid.
            if (const auto held = Find(KeyOf(*object))) object = held;
        }
        page_->Fill(Sky(), *shown_[static_cast<std::size_t>(number_)]);
        page_->card->ShowInPlace();
    }

    void Turn(int pages) {
        const int count = static_cast<int>(shown_.size());
        // Adding count keeps the left side from going negative: with 10 objects, back from 0 gives
        // (0 - 1 + 10) % 10 = 9. The list must not be empty.
        number_ = (number_ + pages + count) % count;
        const Sky::SkyObject& object = *shown_[static_cast<std::size_t>(number_)];
        const GuideSky& sky = Sky();
        page_->Show(sky, object);
        sky.WriteToLog(object);
    }

    std::vector<Shown> shown_;
    Engine::Ref<GuidePage> page_;
    int number_ = 0;
};

}  // namespace

void BuildInformationScene(Engine::SceneObject& root) {
    GuideScene::Build<FieldGuide>(root);
}

}  // namespace Tovu::Quenvar
