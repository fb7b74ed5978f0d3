/*
 * Shows a card of pictures and films that arrive bit by bit from several services. Contents asks
 * for everything once, reserves a cell for each picture before it is loaded and notes when one
 * comes; Album looks for such news on every update and then fills the card again. When the network
 * comes back and something is still lacking, Album throws the Contents away and asks anew, and
 * what is on the card stays until the new round has brought as much. Answers may come late, so the
 * callbacks hold a Ref and test it before use.
 */
#include "gallery/app/AlbumScene.h"

#include <algorithm>

#include "common/content/media/Authorization.h"
#include "common/content/media/GalleryImageProvider.h"
#include "common/content/media/MediaCategoryProvider.h"
#include "common/content/media/MediaItemDownload.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Bars.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"
#include "engine/render/Camera.h"
#include "gallery/content/ContentServices.h"
#include "gallery/guide/GuideCard.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using namespace Service::Media;
using Service::Gallery::GalleryImageProvider;
using Service::Gallery::GalleryProvider;

constexpr const char* kPicture = "saturn";
constexpr const char* kSeries = "how-to";
constexpr std::size_t kFilms = 1;  // their chapter, after that of the picture

// A server that has given no key asks for no signature.
void Play(const std::string& film) {
    const std::string link = Authorization::AuthorizingAccessToVideos(film);
    // An empty link means that nothing was signed, and the film's own address is played.
    Global<Engine::DeviceServices>().system.PlayVideo(link.empty() ? film : link);
}

// What one round of questions has brought.
class Contents : public Engine::Referable {
public:
    struct Chapter {
        std::string title;
        GuideCard::Grid grid;
        // Includes reserved cells that still have no picture; Ready() leaves them out.
        std::vector<GuideCard::Cell> cells;

        // Those whose pictures have come.
        std::vector<GuideCard::Cell> Ready() const {
            std::vector<GuideCard::Cell> ready;
            std::ranges::copy_if(cells, std::back_inserter(ready),
                                 [](const auto& cell) { return !IsNone(cell.picture); });
            return ready;
        }
    };

    // Starts three independent requests: one picture, the folders of the gallery and the series of
    // films. Their answers may come in any order, as the first two chapters have fixed places and
    // folders are appended behind them.
    explicit Contents(Service::Core::IServiceStates& states) : films_(states, kSeries) {
        MediaItemDownload::LoadMediaItem(
            kPicture, states, [self = Engine::Ref(this)](const auto&, const auto& picture) {
                if (!self || !picture.Content) return;
                self->chapters_.front().title = picture.Content->Name;
                self->AddPicture(0, *picture.Content, {.name = picture.Content->Description});
            });
        Global<GalleryProvider>().RequestGalleryFolders([self = Engine::Ref(this)](const auto& folders) {
            if (self) self->AddFolders(folders);
        });
        // Capturing this is enough here, as the subscription is a member and ends with the object.
        // It is declared after films_ and so is destroyed before it.
        filmsCame_ = films_.MediaCategoryUpdated.Subscribe([this](const MediaCategory& films) {
            // Replaces the whole chapter, so a second update doesn't add the same films again.
            chapters_[kFilms] = {.title = GuideText("HEADING_FILMS"), .grid = {.picture = {96, 54}}};
            for (const auto& film : films.MediaItemsList) {
                if (!film.Content) continue;
                AddPicture(kFilms, *film.Content,
                           {.name = film.Content->Name,
                            .note = film.Content->Description,
                            .tapped = [address = film.Content->HttpStreamPlaylist] { Play(address); }});
            }
        });
        // Only after subscribing, or an update that comes at once would be missed.
        films_.FillAllMediaCategory();
    }

    const std::vector<Chapter>& Chapters() const { return chapters_; }
    // True once at least one folder has come and every chapter has cells that all have their
    // pictures. With only the two fixed chapters, or with 4 of 5 pictures loaded, it is false and
    // a returning network leads to a new round.
    bool IsWhole() const {
        return chapters_.size() > kFilms + 1 && std::ranges::all_of(chapters_, [](const Chapter& chapter) {
                   return !chapter.cells.empty() && chapter.Ready().size() == chapter.cells.size();
               });
    }
    // Whether more has come since the last time.
    bool TakeNews() { return std::exchange(hasNews_, false); }

private:
    // Takes the folders by value, so that sorting them leaves the caller's list alone.
    void AddFolders(GalleryProvider::Folders folders) {
        std::ranges::sort(folders, {}, &Service::Gallery::GalleryFolderData::sortOrderValue);
        for (const auto& folder : folders) {
            // The index that push_back is about to fill: 2 for the first folder. Chapters are
            // never removed, so it still holds when the folder's pictures come.
            const std::size_t chapter = chapters_.size();
            chapters_.push_back({folder.name, {.narrowest = 130, .picture = {960, 540}, .isBelow = true}, {}});
            Global<GalleryProvider>().RequestGalleryFolderMedia(
                folder.id, [self = Engine::Ref(this), chapter](const GalleryProvider::Ids& ids) {
                    if (self) self->AddPictures(chapter, ids);
                });
        }
    }
    void AddPictures(std::size_t chapter, const GalleryProvider::Ids& ids) {
        for (const std::string& id : ids) {
            // Reserve runs here in the loop, not when the picture arrives, which gives the cells
            // the order of the ids.
            const auto show = [self = Engine::Ref(this), add = Reserve(chapter)](const std::string& shown,
                                                                                 const TexturePtr& texture) {
                if (self) add({.picture = LatePicture(texture), .name = self->pictures_.MediaData(shown)->Name});
            };
            pictures_.GetTextureByMediaId(id, true, show);
        }
    }
    // The largest file of a picture or a film of the media service.
    void AddPicture(std::size_t chapter, const MediaItemContent& content, const GuideCard::Cell& texts) {
        // Leaves before Reserve, as a cell that can never get a picture would keep IsWhole()
        // false.
        if (!content.Thumbnails || content.Thumbnails->empty()) return;
        Service::NewsFeed::NewsFeedProvider::Instance()->PictureProvider()->GetTexture(
            std::ranges::max(*content.Thumbnails, {}, &MediaFile::Width), content.SourceUrl,
            [add = Reserve(chapter), cell = texts](const MediaFile&, const TexturePtr& texture) mutable {
                cell.picture = LatePicture(texture);
                add(cell);
            });
    }
    // Whatever comes first, they keep their order.
    std::function<void(const GuideCard::Cell&)> Reserve(std::size_t chapter) {
        // Adds an empty cell and returns the function that fills it later. That one keeps indexes
        // instead of a reference, since both vectors may grow and move their elements meanwhile.
        // If the second of two pictures comes first, it shows alone, and the first later takes its
        // place before it.
        auto& cells = chapters_[chapter].cells;
        cells.emplace_back();
        return [self = Engine::Ref(this), chapter, place = cells.size() - 1](const GuideCard::Cell& cell) {
            if (!self || place >= self->chapters_[chapter].cells.size()) return;  // others came meanwhile
            self->chapters_[chapter].cells[place] = cell;
            self->hasNews_ = true;
        };
    }

    GalleryImageProvider pictures_;
    MediaCategoryProvider films_;
    Engine::Subscription filmsCame_;
    // The picture's chapter and, still empty, that of the films. Both exist from the start,
    // because the callbacks write to them by index.
    std::vector<Chapter> chapters_{{.grid = {.picture = {960, 540}, .isBelow = true}}, {}};
    bool hasNews_ = false;
};

class Album : public Engine::Component {
public:
    // Both are set by BuildAlbumScene and have to be there before OnStart.
    Engine::Ref<GuideCard> card;
    Engine::Ref<Interface::NavigationBar> bar;

    void OnStart() override {
        card->AddHeading(GuideText("WAITING_SERVER"));
        card->ShowFromTop();
        // Before subscribing, because the callback below uses contents_ without a test.
        Ask();
        if (auto* updates = Initializer::ServiceInitializer::Instance<Service::UpdateManager>()) {
            networkCame_ = updates->Subscribe(Service::UpdateManager::NetworkAvailable, [this] {
                if (!contents_->IsWhole()) Ask();
            });
        }
    }
    void OnUpdate() override {
        card->StayBelow(*bar);
        // Returns before TakeNews(), so the news is kept and shown once the card is let go.
        if (Global<Interface::MouseManager>().IsHeld(*card)) return;  // what is tapped stays until then
        if (contents_->TakeNews()) Show();
    }

private:
    // The old Contents goes away here, and answers still under way to it find an empty Ref and do
    // nothing. shown_ stays as it is, for Show() to compare with.
    void Ask() { contents_ = std::make_unique<Contents>(Object().Get<ContentServices>()->states); }
    // What is there stays until as much has come anew.
    void Show() {
        std::size_t count = 0;
        for (const auto& chapter : contents_->Chapters()) count += chapter.Ready().size();
        // With 12 pictures on the card, the first 3 of a new round change nothing; from the 12th
        // on it is filled again. An equal count passes too, as the contents may differ.
        if (count < shown_) return;
        shown_ = count;
        card->Clear();
        for (const auto& chapter : contents_->Chapters()) {
            const auto cells = chapter.Ready();
            // A chapter without any picture gets no heading either.
            if (cells.empty()) continue;
            card->AddHeading(chapter.title);
            card->AddCells(cells, chapter.grid);
        }
        card->ShowInPlace();
    }

    std::unique_ptr<Contents> contents_;
    std::size_t shown_ = 0;  // pictures
    Engine::Subscription networkCame_;
};

}  // namespace

void BuildAlbumScene(Engine::SceneObject& root) {
    // On the same object as Album, which looks there for its states.
    root.Add<ContentServices>();
    root.Add<Engine::Camera>().SetBackground(Global<Interface::Styles>().ColorByKey("PanelBackground"));
    root.Add<Interface::BaseInterface>();
    auto& album = root.Add<Album>();
    album.card = &root.AddChild("Card").Add<GuideCard>();
    album.bar =
        root.Instantiate(Interface::MakeTitleBar({.title = GuideText("HEADING_ALBUM"), .left = "", .isTopmost = true}),
                         "Bar")
            .Get<Interface::NavigationBar>();
    Interface::UIUtils::ChangeStyleRecursively(album.bar->Object());
}

}  // namespace Tovu::Quenvar
