/*
 * Passes texts and files to the share sheet, the mail, single networks or the gallery, and reports
 * the outcome of each such request through Finish. Where the person's storage is involved,
 * WithStorage comes first and the work goes on in its callback, which may run after the call has
 * returned. Screenshots are routines: the picture is copied at the end of a frame, written on a
 * worker thread and then picked up by ActionWithScreenshot, which waits on the counter that both
 * share.
 */
#include "common/services/links/Sharing.h"

#include <openssl/evp.h>

#include <atomic>
#include <cerrno>
#include <cstring>

#include "common/foundation/device/ActiveRenderTexture.h"
#include "common/foundation/device/AndroidPermissions.h"
#include "common/foundation/device/Device.h"
#include "common/foundation/startup/Settings.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/base/ThreadPool.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ShareSheet.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/render/RenderTexture.h"

namespace Tovu {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Engine::Image;
using Engine::PermissionAnswer;
using Result = Sharing::SharingResult;

Engine::ShareSheet& Sheet() {
    return Global<Engine::DeviceServices>().sharing;
}

std::string InCache(const char* name) {
    return Files::Join(Global<Engine::Folders>().TemporaryCache(), name);
}

// Pictures that were made here: nobody has to open their files for them.
bool IsOurs(const std::string& attachment) {
    return attachment.starts_with(InCache(""));
}

std::string ToBase64(const std::string& bytes) {
    // Every three bytes begun take four characters, and EVP_EncodeBlock adds a closing zero: 4
    // bytes need 4 * 2 + 1 = 9. The returned length, here 8, leaves the zero out, and the resize
    // cuts it off.
    std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0');
    const int length =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                        reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    text.resize(static_cast<std::size_t>(length));
    return text;
}

// Asks for the person's pictures and files where that is still open. The work gets what the refusal means, or success.
void WithStorage(std::function<void(Result)> work) {
    // With the permission already given the work runs at once, inside this call; otherwise it runs
    // when the person has answered. Callers must be ready for both.
    if (AndroidPermissions::Has(AndroidPermissions::Storage())) return work(Result::Success);
    AndroidPermissions::Request(AndroidPermissions::Storage(), [work = std::move(work)](PermissionAnswer answer) {
        work(answer == PermissionAnswer::Granted  ? Result::Success
             : answer == PermissionAnswer::Denied ? Result::Denied
                                                  : Result::UserCancelled);
    });
}

Engine::PixelCopy DrawCameras(const std::vector<Engine::Ref<Engine::Camera>>& cameras,
                              const Sharing::Screenshot& screenshot) {
    const auto target = Engine::RenderTexture::Temporary(screenshot.width, screenshot.height,
                                                         Engine::RenderTexture::DepthBuffer::Bits24);
    std::vector<std::shared_ptr<Engine::RenderTexture>> previous;
    // All targets are remembered before the first is changed, so that a camera listed twice gets
    // its own back. An empty reference still takes a place, which keeps the indexes of both lists
    // in step.
    for (const auto& camera : cameras) previous.push_back(camera ? camera->Target() : nullptr);
    const ActiveRenderTexture active(target);
    // Cleared once for all cameras, after the target has become the active one.
    Global<Engine::Graphics>().Clear({0, 0, 0, 1});
    for (const auto& camera : cameras) {
        if (camera) camera->SetTarget(target);
    }
    for (const auto& camera : cameras) {
        if (camera && screenshot.beforeCamera) screenshot.beforeCamera(*camera);
        if (camera) camera->Render();
        if (camera && screenshot.afterCamera) screenshot.afterCamera(*camera);
    }
    // The copy is requested while the target is still active. It need not be finished on return;
    // CaptureScreenshot waits for it.
    const Engine::PixelCopy picture = Global<Engine::Graphics>().CopyPixels();
    for (std::size_t i = 0; i < cameras.size(); ++i) {
        if (cameras[i]) cameras[i]->SetTarget(previous[i]);
    }
    return picture;
}

Engine::PixelCopy CopyScreen() {
    const ActiveRenderTexture active(nullptr);
    return Global<Engine::Graphics>().CopyPixels();
}

bool WritePicture(const std::optional<Image>& image, const std::string& path) {
    const std::string png = image ? EncodePng(WithoutCoverage(*image)) : "";
    // Neither a missing image nor a failed encoding is a file error, so errno is set here to give
    // the caller's log a reason.
    if (png.empty()) errno = ENODATA;
    return !png.empty() && Files::Write(path, png, Files::Flush::Start);
}

}  // namespace

void Sharing::Finish(SharingMode mode, SharingResult result) {
    OnSharingFinished(mode, result);
}

void Sharing::FinishActivity(SharingResult result) {
    OnSharingActivityFinished(result);
    Finish(SharingMode::Activity, result);
}

void Sharing::ShareActivity(Activity activity) {
    OnSharingActivityStarted();
    std::string text = activity.message;
    // The tag goes before the link, and empty parts add no space: "Look" with the tag "#sky" and
    // no link gives "Look #sky".
    for (const std::string& part : {activity.tag, activity.link}) {
        if (!part.empty()) text += " " + part;
    }
    const auto open = [self = Engine::Ref(this), activity, text](SharingResult result) {
        if (result == SharingResult::Success) {
            Sheet().Open(activity.subject, text, activity.attachment, activity.contentType);
        }
        // Success means that the sheet was asked to open, not that the person sent anything. This
        // object may be gone when the answer comes, hence the test.
        if (self) self->FinishActivity(result);
    };
    // No permission is asked for when there is no file or when it lies in the application's own
    // temporary folder.
    if (activity.attachment.empty() || IsOurs(activity.attachment)) return open(SharingResult::Success);
    WithStorage(open);
}

void Sharing::ShareEmail(const std::string& message, const std::string& attachment, const std::string& subject,
                         const std::string& addressee) {
    const bool isOpen = Sheet().Mail(subject, message, addressee, attachment);
    Finish(SharingMode::Email, isOpen ? SharingResult::Success : SharingResult::Error);
}

std::string Sharing::FeedbackAttachment(const std::string& message, const std::string& attachmentMessage) {
    // The name is fixed, so each call overwrites the file of the one before. A mail still being
    // written with the earlier path would get the new content.
    const std::string path = InCache("support.txt");
    const std::string text = Global<Device>().GetDeviceDescription() + "\n" + message + "\n" + attachmentMessage;
    if (!Files::Write(path, ToBase64(text), Files::Flush::Start, Files::Readers::Owner)) {
        Engine::Log::Error("Sharing.FeedbackAttachment: " + path + ": " + std::strerror(errno));
        return {};  // there may be that of an earlier mail
    }
    return path;
}

void Sharing::SendFeedback(const std::string& message, const std::string& attachmentMessage,
                           const std::string& addressee) {
    const std::string details = Global<Device>().GetDeviceDescription() + "\n" + message;
    const std::string body = "\n\n----------\n" + Localization::Common("COMMON_SUPPORT_MESSAGE") + "\n\n" + details;
    // When the file can't be written the path is empty, and the mail goes out without an
    // attachment. The result is reported by ShareEmail, under the mode Email.
    ShareEmail(body, FeedbackAttachment(details, attachmentMessage), "Support",
               addressee.empty() ? Global<Settings>().Text("supportMail") : addressee);
}

void Sharing::ShareThrough(const char* network, SharingMode mode, const std::string& message,
                           const std::string& attachment, const std::string& contentType) {
    // The sheet tells only whether the network could be opened; what the person does there is not
    // reported.
    const bool isOpen = Sheet().OpenNetwork(network, message, attachment, contentType);
    Finish(mode, isOpen ? SharingResult::Success : SharingResult::Error);
}

void Sharing::ShareTwitter(const std::string& message, const std::string& attachment, const std::string& contentType) {
    ShareThrough("twitter", SharingMode::Twitter, message, attachment, contentType);
}

void Sharing::ShareFacebook(const std::string& message, const std::string& attachment, const std::string& contentType) {
    ShareThrough("facebook", SharingMode::Facebook, message, attachment, contentType);
}

void Sharing::ShareInstagram(const std::string& attachment) {
    ShareThrough("instagram", SharingMode::Instagram, "", attachment, "image/png");
}

void Sharing::SaveImageToGallery(const std::string& title, const std::string& description, const std::string& album,
                                 const std::string& picture) {
    // Without a picture the request ends before the person is asked for any permission.
    if (picture.empty()) return Finish(SharingMode::Gallery, SharingResult::Error);
    // The texts are captured by value, because the answer may come after the caller's strings are
    // gone. Unlike in ShareActivity, the permission is needed for the application's own pictures
    // too.
    WithStorage([=, self = Engine::Ref(this)](SharingResult result) {
        if (!self) return;
        if (result != SharingResult::Success) return self->Finish(SharingMode::Gallery, result);
        Sheet().SaveToGallery(title, description, album, picture, [self](int answer) {
            // The number is taken as the position in SharingResult: 0 is Success, 1 UserCancelled,
            // 2 Error and 3 Denied. Reordering that enum would change what the gallery's answers
            // mean.
            if (self) self->Finish(SharingMode::Gallery, static_cast<SharingResult>(answer));
        });
    });
}

// --- Pictures

Engine::Routine Sharing::CaptureScreenshot(Screenshot screenshot) {
    isScreenshotReady_ = false;
    // A counter and not a flag, since several captures may run at once and ActionWithScreenshot
    // has to wait for the last of them.
    ++screenshotsInWork_;
    // Counts back also when the routine is stopped.
    const std::shared_ptr<void> inWork(nullptr, [self = Engine::Ref(this)](void*) {
        // A shared_ptr made with a deleter calls it even for a null pointer, so this runs whenever
        // the routine's frame is destroyed.
        if (self) --self->screenshotsInWork_;
    });
    if (screenshot.path.empty()) screenshot.path = InCache("screenshot.png");
    Engine::Log::Info("CaptureScreenshot: " + screenshot.path);
    const auto& screen = Global<Engine::Screen>();
    if (screenshot.width == 0) screenshot.width = screen.Width();
    if (screenshot.height == 0) screenshot.height = screen.Height();

    std::optional<Engine::PixelCopy> picture;
    do {
        co_await Engine::EndOfFrame{};
        // The list is read anew in each round. Width and height matter only with cameras; the copy
        // of the screen doesn't use them.
        picture = screenshotCameras.empty() ? CopyScreen() : DrawCameras(screenshotCameras, screenshot);
        co_await Engine::Until([&] { return picture->IsDone(); });
    } while (picture->IsLost());

    const auto isWritten = std::make_shared<std::atomic<bool>>();
    // The worker holds its own share of the flag and its own image and path, so it can finish even
    // if the routine is stopped meanwhile.
    Global<Engine::ThreadPool>().Run([isWritten, image = picture->Take(), path = screenshot.path] {
        if (!WritePicture(image, path)) {
            // The reason is read before the deletion, which could change errno. With the file
            // gone, ActionWithScreenshot finds nothing and doesn't run its action on a broken
            // picture.
            Engine::Log::Error("Sharing.CaptureScreenshot: " + path + ": " + std::strerror(errno));
            Files::Delete(path);
            Global<Engine::FileWriter>().ReportLoss();
        }
        *isWritten = true;
    });
    co_await Engine::Until([&] { return isWritten->load(); });
    isScreenshotReady_ = true;
    Sheet().UpdateThumbnail(screenshot.path);
}

Engine::Routine Sharing::ActionWithScreenshot(std::function<void(const std::string& path)> action, std::string path) {
    co_await Engine::Until([this] { return screenshotsInWork_ == 0; });
    // The same default as in CaptureScreenshot. Whoever gave a path there must give it here too.
    if (path.empty()) path = InCache("screenshot.png");
    // The picture is the application's own, so that a refusal changes nothing; only who cancels wants nothing more.
    WithStorage([action = std::move(action), path](SharingResult result) {
        if (result == SharingResult::UserCancelled) return;
        if (!Files::Exists(path)) return Engine::Log::Error("Sharing.ActionWithScreenshot: FAIL! No file " + path);
        action(path);
    });
}

}  // namespace Tovu
