/*
 * Declares the simulated recognizer and voice, which both work on a SimulatedDevice they only
 * refer to, so it must outlive them.
 */
#pragma once

#include "engine/Engine.h"
#include "engine/device/Speech.h"

namespace Engine {

// Hears SimulatedDevice::answers.speech, word by word.
class SimulatedHearing final : public SpeechRecognizer {
public:
    SimulatedHearing(SimulatedDevice& device, Permissions& permissions) : device_(device), permissions_(permissions) {}

    bool IsAvailable() const override;
    void Start(const std::string& locale) override;
    void Stop() override;

private:
    void Listen();
    void HearNextWord();

    SimulatedDevice& device_;
    Permissions& permissions_;
    // Raised by each Start; queued work compares its copy, so that work of an earlier session does
    // nothing.
    int session_ = 0;
    bool isListening_ = false;
    // In the clock's running time; 0 lets the first word come without a wait.
    double nextWordTime_ = 0;
    std::string text_;  // heard in this session
};

// Shows what it was asked to say.
class SimulatedVoice final : public SpeechSynthesizer {
public:
    explicit SimulatedVoice(SimulatedDevice& device) : device_(device) {}

    void SetPreferredEngine(const std::string& packageName) override;
    void Start() override;
    void Speak(const std::string& text) override;
    void Stop() override;

private:
    SimulatedDevice& device_;
};

}  // namespace Engine
