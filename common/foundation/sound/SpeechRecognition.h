#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"

namespace Tovu {

// Writes down what the person says:
//
//   auto& speech = SpeechRecognition::Instance();
//   heard_ = speech.onSpeechRecognitionResult.Subscribe([this](const auto& texts) { Search(texts.front()); });
//   speech.Start("en-US");
//
// SpeechRecognitionAlert shows how far it is. Events come on the main thread.
class SpeechRecognition {
public:
    SpeechRecognition();
    static SpeechRecognition& Instance();

    bool IsAvailable() const;
    // Asks for the microphone, unless the person has allowed it before.
    void RequestAuthorization();
    void Start(const std::string& localeId);
    void Stop();

    Engine::Event<bool /*granted*/> onSpeechRecognitionPermission;
    Engine::Event<int /*code*/, const std::string& /*message*/> onSpeechRecognitionError;
    Engine::Event<bool> onSpeechRecognitionAvailabilityChange;
    // Whole texts, the most likely first.
    Engine::Event<const std::vector<std::string>&> onSpeechRecognitionResult;
    Engine::Event<const std::vector<std::string>&> onSpeechRecognitionPartialResult;

    // What the phone reports.
    void OnPermission(bool granted);
    void OnError(int code, const std::string& message);
    void OnAvailability(bool available);

private:
    Engine::Subscription failed_;
    Engine::Subscription heard_;
    Engine::Subscription heardSoFar_;
};

}  // namespace Tovu
