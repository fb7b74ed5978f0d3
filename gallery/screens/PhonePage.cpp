/*
 * Lists facts about the device and the application as rows of a name and a value. PhoneFacts asks
 * for them in OnStart and passes each to Add, which makes the row and returns the text of its
 * value. Two of these texts are kept for later: the size of texts follows an event, and the
 * support for films is filled in by a callback. Rows that rest on the camera or analytics service
 * are left out when it is missing.
 */
#include <fmt/format.h>

#include "common/foundation/device/Accessibility.h"
#include "common/foundation/device/Device.h"
#include "common/foundation/device/DeviceCamera.h"
#include "common/foundation/device/VideoPlayerHelper.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/sound/SpeechRecognition.h"
#include "common/foundation/sound/TextToSpeech.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/startup/Versions.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/services/home/AlternateIcons.h"
#include "common/services/home/Spotlight.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/Cameras.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Column.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;

const Engine::DeviceFacts& Facts() {
    return Global<Engine::DeviceServices>().facts;
}

std::string YesOrNo(bool is) {
    return is ? "Yes" : "No";
}

std::string Days(int count) {
    // 0 gives "Today", 1 "Yesterday" and 5 "5 days ago".
    return count == 0 ? "Today" : count == 1 ? "Yesterday" : fmt::format("{} days ago", count);
}

// Each fact is found out when the page is seen.
class PhoneFacts : public Engine::Component {
public:
    void OnStart() override {
        // The component sits on this object, and the text its handler changes lies below it, so
        // the source of the event and its target belong to the same tree.
        auto& text = Object().Add<Accessibility>();
        const auto& screen = Global<Engine::Screen>();
        Add("Model", Facts().model);
        Add("System", Facts().platform + " " + Facts().systemVersion);
        Add("Screen", fmt::format("{} × {}, {:.0f} dpi", screen.Width(), screen.Height(), Global<Device>().Dpi()));
        Add("Counts as a", Global<Device>().IsTablet() ? "Tablet" : "Phone");
        // The multiplier is shown in whole per cent: 1.15 becomes "115 %". The handler below
        // repeats the format and must change along with it.
        SpriteText& size = Add("Size of texts", fmt::format("{:.0f} %", 100 * text.PreferredContentSizeMultiplier()));
        text.PreferredContentSizeChanged.Add(
            [&text, &size] { size.SetText(fmt::format("{:.0f} %", 100 * text.PreferredContentSizeMultiplier())); });
        // The device lists its cameras, but the field of view comes from this service, so without
        // it there are no rows for cameras.
        if (const auto camera = ServiceInitializer::Instance<DeviceCamera>()) {
            for (const auto& each : Global<Engine::DeviceServices>().cameras.List()) {
                Add(each.name, fmt::format("{:.0f}° wide", camera->FieldOfView(each.name)));
            }
        }

        AddHeader("What it can do");
        SpriteText& video = Add("Show films within pages", "…");
        // The answer may come after the page is gone, so the callback holds a Ref and tests it
        // before use. Until then the row shows "…".
        VideoPlayerHelper::Instance()->CheckIsSupported([shown = Engine::Ref(&video)](bool isSupported, bool) {
            if (shown) shown->SetText(YesOrNo(isSupported));
        });
        Add("Understand speech", YesOrNo(SpeechRecognition::Instance().IsAvailable()));
        Add("Read aloud", YesOrNo(TextToSpeech::Instance().IsAvailable()));
        Add("List us in its search", YesOrNo(Spotlight::IsIndexingAvailable()));
        Add("Change our icon", YesOrNo(AlternateIcons({}, "").IsSupportOnDevice()));

        // The header is added inside the test too, so that it does not stand there without rows.
        if (const auto use = ServiceInitializer::Instance<Metrics::AppAnalytics>()) {
            AddHeader("Quenvar here");
            Add("Installed", Days(use->DaysAfterInstall()));
            Add("Version " + Global<Versions>().version.ToString(), Days(use->DaysAfterLastUpdate()));
            Add("Starts", std::to_string(use->LaunchesAfterInstall()));
            Add("With this version", std::to_string(use->LaunchesAfterLastUpdate()));
        }
    }

private:
    // Makes an empty row across the whole width. The height sets headers apart from facts: 44
    // against 30.
    SceneObject& AddRow(float height) {
        SceneObject& row = Object().AddChild("Fact");
        auto& control = row.Add<Control>();
        control.anchor[0] = Anchor::BothSides;
        control.designSize.y = height;
        return row;
    }
    void AddHeader(const std::string& text) {
        AddRow(44).Instantiate(MakeText({.text = text, .sizeTag = "SizeLabel", .bold = true}), "Header");
    }
    // Name and value are two texts in one row, the value aligned to the right. Its text is
    // returned for callers whose value can change later; the others ignore it.
    SpriteText& Add(const std::string& name, const std::string& value) {
        SceneObject& row = AddRow(30);
        row.Instantiate(MakeText({.text = name, .colorTag = "TextQuiet"}), "Name");
        return *row.Instantiate(MakeText({.text = value, .alignment = SpriteText::HorizontalAlignment::Right}), "Value")
                    .Get<SpriteText>();
    }
};

}  // namespace

void BuildPhonePage(SceneObject& page) {
    SceneObject& column = page.AddChild("Facts");
    // No gap is needed, since the heights of the rows already hold the space between them.
    column.Add<Column>().gap = 0;
    column.Add<PhoneFacts>();
}

}  // namespace Tovu::Interface
