/*
 * Builds a page on which the person's sentence is heard by speech recognition or read aloud by the
 * device's voice. The Listen button stores the sentence, gives it to the simulated device as what
 * will be heard, and lets Listening open an alert. Recognition events change the state that the
 * alert asks for, and the texts they bring go to the paragraph. Three sliders set speed, pitch and
 * volume of the voice. The sentence and the sliders are kept through CloudManager.
 */
#include <fmt/format.h>

#include <cmath>

#include "common/foundation/device/Accessibility.h"
#include "common/foundation/sound/SpeechRecognition.h"
#include "common/foundation/sound/TextToSpeech.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/sliders/Slider.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Sliders.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "common/screens/alerts/SpeechRecognitionAlert.h"
#include "common/services/server/CloudManager.h"
#include "engine/base/Global.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"
#include "gallery/screens/PageAlerts.h"

namespace Tovu::Interface {
namespace {

using Alerts::SpeechRecognitionAlert;
using Engine::Global;
using Engine::SceneObject;

// Read when the page is built and written by the Listen button. Under a new name, sentences stored
// before would no longer be found.
constexpr const char* kSentence = "GallerySentence";  // stored

// Writes down what the phone hears, while an alert shows how far it is.
struct Listening : Engine::Component {
    using State = SpeechRecognitionAlert::RecognitionState;

    Engine::Ref<SpriteText> understood;
    // The alert gets no message when this changes; it reads the value through the function that
    // Begin gives it.
    State state = State::Listen;
    std::vector<Engine::Subscription> tokens;

    void OnCreate() override {
        auto& speech = SpeechRecognition::Instance();
        // Listening starts only here, after permission was given, in the language the application
        // is using. A refusal just changes the state.
        tokens.push_back(speech.onSpeechRecognitionPermission.Subscribe([this, &speech](bool granted) {
            if (granted) return speech.Start(Localization::FormatLanguage(Localization::ActiveLanguage()));
            state = State::PermissionError;
        }));
        tokens.push_back(speech.onSpeechRecognitionError.Subscribe([this](int, const auto&) { state = State::Error; }));
        // A partial result is marked by the dots; the next result replaces it, and a final one
        // comes without them.
        tokens.push_back(speech.onSpeechRecognitionPartialResult.Subscribe(
            [this](const auto& texts) { understood->SetText(texts.front() + " …"); }));
        tokens.push_back(speech.onSpeechRecognitionResult.Subscribe([this](const auto& texts) {
            understood->SetText(texts.front());
            state = State::Finishing;
        }));
    }

    void Begin(Alerts::AlertManager& alerts) {
        auto& speech = SpeechRecognition::Instance();
        // Set anew at each start, so that an error or the end of an earlier attempt does not show
        // in the new alert.
        state = speech.IsAvailable() ? State::Listen : State::Unavailable;
        // The template has to be registered before ShowCustomAlert asks for it by the same name.
        Global<Engine::Templates>().Replace("Gallery/Speech", Alerts::MakeSpeechRecognitionAlert());
        // Whichever button closes the alert, recognition stops.
        const auto stop = [&speech](const std::string&) { speech.Stop(); };
        auto* alert = dynamic_cast<SpeechRecognitionAlert*>(alerts.ShowCustomAlert("Speech", "Gallery/Speech", stop));
        // Without the expected alert nothing is started, as there would be no way to show the
        // state or to stop.
        if (!alert) return;
        alert->ChangeRecognitionState = [this] { return state; };
        Feedback();
        // Permission is asked last, when the alert can already follow the state. An unavailable
        // recognizer is not asked at all.
        if (state == State::Listen) speech.RequestAuthorization();
    }
};

// From half to twice the usual, which is in the middle. It stays so on all of a person's phones.
void AddVoiceSlider(SceneObject& page, const char* name, float y, void (ITextToSpeechImpl::*set)(float)) {
    auto& caption = *AddCaption(page, name, {0, y}).Object().Get<SpriteText>();
    const std::string key = std::string("GalleryVoice") + name;
    // The handlers below keep copies of this function, so name and setter are captured by value;
    // the caption belongs to the page and is captured by reference.
    const auto take = [=, &caption](double progress) {
        // Equal steps of the slider are equal ratios: 0 gives 0.5, 0.5 gives 1, 0.75 gives about
        // 1.41, shown as 141 %, and 1 gives 2.
        const double value = std::exp2(2 * progress - 1);
        (TextToSpeech::Instance().*set)(static_cast<float>(value));
        caption.SetText(fmt::format("{} {:.0f} %", name, 100 * value));
    };
    auto& slider = *AddSample(page, MakeSlider(), {0, y + 8}).Object().Get<Slider>();
    // What is stored is the slider's position, not the factor. Without a stored one the slider
    // stays where its template put it.
    slider.Progress = CloudManager::Instance().ReadCloudKeyDoubleValue(key, slider.Progress);
    // Voice and caption take on the stored value at once, before anyone moves the slider.
    take(slider.Progress);
    slider.OnChanged.Add([=](Slider&, double progress, bool) { take(progress); });
    // Every change is heard at once, but only the end of a slide is written, which spares a write
    // for each small step.
    slider.OnSlideEnd.Add([=](Slider& s) { CloudManager::Instance().WriteDoubleValue(key, s.Progress); });
}

}  // namespace

void BuildSpeechPage(SceneObject& page) {
    AddCaption(page, "What you say", {0, 12});
    auto& field = *AddSample(page, MakeField({.placeholder = "Nothing", .hasClearButton = true}), {0, 28})
                       .Object()
                       .Find("Edit")
                       ->Get<EditText>();
    field.SetText(CloudManager::Instance().ReadCloudKeyStringValue(kSentence, "When does the Moon rise tonight?"));
    auto& listening = page.Add<Listening>();
    AddButton(page, {.text = "Listen", .look = ButtonLook::Accent}, {0, 92}, [&page, &field, &listening] {
        // This has to come before Begin, so that the simulated device has its answer when
        // recognition starts.
        Global<Engine::SimulatedDevice>().answers.speech = field.GetText();
        CloudManager::Instance().WriteStringValue(kSentence, field.GetText());
        listening.Begin(PageAlerts(page));
    });

    AddCaption(page, "What the phone understands", {0, 176});
    auto& understood = AddSample(page, MakeParagraph({.text = "Nothing yet", .sizeTag = "SizeTitle"}), {0, 192});
    // Listening writes to this paragraph from its callbacks, so it has to be set before the first
    // tap on Listen.
    listening.understood = understood.Object().Get<SpriteText>();

    AddVoiceSlider(page, "Speed", 292, &ITextToSpeechImpl::SetSpeechRate);
    AddVoiceSlider(page, "Pitch", 364, &ITextToSpeechImpl::SetPitch);
    AddVoiceSlider(page, "Volume", 436, &ITextToSpeechImpl::SetVolume);
    AddButton(page, {.text = "Read aloud"}, {0, 508},
              [&field] { TextToSpeech::Instance().Speak(field.GetText(), Localization::ActiveLanguage()); });
}

}  // namespace Tovu::Interface
