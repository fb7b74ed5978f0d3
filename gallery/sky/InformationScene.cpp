#include "gallery/sky/InformationScene.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/GeneralLegendDataProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "gallery/sky/GuideSky.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;

constexpr float kMargin = 16;
constexpr float kWidestColumn = 520;
constexpr float kPicture = 168;
constexpr float kNight = 112;

// A part of the card, which knows how high it is in a width.
struct Row : Control {
    std::function<float(float width)> fit;
};

// All that is said about an object, below each other.
class Card : public ListControl {
public:
    Card() {
        anchor = {Anchor::BothSides, Anchor::BothSides};
        discreteMagnet = false;
        SetMouseControl(true);
    }

    void Show(const GuideSky& sky, const Sky::SkyObject& object) {
        for (const auto& row : rows_) row->Object().Destroy();
        rows_.clear();
        AddPicture(sky.Icon(object));
        AddText(sky.Title(object), "Text", "SizeHeadline", 4);
        AddText(sky.Subtitle(object), "Accent", "SizeSmall", 14);
        AddText(sky.Description(object), "Text", "SizeBody", 22);
        if (const std::string tonight = sky.Tonight(object); !tonight.empty()) {
            AddHeading("HEADING_TONIGHT");
            AddText(tonight, "Text", "SizeBody", 12);
            if (auto night = sky.NightPicture(object)) AddNight(std::move(night));
        }
        AddValues("HEADING_PLACE", sky.Place(object));
        AddValues("HEADING_FIGURES", sky.Figures(object));
        ScrollToPos(0, false, false);
        ResetContent();
    }

    void OnLayout() override {
        maxInset = CoveredSize() + kMargin;
        ListControl::OnLayout();
    }

protected:
    int ItemCount(int) const override { return static_cast<int>(rows_.size()); }
    float GetItemSpace(int, int index) const override {
        Row& row = At(index);
        const float width = Size(true).x;
        row.borderMin.x = row.borderMax.x = std::max(kMargin, (width - kWidestColumn) / 2);
        return row.designSize.y = row.fit(width - 2 * row.borderMin.x);
    }
    Control* CreateItem(int, int index) override {
        At(index).SetActive(true);
        return &At(index);
    }
    bool WillItemDestroy(Control&, int, int) override { return false; }

private:
    Row& At(int index) const { return *rows_[static_cast<std::size_t>(index)]; }

    Row& Add(const Engine::Template& build, std::function<float(float)> fit) {
        SceneObject& object = Object().Instantiate(
            [&](SceneObject& made) {
                made.Add<Row>().anchor[0] = Anchor::BothSides;
                build(made);
            },
            "Row");
        UIUtils::ChangeStyleRecursively(object);
        Row& row = *object.Get<Row>();
        row.fit = std::move(fit);
        row.SetActive(false);
        rows_.emplace_back(&row);
        return row;
    }

    void AddPicture(const std::shared_ptr<Engine::Texture>& picture) {
        const auto build = [&](SceneObject& row) {
            if (picture) {
                auto& sprite = row.AddChild("Picture").Add<Sprite9>();
                sprite.designSize = {kPicture, kPicture};
                sprite.color = {1, 1, 1, 1};
                sprite.SetTexture(picture);
            } else {
                row.Instantiate(MakeMoonPhase(kPicture * 0.9f), "Moon");
            }
        };
        const Row& row = Add(build, [](float) { return kPicture + 24; });
        if (auto* moon = GetChild<MoonPhaseControl>(row, "Moon")) {
            const auto phase = UI::Legend::GeneralLegendDataProvider::Shared().GetMoonPhaseParameters();
            moon->UpdateState(static_cast<float>(phase.phaseAngle), static_cast<float>(phase.moonAngle));
        }
    }

    void AddText(const std::string& text, const char* colorTag, const char* sizeTag, float gap) {
        if (text.empty()) return;
        const bool isTitle = std::string_view(sizeTag) == "SizeHeadline";
        const Row& row = Add(
            [&](SceneObject& object) {
                object.Instantiate(
                    MakeParagraph({.text = text, .colorTag = colorTag, .sizeTag = sizeTag, .bold = isTitle}), "Text");
            },
            {});
        auto* paragraph = GetChild<SpriteText>(row, "Text");
        rows_.back()->fit = [paragraph, gap](float width) {
            paragraph->SetExpectedWidth(width);
            return paragraph->designSize.y + gap;
        };
    }

    void AddHeading(const char* key) {
        const std::string text = Localization::Localize(key, "guide");
        const Row& row = Add(
            [&](SceneObject& object) {
                object.Instantiate(
                    MakeText({.text = text, .colorTag = "TextQuiet", .sizeTag = "SizeSection", .bold = true}), "Text");
            },
            [](float) { return 36; });
        GetChild<SpriteText>(row, "Text")->inCapitals = true;
    }

    void AddNight(std::shared_ptr<Engine::Texture> night) {
        std::vector<SpriteText*> hours;
        Add(
            [&](SceneObject& object) {
                auto& picture = object.AddChild("Night").Add<MaskedSprite>();
                picture.anchor = {Anchor::BothSides, Anchor::MaxSide};
                picture.designSize.y = kNight;
                picture.color = {1, 1, 1, 1};
                SetRoundMask(picture, 12);
                picture.SetTexture(std::move(night));
                for (int i = 0; i <= 4; ++i) {
                    using enum SpriteText::HorizontalAlignment;
                    SceneObject& hour = object.Instantiate(MakeText({.text = std::to_string((12 + 6 * i) % 24),
                                                                     .colorTag = "TextFaint",
                                                                     .sizeTag = "SizeCaption",
                                                                     .alignment = i == 0   ? Left
                                                                                  : i == 4 ? Right
                                                                                           : Center}),
                                                           "Hour");
                    auto& text = *hour.Get<SpriteText>();
                    text.borderMax.y = kNight + 4;
                    hours.push_back(&text);
                }
            },
            {});
        rows_.back()->fit = [hours](float width) {
            for (std::size_t i = 1; i < 4; ++i) {
                const float away = width * (static_cast<float>(i) - 2) / 4;
                hours[i]->borderMin.x = std::max(0.0f, 2 * away);
                hours[i]->borderMax.x = std::max(0.0f, -2 * away);
            }
            return kNight + 40;
        };
    }

    void AddValues(const char* heading, const std::vector<GuideSky::Value>& values) {
        if (!values.empty()) AddHeading(heading);
        for (const auto& [name, text] : values) {
            const Row& row = Add(
                [&](SceneObject& object) {
                    using enum SpriteText::HorizontalAlignment;
                    object.Instantiate(MakeText({.text = name, .colorTag = "TextQuiet", .sizeTag = "SizeSmall"}),
                                       "Name");
                    object.Instantiate(MakeText({.text = text, .sizeTag = "SizeSmall", .alignment = Right}), "Value");
                },
                {});
            rows_.back()->fit = [name = GetChild<SpriteText>(row, "Name"),
                                 value = GetChild<SpriteText>(row, "Value")](float width) {
                constexpr float gap = 16, oneLine = 34, twoLines = 54, shift = 20;
                const bool fits = name->GetTextWidth(name->Text()) + value->GetTextWidth(value->Text()) + gap <= width;
                name->borderMin.y = value->borderMax.y = fits ? 0 : shift;
                return fits ? oneLine : twoLines;
            };
        }
    }

    std::vector<Engine::Ref<Row>> rows_;
};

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

    // The bar also covers what notches and the system's bars take.
    void OnUpdate() override {
        if (card_) card_->borderMax.y = bar_->Size(true).y;
    }

private:
    void Open() {
        sky_.emplace(objects_);
        SceneObject& list = Object().AddChild("Card");
        card_ = &list.Add<Card>();
        bar_ = Object()
                   .Instantiate(
                       MakeTitleBar({.title = " ", .left = "chevronLeft", .right = "chevronRight", .isTopmost = true}),
                       "Bar")
                   .Get<NavigationBar>();
        UIUtils::ChangeStyleRecursively(bar_->Object());
        bar_->leftControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Turn(-1); });
        bar_->rightControl->Object().Get<Button>()->OnButtonClick.Add([this](Button&) { Turn(1); });
        Turn(0);
    }

    void Turn(int pages) {
        const auto& objects = sky_->Objects();
        const int count = static_cast<int>(objects.size());
        page_ = (page_ + pages + count) % count;
        const Sky::SkyObject& object = *objects[static_cast<std::size_t>(page_)];
        bar_->centerControl->Object().Get<SpriteText>()->SetText(sky_->Chapter(object));
        card_->Show(*sky_, object);
    }

    std::shared_ptr<Sky::SkyObjectsDataProvider> records_ = std::make_shared<Sky::SkyObjectsDataProvider>();
    std::shared_ptr<Sky::BaseObjects> objects_;
    std::optional<GuideSky> sky_;
    Engine::Ref<Card> card_;
    Engine::Ref<NavigationBar> bar_;
    int page_ = 0;
};

}  // namespace

void BuildInformationScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
