/*
 * Lays out a page of picture samples in three columns. The upper cells show one drawn landscape in
 * each scale mode; the others show pictures of the news or the gallery, loaded through different
 * components. Frames with captions come from one helper, and each sample is hung into such a
 * frame. The blending samples follow a shared wave of the clock, while the news pictures wait
 * until the feed's items have loaded.
 */
#include <fmt/format.h>

#include <cmath>

#include "common/content/media/GalleryImageProvider.h"
#include "common/content/pictures/Animators.h"
#include "common/content/pictures/GalleryPicture.h"
#include "common/content/pictures/PictureTemplates.h"
#include "common/content/pictures/SequentialView.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "gallery/content/ContentServices.h"
#include "gallery/content/NewsScene.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using Engine::Global;
using Engine::SceneObject;

constexpr float kSide = 16;
constexpr float kFrame = 100;
// A frame of 100 and a gap of 14. Three columns start at 16, 130 and 244 and end at 344, so
// together they are 328 wide, like the large picture below them.
constexpr float kStep = 114;
// The position in this list is cast to the scale mode, so the order must stay that of the
// enumeration.
constexpr const char* kModes[] = {"as it is", "fill", "fit", "fill to fit", "closer to fit", "texels", "texels to fit"};

// Puts the caption 10 below the frame and returns the frame, into which the caller hangs its
// picture. The box behind it makes visible what a picture leaves uncovered.
Control& AddFrame(SceneObject& page, Vector2 place, Vector2 size, const std::string& caption) {
    AddCaption(page, caption, {place.x, place.y + size.y + 10}, "SizeCaption", "TextQuiet");
    SceneObject& object = page.AddChild(caption);
    auto& frame = object.Add<Control>();
    PlaceOnPage(frame, {place.x, place.y, size.x, size.y});
    object.Instantiate(MakeBox({.radius = 0, .colorTag = "CardBackground"}), "Ground");
    return frame;
}

float Progress() {
    // Swings smoothly between 0 and 1: 0 at the start, 1 after about 3.14 seconds and 0 again
    // after about 6.28.
    return static_cast<float>(0.5 - 0.5 * std::cos(Global<Engine::Clock>().RunningTime()));
}

// One picture in a mode; those that blend go to and fro.
struct Sample : Media::Scaler {
    Sprite* sprite = nullptr;

    // The progress is renewed before scaling, so that each layout uses the current point of the
    // wave. The sprite must have its texture by then, as the scale is worked out from the
    // texture's size.
    void OnLayout() override {
        modeProgress = Progress();
        Scale(sprite, Media::SizeOf(sprite->optionalTexture));
    }
};

void AddModes(SceneObject& page) {
    const auto landscape = MakeLandscape(240, 135);
    for (std::size_t i = 0; i < std::size(kModes); ++i) {
        // The row is a whole number because the division is done before the cast. The fifth mode,
        // i = 4, lands in column 1 and row 1, at 130 and 144. A row is 128 high: the frame of 100
        // and 28 for its caption.
        const Vector2 place{kSide + kStep * static_cast<float>(i % 3), 16 + 128 * static_cast<float>(i / 3)};
        SceneObject& object = AddFrame(page, place, {kFrame, kFrame}, kModes[i]).Object().AddChild("Sample");
        auto& sample = object.Add<Sample>();
        sample.anchor = {Anchor::BothSides, Anchor::BothSides};
        sample.scaleMode = static_cast<ScaleMode>(i);
        sample.sprite = &object.AddChild("Picture").Add<Sprite>();
        sample.sprite->color = {1, 1, 1, 1};
        sample.sprite->SetMaterial(std::make_shared<Engine::Material>("Sprite"));
        sample.sprite->SetTexture(landscape);
    }
}

// That of the first article.
void ShowNews(Media::MediaPicture& picture) {
    auto& news = *Service::NewsFeed::NewsFeedProvider::Instance();
    // The items may come long after the page was built. The reference to the picture turns empty
    // if the picture has gone by then, and the handler does nothing, as it also does when loading
    // failed or brought no items.
    news.OnItemsLoaded.Add([&news, picture = Engine::Ref(&picture)](bool success) {
        if (!success || !picture || news.Items().empty()) return;
        picture->Initialize(news.Items().front()->Image, news.PictureProvider()->MediaDataProvider());
    });
}

// Each asks for the file that suits it, and tells which one came.
void AddMediaPicture(SceneObject& page, Vector2 place, Vector2 size, int radius) {
    Control& frame = AddFrame(page, place, size, fmt::format("{} x {}", size.x, size.y));
    auto& picture =
        *frame.Object().Instantiate(Media::MakePicture({.radius = radius}), "Picture").Get<Media::MediaPicture>();
    // The handler writes the width of each arriving texture below the size caption, or none if
    // there is no texture. Its string serves as a counter that grows by one dot each time: the
    // first width stands at the frame's left edge, the second 32 further right, the third 64. It
    // is mutable because the string lives in the handler.
    picture.ImageReady.Add([&page, place, size, said = std::string()](const Media::TexturePtr& texture) mutable {
        const std::string width = texture ? std::to_string(texture->Width()) : "none";
        AddCaption(page, width, {place.x + 32 * static_cast<float>(said.size()), place.y + size.y + 26}, "SizeCaption",
                   "Accent");
        said += '.';
    });
    // Comes after the handler is attached, so that the first picture to arrive is noted as well.
    ShowNews(picture);
}

// Without a fade, and nothing before the picture itself.
void BuildPlainPicture(SceneObject& object) {
    auto& animator = object.Add<Media::SimpleAnimator>();
    animator.anchor = {Anchor::BothSides, Anchor::BothSides};
    animator.scaleMode = ScaleMode::AspectFill;
    animator.sprite = &object.AddChild("Picture").Add<Sprite>();
    animator.sprite->color = {1, 1, 1, 1};
    object.Add<Media::Loader>();
    // With a single entry in the order, no smaller version is asked for first.
    object.Add<Media::MediaPicture>().order = {Media::PictureType::FullSize};
}

// The builder function itself serves as the template here.
void AddPlainPicture(SceneObject& page, Vector2 place) {
    Control& frame = AddFrame(page, place, {kFrame, kFrame}, "at once");
    ShowNews(*frame.Object().Instantiate(BuildPlainPicture, "Picture").Get<Media::MediaPicture>());
}

// Its blurred copy comes and goes.
struct BlurredSample : Media::BlurredSequentialView {
    // The front picture needs a material and a texture before it can be seen. The blurred sprite
    // is then moved to the last place among the children, behind which no sibling follows.
    void OnStart() override {
        ShowInFront(std::make_shared<Engine::Material>("Sprite"), MakeLandscape(240, 135));
        blurImageSprite->Object().SetIndexInParent(Object().ChildCount() - 1);
    }
    void OnLayout() override {
        modeProgress = Progress();
        // The progress is set first, so that the inherited layout works with the value of this
        // moment.
        BlurredSequentialView::OnLayout();
    }
};

void AddBlurred(SceneObject& page, Vector2 place) {
    Control& frame = AddFrame(page, place, {kFrame, kFrame}, "blurred");
    auto& sample = frame.Object().AddChild("Sample").Add<BlurredSample>();
    sample.anchor = {Anchor::BothSides, Anchor::BothSides};
    // Makes the three sprites that the inherited view works with. They have to be assigned before
    // the sample starts, since its start already reaches for the blurred one.
    const auto add = [&]() -> Sprite& {
        auto& sprite = sample.Object().AddChild("Picture").Add<Sprite>();
        sprite.color = {1, 1, 1, 1};
        return sprite;
    };
    sample.sprite1 = &add();
    sample.sprite2 = &add();
    sample.blurImageSprite = &add();
}

// Works for picture types that have an imageSprite and can be initialized with a provider and an
// id. The sprite is assigned before Initialize, so there is somewhere to show what comes.
template <class Picture>
void AddGalleryPicture(SceneObject& page, Vector2 place, const std::string& caption) {
    SceneObject& object = AddFrame(page, place, {kFrame, kFrame}, caption).Object().AddChild("Picture");
    auto& picture = object.Add<Picture>();
    picture.anchor = {Anchor::BothSides, Anchor::BothSides};
    picture.imageSprite = &object.AddChild("Sprite").Add<Sprite>();
    picture.imageSprite->color = {1, 1, 1, 1};
    picture.Initialize(Global<Service::Gallery::GalleryImageProvider>(), "saturn", {});
}

}  // namespace

void BuildPicturesScene(SceneObject& root) {
    root.Add<ContentServices>();
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    SceneObject& page = root.AddChild("Page");
    page.Add<SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    AddModes(page);
    // Takes the cell beside the seventh mode, which stands alone in the third row.
    AddMediaPicture(page, {kSide + kStep, 272}, {52, 52}, 10);
    AddGalleryPicture<GalleryPicture>(page, {kSide + 2 * kStep, 272}, "by its id");
    AddGalleryPicture<NewsFeed::NewsFeedPicture>(page, {kSide, 642}, "of the news");
    AddBlurred(page, {kSide + kStep, 642});
    AddPlainPicture(page, {kSide + 2 * kStep, 642});
    // Fills the full width between the rows: it ends at 594, its captions stand at 604 and 620,
    // and the next frames begin at 642.
    AddMediaPicture(page, {kSide, 410}, {328, 184}, 16);
}

}  // namespace Tovu::Quenvar
