/*
 * Builds a page that passes a screenshot and a few words to other applications or to the photo
 * album. Each button carries a Send function; SharedPage takes the picture, then calls that
 * function with the words and the picture's path. An empty function stands for keeping the
 * picture, which goes through a routine of its own. The handle "sending" is shared by both ways,
 * so only one of them runs at a time. Results come back through one subscription and end up in the
 * report line.
 */
#include <fmt/format.h>

#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Pictures.h"
#include "common/services/links/Sharing.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/scene/SceneObject.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

// In page units; the landscape is made with twice as many pixels each way, 576 by 324.
constexpr Vector2 kPhotograph{288, 162};
constexpr const char* kAlbum = "Quenvar";

// Hands what the screen shows, and a few words, to another application.
struct SharedPage : Engine::Component {
    using Send = std::function<void(Sharing&, const std::string& words, const std::string& picture)>;

    Engine::Ref<EditText> words;
    Engine::Ref<SpriteText> report;
    Engine::Subscription finished;
    // Both Share and Keep store their routine here, so that each also holds off the other.
    Engine::RoutineHandle sending;

    void OnCreate() override {
        // The names are found by the numeric value of the mode and the result, so both lists have
        // to keep the order of those enumerations and grow with them.
        static constexpr const char* kModes[] = {"Mail", "Twitter", "Facebook", "Instagram", "Gallery", "Share sheet"};
        static constexpr const char* kResults[] = {"done", "given up", "not possible", "not allowed"};
        finished = Sharing::Instance()->OnSharingFinished.Subscribe([this](auto mode, auto result) {
            report->SetText(fmt::format("{}: {}", kModes[static_cast<int>(mode)], kResults[static_cast<int>(result)]));
        });
    }

    // Until the picture is on its way, a second tap changes nothing.
    void Share(const Send& send) {
        if (sending.IsRunning()) return;
        Sharing& sharing = *Sharing::Instance();
        // The capture is started first, and the routine after it hands over the picture. Only the
        // second is kept in "sending", since it is the one that ends with the sending.
        StartRoutine(sharing.CaptureScreenshot({}));
        // The words are copied at the tap, so that later typing does not change what is sent. The
        // function is copied too, as the routine may outlast this call.
        sending =
            StartRoutine(sharing.ActionWithScreenshot([send, text = words->GetText()](const std::string& picture) {
                send(*Sharing::Instance(), text, picture);
            }));
    }
    void Keep() {
        // The words in the field become the name of the picture in the album.
        if (!sending.IsRunning()) sending = StartRoutine(KeepPicture(words->GetText()));
    }

private:
    // Whoever keeps a picture is asked by the album whether that is allowed, and not before.
    static Engine::Routine KeepPicture(std::string name) {
        // The name is a parameter by value because the routine goes on after its caller has
        // returned; a reference could be gone by then.
        const std::string picture = Engine::Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "kept.png");
        Sharing& sharing = *Sharing::Instance();
        Engine::Routine capturing = sharing.CaptureScreenshot({.path = picture});
        // The album is given a path, so the capture has to be finished before the picture is
        // handed on.
        co_await capturing;
        sharing.SaveImageToGallery(name, "", kAlbum, picture);
    }
};

}  // namespace

void BuildSharingPage(SceneObject& page) {
    SceneObject& frame = page.AddChild("Picture");
    PlaceOnPage(frame.Add<Control>(), {0, 0, kPhotograph.x, kPhotograph.y});
    AddFilling<Sprite>(frame, "Landscape").SetTexture(MakeLandscape(2 * 288, 2 * 162));

    auto& shared = page.Add<SharedPage>();
    shared.words =
        AddSample(page, MakeField({.placeholder = "A few words"}), {0, 178}).Object().Find("Edit")->Get<EditText>();
    shared.words->SetText("The last light behind the hills");
    // The empty function for "Keep" is the sign by which the click handler below chooses Keep()
    // instead of Share().
    const std::pair<const char*, SharedPage::Send> kWays[] = {
        {"Share",
         [](Sharing& sharing, const auto& words, const auto& picture) {
             sharing.ShareActivity({.message = words, .attachment = picture, .contentType = "image/png"});
         }},
        {"Mail", [](Sharing& sharing, const auto& words,
                    const auto& picture) { sharing.ShareEmail(words, picture, "A picture for you", ""); }},
        {"Keep", {}},
        {"Twitter", [](Sharing& sharing, const auto& words,
                       const auto& picture) { sharing.ShareTwitter(words, picture, "image/png"); }},
        {"Facebook", [](Sharing& sharing, const auto& words,
                        const auto& picture) { sharing.ShareFacebook(words, picture, "image/png"); }},
        {"Instagram", [](Sharing& sharing, const auto&, const auto& picture) { sharing.ShareInstagram(picture); }},
    };
    int index = 0;
    for (const auto& [name, send] : kWays) {
        // Two columns, filled row by row: index 3 lies in column 1 and row 1, at 148 and 302. Two
        // buttons of 140 and the gap of 8 are as wide as the picture.
        const Vector2 place{static_cast<float>(index % 2) * 148, 242 + static_cast<float>(index / 2) * 60};
        // "send" is copied, as kWays is gone once the page is built.
        AddButton(page, {.text = name, .width = 140}, place,
                  [&shared, send] { send ? shared.Share(send) : shared.Keep(); });
        ++index;
    }
    shared.report = AddCaption(page, "Nothing is shared yet", {0, 440}).Object().Get<SpriteText>();
}

}  // namespace Tovu::Interface
