/*
 * Builds a gallery page that tries out the network services: a large picture, a message from the
 * maker, and an account. BuildServerPage puts a LargeFile and a Maker component on the page;
 * buttons call their methods, and the services answer through callbacks that change the texts.
 * Both components get their references to texts and pictures only after they are added, so nothing
 * may use these until the builder has set them. The file, the messages and the account all take
 * their address from Server().
 */
#include <fmt/format.h>

#include <optional>

#include "common/foundation/startup/Identity.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/Pictures.h"
#include "common/services/links/AccountCenter.h"
#include "common/services/server/RemoteFileLoader.h"
#include "common/services/server/TextureLoader.h"
#include "common/services/updates/ServerNotificationCenter.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"
#include "gallery/screens/PageAlerts.h"

namespace Tovu::Interface {
namespace {

namespace Files = Engine::Files;
using Alerts::Alert;
using Engine::SceneObject;
using Service::ServerNotificationCenter;
using Service::Account::AccountCenter;

constexpr float kPictureHeight = 162;
constexpr float kSmallButton = 88;

// The maker's, or else the stand-in on this machine.
std::string Server() {
    // An empty address counts as none, and the local one takes its place. Callers append paths
    // that begin with a slash.
    const std::string known = Paths::ServerURL();
    return known.empty() ? "http://127.0.0.1:8137" : known;
}

SpriteText& AddLine(SceneObject& page, const char* text, float y, const char* size = "SizeBody") {
    return *AddCaption(page, text, {0, y}, size, "Text").Object().Get<SpriteText>();
}

// --- A large file, which may come in several attempts

class LargeFile : public Engine::Component {
public:
    Engine::Ref<Sprite> picture;
    Engine::Ref<SpriteText> state;

    // Only the callbacks touch "state" here, because AddLargeFile sets it after the component has
    // been added.
    void OnCreate() override {
        RemoteFile& file = Loader().CreateRemoteFile(Server() + "/news/earth-960.jpg", path_);
        // The division drops the remainder: 2047 bytes still read as 1 KB.
        progress_ = file.Progress.Subscribe(
            [this](std::int64_t bytes) { state->SetText(fmt::format("{} KB are here", bytes / 1024)); });
        // Any status but Complete leaves the picture as it is. Whether a file lies at path_ then
        // decides between the two texts.
        completed_ = file.Completed.Subscribe([this](RemoteFile::LoadStatus status) {
            if (status == RemoteFile::LoadStatus::Complete) return Show();
            state->SetText(Files::Exists(path_) ? "Interrupted; the rest can follow" : "No server answers");
        });
    }
    // Load and Stop name the same path and the same requester, so that Stop takes back just what
    // Load asked for.
    void Load() { Loader().StartFileProcessing(path_, kRequester); }
    void Stop() { Loader().StopFileProcessing(path_, kRequester); }
    // The load is stopped before the file is deleted, so that this requester no longer asks for
    // the file when it goes.
    void Forget() {
        Stop();
        Files::Delete(path_);
        picture->SetActive(false);
        state->SetText("Nothing is here");
    }

private:
    static constexpr const char* kRequester = "gallery";

    static RemoteFileLoader& Loader() { return *RemoteFileLoader::Instance(); }
    void Show() {
        // The texture may come after the component is gone or after Forget, so the callback holds
        // a Ref instead of a bare "this" and looks for the file again. Without a texture the
        // picture stays hidden and the text says so.
        TextureLoader::LoadTexture(path_, [self = Engine::Ref(this)](std::shared_ptr<Engine::Texture> texture) {
            if (!self || !Files::Exists(self->path_)) return;  // forgotten meanwhile
            self->state->SetText(texture ? "All of it is here" : "This is no picture");
            self->picture->SetTexture(texture);
            self->picture->SetActive(texture != nullptr);
        });
    }

    // The path is also the key by which the loader is told to start and to stop, so all calls have
    // to use this one value.
    std::string path_ = Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "gallery/earth.jpg");
    Engine::Subscription progress_;
    Engine::Subscription completed_;
};

void AddLargeFile(SceneObject& page) {
    AddCaption(page, "A large file", {0, 12});
    SceneObject& frame = page.AddChild("Picture");
    // The frame is 16 to 9: a height of 162 gives a width of 288.
    PlaceOnPage(frame.Add<Control>(), {0, 28, kPictureHeight * 16 / 9, kPictureHeight});
    frame.Instantiate(MakeBox({.radius = 0}), "Ground");
    auto& file = page.Add<LargeFile>();
    file.picture = &AddFilling<Sprite>(frame, "Shown", -1);
    file.picture->SetActive(false);
    file.state = &AddLine(page, "Nothing is here", 210);
    const std::pair<const char*, void (LargeFile::*)()> kActions[] = {
        {"Load", &LargeFile::Load}, {"Stop", &LargeFile::Stop}, {"Forget", &LargeFile::Forget}};
    // The buttons start at 0, 96 and 192, each 88 wide with a gap of 8.
    float x = 0;
    for (const auto& [name, action] : kActions) {
        // The method pointer is copied into the click handler, since kActions ends with this
        // function. The component is held by reference and has to live as long as the button.
        AddButton(page, {.text = name, .width = kSmallButton}, {x, 228}, [&file, action] { (file.*action)(); });
        x += kSmallButton + 8;
    }
}

// --- A message of the maker, and who the person is

struct Maker : Engine::Component {
    // Both services stay empty until OnStart creates them; OnUpdate, Visit and the sign-in methods
    // use them without asking whether they are there.
    std::optional<ServerNotificationCenter> messages;
    std::optional<AccountCenter> account;
    Engine::Ref<SpriteText> visits;
    Engine::Ref<SpriteText> name;
    int count = 0;

    void OnStart() override {
        messages.emplace("quenvar", Server() + "/messages");
        account.emplace("quenvar", Server(), "quenvar");
    }
    void OnUpdate() override {
        // The name is looked up anew at each update, so signing in or out needs no notice to the
        // label. A token without a user reads as "Somebody".
        const auto& user = account->CurrentUser();
        name->SetText(user ? user->name : account->CurrentToken() ? "Somebody" : "Nobody is signed in");
    }

    void Visit() {
        // This count feeds only the label. Whether an alert appears is up to TryShowAlert, which
        // calls back with its texts; the alert's own answer function then receives the button.
        visits->SetText(fmt::format("Visits: {}", ++count));
        messages->TryShowAlert("gallery", [this](const ServerNotificationCenter::Alert& alert) {
            PageAlerts(Object()).ShowAlert({.type = "Message",
                                            .title = alert.title,
                                            .text = alert.text,
                                            .okTitle = alert.okTitle,
                                            .cancelTitle = alert.cancelTitle},
                                           alert.answer);
        });
    }

    // The server would ask in a web page, which then opens a link of ours. After a refusal another page comes first.
    void SignIn() {
        // Whoever has a token already is not asked again.
        if (account->CurrentToken()) return;
        // "%3D" is an escaped "=": the state sits inside an address that is itself a parameter of
        // the page's address.
        const std::string mark = "state%3D";
        std::string page = account->AuthorizeURL();
        if (page.find(mark) == page.npos) page = account->AuthorizeURL();
        // The 36 characters after the mark are the state. The answer has to bring the same ones
        // back, so that it can be matched with this request.
        const std::string state = page.substr(page.find(mark) + mark.size(), 36);
        // The alert may outlast the component, hence the Ref; the state goes along as a copy. Any
        // button but kOk counts as a refusal.
        const auto answer = [self = Engine::Ref(this), state](const std::string& button) {
            if (!self) return;
            const char* says = button == Alert::kOk ? "access_token=gallery" : "error=refused";
            self->account->IsURLAccepted(fmt::format("quenvar://authorize#{}&state={}", says, state));
        };
        PageAlerts(Object()).ShowAlert({.type = "Account",
                                        .title = "Sign in to Quenvar",
                                        .text = "May the application know your name?",
                                        .okTitle = "Allow",
                                        .cancelTitle = "Refuse"},
                                       answer);
    }
    void SignOut() { account->ResetUserAndToken(); }
};

void AddMaker(SceneObject& page) {
    // The texts are set below, before a tap can reach the handlers that write to them.
    auto& maker = page.Add<Maker>();
    AddCaption(page, "A message that comes at the third visit", {0, 312});
    maker.visits = &AddLine(page, "Visits: 0", 340);
    AddButton(page, {.text = "Visit", .width = kSmallButton}, {0, 358}, [&maker] { maker.Visit(); });

    AddCaption(page, "An account", {0, 442});
    maker.name = &AddLine(page, "Nobody is signed in", 470);
    AddButton(page, {.text = "Sign in", .width = 136}, {0, 488}, [&maker] { maker.SignIn(); });
    AddButton(page, {.text = "Sign out", .width = 136}, {144, 488}, [&maker] { maker.SignOut(); });
}

}  // namespace

void BuildServerPage(SceneObject& page) {
    // The two parts have fixed places on the page: the file's last row starts at 228, the maker's
    // first caption at 312. A taller first part means moving the second.
    AddLargeFile(page);
    AddMaker(page);
}

}  // namespace Tovu::Interface
