#pragma once

#include <functional>
#include <string>
#include <vector>

#include "common/foundation/startup/Singleton.h"
#include "engine/render/Camera.h"

namespace Tovu {

// Hands content to the person's other applications, and takes the pictures that are shared:
//
//   auto& sharing = *Sharing::Instance();
//   sharing.screenshotCameras = {camera};
//   StartRoutine(sharing.CaptureScreenshot({.width = 1024, .height = 1024}));
//   StartRoutine(sharing.ActionWithScreenshot([](const std::string& picture) {
//       Sharing::Instance()->ShareActivity({.message = text, .attachment = picture, .contentType = "image/png"});
//   }));
//
// Attachments are paths of files, empty for none.
class Sharing : public Singleton<Sharing> {
public:
    enum class SharingMode { Email, Twitter, Facebook, Instagram, Gallery, Activity };
    enum class SharingResult { Success, UserCancelled, Error, Denied };

    // Once for each request that has ended.
    Engine::Event<SharingMode, SharingResult> OnSharingFinished;
    // The system's share sheet alone, before the one above.
    Engine::Event<> OnSharingActivityStarted;
    Engine::Event<SharingResult> OnSharingActivityFinished;

    struct Activity {
        std::string message;
        std::string subject;
        std::string link;
        std::string tag;
        std::string attachment;
        std::string contentType;
    };
    // The system's share sheet with the message, the tag and the link.
    void ShareActivity(Activity activity);
    void ShareEmail(const std::string& message, const std::string& attachment, const std::string& subject,
                    const std::string& addressee);
    // A mail with the description of this device. Without an addressee it goes to our support.
    void SendFeedback(const std::string& message, const std::string& attachmentMessage = {},
                      const std::string& addressee = {});
    // The same for a mail that somebody else writes: the path of the file to attach.
    static std::string FeedbackAttachment(const std::string& message, const std::string& attachmentMessage);

    void ShareTwitter(const std::string& message, const std::string& attachment, const std::string& contentType);
    void ShareFacebook(const std::string& message, const std::string& attachment, const std::string& contentType);
    void ShareInstagram(const std::string& attachment);
    void SaveImageToGallery(const std::string& title, const std::string& description, const std::string& album,
                            const std::string& picture);

    // --- Pictures

    // What a screenshot shows, drawn in this order; without any it is the screen itself.
    std::vector<Engine::Ref<Engine::Camera>> screenshotCameras;

    struct Screenshot {
        int width = 0;  // 0 for the screen's
        int height = 0;
        std::string path;  // empty for "screenshot.png" in the temporary folder
        std::function<void(Engine::Camera&)> beforeCamera;
        std::function<void(Engine::Camera&)> afterCamera;
    };
    // Ends when the picture is written.
    Engine::Routine CaptureScreenshot(Screenshot screenshot);
    // The last screenshot is whole.
    bool IsScreenshotReady() const { return isScreenshotReady_; }
    // Waits for a screenshot that is being taken, then gives its path to the action.
    Engine::Routine ActionWithScreenshot(std::function<void(const std::string& path)> action, std::string path = {});

private:
    void Finish(SharingMode mode, SharingResult result);
    void FinishActivity(SharingResult result);
    void ShareThrough(const char* network, SharingMode mode, const std::string& message, const std::string& attachment,
                      const std::string& contentType);

    bool isScreenshotReady_ = false;
    int screenshotsInWork_ = 0;
};

}  // namespace Tovu
