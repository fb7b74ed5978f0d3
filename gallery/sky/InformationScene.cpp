#include "gallery/sky/InformationScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Bars.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "gallery/sky/DevicePlace.h"
#include "gallery/sky/GuideCard.h"
#include "gallery/sky/GuideSky.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;

void Show(GuideCard& card, const GuideSky& sky, const Sky::SkyObject& object) {
    const auto addHeading = [&](const char* key) { card.AddHeading(Localization::Localize(key, "guide")); };
    const auto addValues = [&](const char* heading, const std::vector<GuideCard::Value>& values) {
        if (!values.empty()) addHeading(heading);
        card.AddValues(values);
    };
    card.Clear();
    card.AddPicture(sky.Icon(object));
    card.AddText(sky.Title(object), "Text", "SizeHeadline", 4);
    card.AddText(sky.Subtitle(object), "TextQuiet", "SizeSmall", 14);
    card.AddText(sky.Description(object), "Text", "SizeBody", 22);
    if (const std::string tonight = sky.Tonight(object); !tonight.empty()) {
        addHeading("HEADING_TONIGHT");
        card.AddText(tonight, "Text", "SizeBody", 12);
        if (auto night = sky.NightPicture(object)) card.AddNight(std::move(night));
        card.AddCells(sky.Passes(object), {.narrowest = 96, .picture = {800, 410}, .isBelow = true});
    }
    addValues("HEADING_PLACE", sky.Place(object));
    addValues("HEADING_FIGURES", sky.Figures(object));
    card.ShowFromTop();
}

struct Launcher : Engine::Component {
    void OnStart() override {
        ServiceInitializer::RegisterInstance<Sky::SkyObjectsDataProvider>(ServiceRef(records_));
        objects_ = std::make_shared<Sky::BaseObjects>();
        // Where time goes by frames, the catalogue is there in the same frame of every run.
        if (Global<Engine::Clock>().HasFixedStep()) objects_->Initialize();
        objects_->InitializeAsync([self = Engine::Ref(this)] {
            if (self) self->Open();
        });
    }

    void OnUpdate() override {
        if (card_) card_->StayBelow(*bar_);
    }

private:
    void Open() {
        sky_.emplace(objects_);
        SceneObject& list = Object().AddChild("Card");
        card_ = &list.Add<GuideCard>();
        card_->minInset = 16;
        bar_ = Object()
                   .Instantiate(
                       MakeTitleBar({.title = " ", .left = "chevronLeft", .right = "chevronRight", .isTopmost = true}),
                       "Bar")
                   .Get<NavigationBar>();
        UIUtils::ChangeStyleRecursively(bar_->Object());
        bar_->leftControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Turn(-1); });
        bar_->rightControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Turn(1); });
        Turn(0);
        moved_ = ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe([this](const auto&) {
            sky_.emplace(objects_);
            Turn(0);
        });
    }

    void Turn(int pages) {
        const auto& objects = sky_->Objects();
        const int count = static_cast<int>(objects.size());
        page_ = (page_ + pages + count) % count;
        const Sky::SkyObject& object = *objects[static_cast<std::size_t>(page_)];
        bar_->centerControl->Object().Get<SpriteText>()->SetText(sky_->Chapter(object));
        Show(*card_, *sky_, object);
    }

    std::shared_ptr<Sky::SkyObjectsDataProvider> records_ = std::make_shared<Sky::SkyObjectsDataProvider>();
    std::shared_ptr<Sky::BaseObjects> objects_;
    std::optional<GuideSky> sky_;
    Engine::Ref<GuideCard> card_;
    Engine::Ref<NavigationBar> bar_;
    int page_ = 0;
    Engine::Subscription moved_;
};

}  // namespace

void BuildInformationScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<DevicePlace>();
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
