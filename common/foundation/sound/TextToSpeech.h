#pragma once

#include <memory>
#include <string>

namespace Tovu {

// What reads aloud. The usual rate, pitch and volume are 1.
class ITextToSpeechImpl {
public:
    virtual ~ITextToSpeechImpl() = default;

    virtual float SpeechRate() const = 0;
    virtual void SetSpeechRate(float rate) = 0;
    virtual float Pitch() const = 0;
    virtual void SetPitch(float pitch) = 0;
    virtual float Volume() const = 0;
    virtual void SetVolume(float volume) = 0;

    virtual void Speak(const std::string& text, const std::string& localeId) = 0;
    virtual bool IsAvailable() const = 0;
};

// The phone's own voice, in the phone's language whatever the text. After Dispose it is silent.
class TextToSpeechAndroidImpl : public ITextToSpeechImpl {
public:
    // May prefer a certain voice over the one that the person has chosen.
    explicit TextToSpeechAndroidImpl(bool useGoogleEngine = false);
    ~TextToSpeechAndroidImpl() override { Dispose(); }
    void Dispose();

    float SpeechRate() const override;
    void SetSpeechRate(float rate) override;
    float Pitch() const override;
    void SetPitch(float pitch) override;
    float Volume() const override;
    void SetVolume(float volume) override;
    void Speak(const std::string& text, const std::string& localeId) override;
    bool IsAvailable() const override { return true; }

private:
    bool isDisposed_ = false;
};

// Writes to the log what it should say.
class TextToSpeechFakeImpl : public ITextToSpeechImpl {
public:
    float SpeechRate() const override { return speechRate_; }
    void SetSpeechRate(float rate) override { speechRate_ = rate; }
    float Pitch() const override { return pitch_; }
    void SetPitch(float pitch) override { pitch_ = pitch; }
    float Volume() const override { return volume_; }
    void SetVolume(float volume) override { volume_ = volume; }
    void Speak(const std::string& text, const std::string& localeId) override;
    bool IsAvailable() const override { return true; }

private:
    float speechRate_ = 1;
    float pitch_ = 1;
    float volume_ = 1;
};

// Reads texts aloud: TextToSpeech::Instance().Speak("Sunset in ten minutes", "en-US")
class TextToSpeech {
public:
    static ITextToSpeechImpl& Instance();

private:
    TextToSpeechAndroidImpl impl_;
};

}  // namespace Tovu
