/*
 * Checks speech recognition and reading aloud against a simulated phone. The fixture turns the
 * four events of the recognizer into short texts in one list, so that a test sees their order as
 * well as their content. Answers arrive over several frames, which Seen() runs before it hands out
 * the list.
 */
#include "common/foundation/sound/SpeechRecognition.h"
#include "common/foundation/sound/TextToSpeech.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"

namespace Tovu {
namespace {

class SpeechTest : public ServicesTest {
protected:
    SpeechTest() {
        Dispatcher::Instance();
        Engine::Global<Engine::Clock>().SetFixedStep(0.1);
        auto& speech = SpeechRecognition::Instance();
        speech.onSpeechRecognitionPermission.Add([this](bool granted) { seen.push_back(granted ? "yes" : "no"); });
        speech.onSpeechRecognitionError.Add(
            [this](int code, const std::string& text) { seen.push_back(std::to_string(code) + " " + text); });
        // The ellipsis marks a partial result and tells it from a final one with the same words.
        speech.onSpeechRecognitionPartialResult.Add([this](const Texts& texts) { seen.push_back(texts[0] + "…"); });
        speech.onSpeechRecognitionResult.Add([this](const Texts& texts) { seen.push_back(texts[0]); });
    }

    // Runs ten frames, one second, and empties the list, so the next call shows just what is new.
    Texts Seen() {
        for (int i = 0; i < 10; ++i) Frame();
        return std::exchange(seen, {});
    }

    Texts seen;
};

TEST_F(SpeechTest, AsksForTheMicrophoneOnce) {
    auto& speech = SpeechRecognition::Instance();
    Phone().answers.permission = Engine::PermissionAnswer::Denied;
    speech.RequestAuthorization();
    // A refusal raises two events, the error first and then the answer.
    EXPECT_EQ(Seen(), (Texts{"1 No RECORD_AUDIO permission", "no"}));
    Phone().answers.permission = Engine::PermissionAnswer::Granted;
    speech.RequestAuthorization();
    EXPECT_EQ(Seen(), Texts{"yes"});
    speech.RequestAuthorization();
    // The list is taken without running a frame: a permission that is already granted is answered
    // within the call.
    EXPECT_EQ(std::exchange(seen, {}), Texts{"yes"});  // at once
}

TEST_F(SpeechTest, WritesDownWhatIsSaid) {
    auto& speech = SpeechRecognition::Instance();
    EXPECT_FALSE(speech.IsAvailable());
    Phone().answers.speech = "Moonrise in Rio";
    EXPECT_TRUE(speech.IsAvailable());
    speech.Start("en-US");
    // Being available is not enough: without the permission, Start() ends in an error.
    EXPECT_EQ(Seen(), Texts{"9 The microphone may not be used"});
    speech.RequestAuthorization();
    // Takes the "yes" out of the list before the recognition is looked at.
    Seen();
    speech.Start("en-US");
    EXPECT_EQ(Seen(), (Texts{"Moonrise…", "Moonrise in…", "Moonrise in Rio"}));
    speech.Start("en-US");
    // One frame brings one word, and Stop() makes what was heard so far the final result.
    Frame();
    speech.Stop();
    EXPECT_EQ(Seen(), (Texts{"Moonrise…", "Moonrise"}));
    speech.Start("en-US");
    Frame();
    speech.Stop();
    // Starting right after Stop() drops the final "Moonrise" of the first round. The new round
    // begins with the first word and needs more than the ten frames of one Seen() to end.
    speech.Start("en-US");
    EXPECT_EQ(Seen(), (Texts{"Moonrise…", "Moonrise…", "Moonrise in…"})) << "begun anew";
    EXPECT_EQ(Seen(), Texts{"Moonrise in Rio"});
}

TEST_F(SpeechTest, ReadsAloudUntilItIsDisposed) {
    TextToSpeechAndroidImpl voice(true);
    EXPECT_EQ(Asked("SpeechSynthesizer.SetPreferredEngine"), Texts{"com.google.android.tts"});
    voice.SetPitch(1.5f);
    EXPECT_EQ(voice.Pitch(), 1.5f);
    // An empty text is not passed on to the phone, as the single request below shows.
    voice.Speak("", "en");
    voice.Speak("Sunset in ten minutes", "de");
    voice.Dispose();
    // A second Dispose() does nothing, so there is one Stop request. Calls after it are ignored,
    // and the pitch reads as 0.
    voice.Dispose();
    voice.SetPitch(2);
    voice.Speak("more", "en");
    EXPECT_EQ(Asked("SpeechSynthesizer.Speak"), Texts{"Sunset in ten minutes"});
    EXPECT_EQ(Asked("SpeechSynthesizer.Stop").size(), 1u);
    EXPECT_EQ(voice.Pitch(), 0);
    EXPECT_EQ(TextToSpeech::Instance().Volume(), 1);
}

}  // namespace
}  // namespace Tovu
