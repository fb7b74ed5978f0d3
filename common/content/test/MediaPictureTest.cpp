/*
 * Checks how a picture frame picks a file, asks for it, fades it in and gives textures back. The
 * fake provider only records requests; a test answers them by index with Deliver, so it decides
 * the order of arrival, and Frame moves the animations on. MakeFrame has to run before view is
 * used, and its listener fills shown whenever ImageReady fires. Comparing returned with what was
 * delivered tells whether a texture is still held or was released too early.
 */
#include "common/content/pictures/Animators.h"
#include "common/content/pictures/PictureTemplates.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface::Media {
namespace {

using Service::Media::ImageContent;
using Service::Media::MediaFile;

// Pictures come when the test says so.
struct Pictures : Service::Media::IMediaDataProvider {
    // Keeps the callbacks alive after LoadTexture has returned, so a test can start, question or
    // complete the load later.
    struct Request {
        MediaFile file;
        Service::Media::LoadingArgsPtr args;
    };
    std::vector<Request> requests;
    std::vector<TexturePtr> given;
    // Counts calls of Unload, not textures: one given back twice counts twice.
    int returned = 0;
    bool isInMemory = false;

    int ExpiredDaysLimit() const override { return 0; }
    std::string DataFolderPath() const override { return {}; }
    void ClearOldData() override {}
    void LoadTexture(const MediaFile& media, const std::string&, bool, Service::Media::LoadingArgsPtr args) override {
        requests.push_back({media, args});
    }
    void Unload(const TexturePtr& texture) override {
        // Giving back a texture that Deliver never handed out fails the test.
        EXPECT_NE(std::ranges::find(given, texture), given.end());
        ++returned;
    }
    bool CanFastLoad(const MediaFile&, const std::string&) const override { return isInMemory; }

    void Start(std::size_t i) const { requests.at(i).args->LoadingStarted(requests[i].file); }
    TexturePtr Deliver(std::size_t i) {
        // A copy, because Completion may ask for the next picture, and the push_back in
        // LoadTexture can then move the elements of requests.
        const Request request = requests.at(i);
        // Noted before Completion runs, since that may call Unload at once, which looks the
        // texture up in given. Assurance is not asked here, so a load that nobody wants any more
        // can still arrive.
        given.push_back(std::make_shared<Texture>(request.file.Width, request.file.Height));
        request.args->Completion(request.file, given.back());
        return given.back();
    }
};

Loader::Picture PictureOf(const std::string& id, std::initializer_list<std::pair<int, int>> sizes) {
    Loader::Picture picture{.Id = id, .Content = ImageContent()};
    // Set even without sizes, so an empty list of sizes gives a picture with an empty list of
    // files.
    picture.Content->Thumbnails.emplace();
    for (const auto& [width, height] : sizes) {
        picture.Content->Thumbnails->push_back(
            {.Id = id, .FileName = id + std::to_string(width), .Width = width, .Height = height});
    }
    return picture;
}

class MediaPictureTest : public ScreensTest {
protected:
    MediaPicture& MakeFrame(const PictureOptions& options) {
        frame = &Make(*root, "Frame", {350, 350});
        auto& picture = *frame->Object().Instantiate(MakePicture(options), "Picture").Get<MediaPicture>();
        // Added before a test can call Initialize, so shown misses none of the pictures asked for
        // there.
        picture.ImageReady.Add([this](const TexturePtr& texture) { shown.push_back(texture); });
        view = picture.Object().Get<SequentialView>();
        Frame();
        return picture;
    }

    Pictures pictures;
    Control* frame = nullptr;
    SequentialView* view = nullptr;
    std::vector<TexturePtr> shown;
};

TEST_F(MediaPictureTest, TheSmallestFileThatCoversTheFrameIsTaken) {
    const auto picture = PictureOf("a", {{800, 600}, {100, 100}, {400, 300}});
    // The files are unsorted on purpose. 400x300 covers 350.9x300, but for 350x350 its height is
    // too small, so 800x600 is taken. Nothing covers 1000x1000, and the largest file has to do.
    const std::pair<Vector2, int> cases[] = {
        {{0, 0}, 100}, {{350.9f, 300}, 400}, {{350, 350}, 800}, {{1000, 1000}, 800}};
    for (const auto& [size, width] : cases) EXPECT_EQ(Loader::AppropriateMediaFile(picture, size)->Width, width);
    EXPECT_EQ(Loader::AppropriateMediaFile(PictureOf("a", {}), {10, 10}), nullptr);
    EXPECT_EQ(Loader::AppropriateMediaFile({}, {10, 10}), nullptr);
}

TEST_F(MediaPictureTest, ABetterPictureFadesInOverTheFirstOne) {
    MediaPicture& picture = MakeFrame({.effectTime = 0.5f});
    EXPECT_TRUE(view->Front()->optionalTexture) << "a placeholder is there at once";
    picture.Initialize(PictureOf("a", {{100, 100}, {800, 600}}), &pictures);
    // The second size is requested only once the first has arrived, so Deliver(1) would throw if
    // it came before Deliver(0).
    ASSERT_EQ(pictures.requests.size(), 1u);
    const TexturePtr small = pictures.Deliver(0);
    const TexturePtr large = pictures.Deliver(1);
    EXPECT_EQ(view->Front()->alpha, 0);
    // Fifteen frames are about half of the 0.5 second fade. The large picture has already arrived
    // but must not cut this fade short.
    Frame(15);
    EXPECT_NEAR(view->Front()->alpha, 0.5f, 0.05f);
    EXPECT_EQ(view->Front()->optionalTexture, small);
    // After 35 frames the first fade is over and the second has begun. The small picture still
    // shows through underneath, so it may not be given back yet.
    Frame(20);
    EXPECT_EQ(view->Front()->optionalTexture, large) << "the next one waits for its turn";
    EXPECT_EQ(pictures.returned, 0);
    // After 70 frames both fades are done, the small picture is covered completely and goes back.
    Frame(35);
    EXPECT_EQ(view->Front()->alpha, 1);
    EXPECT_FALSE(view->Back()->Object().IsActive()) << "nobody sees it any more";
    EXPECT_EQ(pictures.requests.size(), 2u) << "the frame has its size";
    EXPECT_EQ(pictures.returned, 1);
    EXPECT_EQ(shown.back(), large);

    // The large picture goes back with its owner, which makes two returned for two delivered.
    picture.Object().Destroy();
    Frame();
    EXPECT_EQ(pictures.returned, 2);
}

TEST_F(MediaPictureTest, APictureInMemoryIsThereAtOnce) {
    pictures.isInMemory = true;
    MediaPicture& picture = MakeFrame({});
    picture.Initialize(PictureOf("a", {{100, 100}, {800, 600}}), &pictures);
    // The single request is for the 800 wide file: the small step is left out, and alpha is 1
    // without a frame in between.
    ASSERT_EQ(pictures.requests.size(), 1u);
    const TexturePtr large = pictures.Deliver(0);
    EXPECT_EQ(large->Width(), 800);
    EXPECT_EQ(view->Front()->optionalTexture, large);
    EXPECT_EQ(view->Front()->alpha, 1);
}

TEST_F(MediaPictureTest, WithoutFadesEachTakesThePlaceOfTheOneBefore) {
    frame = &Make(*root, "Frame", {350, 350});
    Engine::SceneObject& object = frame->Object().Instantiate(
        [](Engine::SceneObject& made) {
            auto& animator = made.Add<SimpleAnimator>();
            animator.anchor = {Anchor::BothSides, Anchor::BothSides};
            animator.sprite = &made.AddChild("Sprite").Add<Sprite>();
            made.Add<Loader>();
            // The order is set while the object is made, before Initialize starts the first
            // request.
            made.Add<MediaPicture>().order = {PictureType::Thumbnail, PictureType::FullSize};
        },
        "Picture");
    const SpriteBase& sprite = *object.Get<SimpleAnimator>()->sprite;
    Frame();
    object.Get<MediaPicture>()->Initialize(PictureOf("a", {{100, 100}, {800, 600}}), &pictures);
    EXPECT_FALSE(sprite.Object().IsActive());
    pictures.Deliver(0);
    EXPECT_TRUE(sprite.Object().IsActive());
    EXPECT_EQ(pictures.returned, 0);
    // No frame passes between delivery and the checks: the sprite changes over and the small
    // texture goes back within this call.
    const TexturePtr large = pictures.Deliver(1);
    EXPECT_EQ(sprite.optionalTexture, large);
    EXPECT_EQ(pictures.returned, 1);
}

TEST_F(MediaPictureTest, APictureThatComesTooLateIsGivenBack) {
    MediaPicture& picture = MakeFrame({.order = {PictureType::FullSize}});
    picture.Initialize(PictureOf("a", {{800, 600}}), &pictures);
    picture.Initialize(PictureOf("b", {{800, 600}}), &pictures);
    // The second Initialize makes the first request stale. Whoever loads can learn this from
    // Assurance; if the texture comes all the same, it goes straight back and ImageReady stays
    // silent.
    EXPECT_FALSE(pictures.requests[0].args->Assurance(pictures.requests[0].file));
    pictures.Deliver(0);
    EXPECT_EQ(pictures.returned, 1);
    EXPECT_TRUE(shown.empty());
    const TexturePtr right = pictures.Deliver(1);
    EXPECT_EQ(shown, std::vector{right});
}

TEST_F(MediaPictureTest, AfterALoadThatTakesTooLongAnotherSizeIsAnotherChance) {
    MediaPicture& picture = MakeFrame({.order = {PictureType::FullSize}});
    picture.Initialize(PictureOf("a", {{800, 600}}), &pictures);
    Frame(300);
    EXPECT_TRUE(pictures.requests[0].args->Assurance(pictures.requests[0].file)) << "it waits for its turn";
    // The time limit runs from here, not from the request: 300 frames of waiting in line left the
    // load wanted, 300 frames after the start do not.
    pictures.Start(0);
    Frame(300);
    EXPECT_FALSE(pictures.requests[0].args->Assurance(pictures.requests[0].file));
    // A new frame size triggers a new request, though 800x600 is the one file there is for either
    // size.
    frame->designSize = {200, 200};
    Frame();
    ASSERT_EQ(pictures.requests.size(), 2u);
    pictures.Deliver(1);
    EXPECT_EQ(shown.size(), 1u);
}

TEST_F(MediaPictureTest, WithoutPermissionFadesStandStill) {
    struct Pause : AnimationPermission {
        bool isAllowed = false;
        bool AnimationAllowed() const override { return isAllowed; }
    };
    MediaPicture& picture = MakeFrame({.order = {PictureType::Dummy, PictureType::FullSize}});
    auto& pause = picture.Object().Add<Pause>();
    // The fade asks this object before it moves on. While permission is missing, alpha stays at 0
    // for 100 frames; afterwards the fade runs to its end without a new start from the test.
    picture.Object().Get<AlphaAnimator>()->permission = &pause;
    picture.Initialize(PictureOf("a", {{800, 600}}), &pictures);
    pictures.Deliver(0);
    Frame(100);
    EXPECT_EQ(view->Front()->alpha, 0);
    pause.isAllowed = true;
    Frame(100);
    EXPECT_EQ(view->Front()->alpha, 1);
}

}  // namespace
}  // namespace Tovu::Interface::Media
