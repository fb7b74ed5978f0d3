/*
 * Plays the part of speech recognition and speech output on a simulated device. Each listening
 * step queues the next one with Later, so words arrive between frames on the clock's time until
 * the speech ends, permission is missing or Stop is called. Speaking is only recorded and shown.
 */
#include "engine/device/SimulatedSpeech.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/device/SimulatedDevice.h"

namespace Engine {
namespace {

constexpr double kSecondsForWord = 0.3;

}  // namespace

bool SimulatedHearing::IsAvailable() const {
    return device_.answers.speech.has_value();
}

void SimulatedHearing::Start(const std::string& locale) {
    device_.Record("SpeechRecognizer.Start", {locale});
    ++session_;
    isListening_ = true;
    text_.clear();
    Listen();
}

void SimulatedHearing::Stop() {
    device_.Record("SpeechRecognizer.Stop", {});
    if (!isListening_) return;
    isListening_ = false;
    // A Start before this work runs changes the session number and drops the old result. With no
    // word heard yet, no event is raised.
    device_.Later([this, session = session_] {
        if (session == session_ && !text_.empty()) Heard(std::vector{text_});
    });
}

void SimulatedHearing::Listen() {
    device_.Later([this, session = session_] {
        if (session != session_ || !isListening_) return;
        Global<Clock>().RunningTime() < nextWordTime_ ? Listen() : HearNextWord();
    });
}

void SimulatedHearing::HearNextWord() {
    const std::string speech = device_.answers.speech.value_or("");
    const bool isAllowed = permissions_.Has({"android.permission.RECORD_AUDIO"});
    if (!isAllowed || speech.empty()) {
        isListening_ = false;
        return isAllowed ? Failed(7, "Nothing was understood") : Failed(9, "The microphone may not be used");
    }
    nextWordTime_ = Global<Clock>().RunningTime() + kSecondsForWord;
    // With "show the moon" the search for a blank begins at 1, 5 and 9, giving "show", "show the"
    // and the whole.
    text_ = speech.substr(0, speech.find(' ', text_.size() + 1));
    if (text_ == speech) {
        isListening_ = false;
        return Heard(std::vector{text_});
    }
    // Queued before the event, since a handler may call Start; afterwards it would carry the new
    // session's number and run a second loop.
    Listen();
    HeardSoFar(std::vector{text_});
}

void SimulatedVoice::SetPreferredEngine(const std::string& packageName) {
    device_.Record("SpeechSynthesizer.SetPreferredEngine", {packageName});
}

void SimulatedVoice::Start() {
    device_.Record("SpeechSynthesizer.Start", {});
}

void SimulatedVoice::Speak(const std::string& text) {
    device_.Record("SpeechSynthesizer.Speak", {text});
    device_.Show("Text to speech", {text});
}

void SimulatedVoice::Stop() {
    device_.Record("SpeechSynthesizer.Stop", {});
}

}  // namespace Engine
