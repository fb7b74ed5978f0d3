/*
 * Reads aloud through the one synthesizer of the device services. Rate, pitch and volume live in
 * that synthesizer's voice, not in the object, so all Android implementations share them. After
 * Dispose the getters give 0, and the setters and Speak do nothing.
 */
#include "common/foundation/sound/TextToSpeech.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/Speech.h"

namespace Tovu {
namespace {

Engine::SpeechSynthesizer& Synthesizer() {
    return Engine::Global<Engine::DeviceServices>().speaking;
}

}  // namespace

TextToSpeechAndroidImpl::TextToSpeechAndroidImpl(bool useGoogleEngine) {
    // Set before Start, so that the synthesizer already has the preference when it starts.
    if (useGoogleEngine) Synthesizer().SetPreferredEngine("com.google.android.tts");
    Synthesizer().Start();
}

// The destructor comes here again after an explicit Dispose; the flag lets Stop through once.
void TextToSpeechAndroidImpl::Dispose() {
    if (!isDisposed_) Synthesizer().Stop();
    isDisposed_ = true;
}

float TextToSpeechAndroidImpl::SpeechRate() const {
    return isDisposed_ ? 0 : Synthesizer().voice.rate;
}

void TextToSpeechAndroidImpl::SetSpeechRate(float rate) {
    if (!isDisposed_) Synthesizer().voice.rate = rate;
}

float TextToSpeechAndroidImpl::Pitch() const {
    return isDisposed_ ? 0 : Synthesizer().voice.pitch;
}

void TextToSpeechAndroidImpl::SetPitch(float pitch) {
    if (!isDisposed_) Synthesizer().voice.pitch = pitch;
}

float TextToSpeechAndroidImpl::Volume() const {
    return isDisposed_ ? 0 : Synthesizer().voice.volume;
}

void TextToSpeechAndroidImpl::SetVolume(float volume) {
    if (!isDisposed_) Synthesizer().voice.volume = volume;
}

// The locale is ignored, and an empty text never reaches the synthesizer.
void TextToSpeechAndroidImpl::Speak(const std::string& text, const std::string&) {
    if (!isDisposed_ && !text.empty()) Synthesizer().Speak(text);
}

void TextToSpeechFakeImpl::Speak(const std::string& text, const std::string&) {
    Engine::Log::Info(text);
}

ITextToSpeechImpl& TextToSpeech::Instance() {
    return Engine::Global<TextToSpeech>().impl_;
}

}  // namespace Tovu
