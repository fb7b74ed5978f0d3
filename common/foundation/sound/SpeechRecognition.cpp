/*
 * Stands between the device's recognizer and the application: what the recognizer reports goes on
 * through this object's own events. The constructor subscribes to failures, whole texts and
 * partial texts; texts are passed on as they come, while permission, errors and availability also
 * leave a log line. Start and Stop go straight to the recognizer, and Start does not ask for the
 * microphone, so RequestAuthorization belongs before it.
 */
#include "common/foundation/sound/SpeechRecognition.h"

#include "common/foundation/device/AndroidPermissions.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/Speech.h"

namespace Tovu {
namespace {

using Engine::Global;

// Goes out through the same event as the recognizer's own codes.
constexpr int kNoPermission = 1;

Engine::SpeechRecognizer& Recognizer() {
    return Global<Engine::DeviceServices>().hearing;
}

}  // namespace

// The handlers hold a bare this, so the object must stay at its address while they are subscribed.
SpeechRecognition::SpeechRecognition()
    : failed_(Recognizer().Failed.Subscribe([this](int code, const std::string& text) { OnError(code, text); })),
      heard_(Recognizer().Heard.Subscribe([this](const auto& texts) { onSpeechRecognitionResult(texts); })),
      heardSoFar_(
          Recognizer().HeardSoFar.Subscribe([this](const auto& texts) { onSpeechRecognitionPartialResult(texts); })) {}

SpeechRecognition& SpeechRecognition::Instance() {
    return Global<SpeechRecognition>();
}

bool SpeechRecognition::IsAvailable() const {
    return Recognizer().IsAvailable();
}

// With the permission already given, the answer comes before this returns, so subscribe first.
void SpeechRecognition::RequestAuthorization() {
    if (AndroidPermissions::Has(AndroidPermissions::RecordAudio())) return OnPermission(true);
    AndroidPermissions::Request(AndroidPermissions::RecordAudio(), [](Engine::PermissionAnswer answer) {
        const bool isGranted = answer == Engine::PermissionAnswer::Granted;
        // A refusal raises two events: the error with code 1, then the permission event with
        // false.
        if (!isGranted) Instance().OnError(kNoPermission, "No RECORD_AUDIO permission");
        Instance().OnPermission(isGranted);
    });
}

void SpeechRecognition::Start(const std::string& localeId) {
    Recognizer().Start(localeId);
}

void SpeechRecognition::Stop() {
    Recognizer().Stop();
}

void SpeechRecognition::OnPermission(bool granted) {
    Engine::Log::Info(std::string("OnPermission ") + (granted ? "True" : "False"));
    onSpeechRecognitionPermission(granted);
}

void SpeechRecognition::OnError(int code, const std::string& message) {
    Engine::Log::Info("OnError " + message);
    onSpeechRecognitionError(code, message);
}

void SpeechRecognition::OnAvailability(bool available) {
    Engine::Log::Info(std::string("OnAvailability ") + (available ? "True" : "False"));
    onSpeechRecognitionAvailabilityChange(available);
}

}  // namespace Tovu
