#pragma once

#include <functional>
#include <string>
#include <vector>

#include "common/content/markdown/InfoBlock.h"
#include "common/content/news/NewsFeedItem.h"
#include "common/content/pages/DetailBackgrounds.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/lists/ListControl.h"

namespace Tovu::Interface::NewsFeed {

using Service::NewsFeed::NewsFeedAction;
using Service::NewsFeed::NewsFeedItem;

// A host's own way to show who is behind an article. What is empty stays as it is.
struct NewsFeedCustomizer {
    std::function<std::string(const NewsFeedItem& item)> FormatCopyright;
    // The buttons of an item that has none of its own.
    std::function<std::vector<NewsFeedAction>(const NewsFeedItem& item)> Links;
};

// The text of an article: room for the picture behind it, a head with buttons, a row for each block, and the credit.
// On wide screens it is a column in the middle.
class NewsFeedDetailInfo : public ListControl {
public:
    static constexpr float kPictureAspect = 0.5625f;  // height over width

    // --- Set by a template; all but the backgrounds are children

    Engine::Ref<Button> fakeControlItem;   // the room for the picture
    Engine::Ref<Control> viewControlItem;  // the head, with the next ones in it
    Engine::Ref<SpriteText> titleControl;
    Engine::Ref<SpriteText> dateControl;
    Engine::Ref<Control> buttonsContainer;
    std::vector<Engine::Ref<Button>> buttons;
    Engine::Ref<Control> arrowControl;
    Engine::Ref<DetailBackgrounds> backgrounds;
    Engine::Template copyrightTemplate;  // a row with a text
    float columnWidth = 640;             // at most
    float spaceAroundList = 10;
    float spaceInList = 7;
    float spaceBetweenHeaderAndText = 6;
    float spaceBeforeH2 = 18;
    float spaceBeforeH3 = 16;
    bool introEnabled = true;  // the first block is set larger

    NewsFeedCustomizer customizer;

    Engine::Event<> OnTranslateClicked;

    void SetNews(const NewsFeedItem& news, bool translated);
    // How far the text has risen over the picture, from 0 to 1.
    float FakeOffset() const;

    void OnCreate() override;
    void OnLayout() override;

protected:
    int ItemCount(int section) const override;
    float GetItemSpace(int section, int index) const override;
    Control* CreateItem(int section, int index) override;
    // They stay as long as their article.
    bool WillItemDestroy(Control&, int, int) override { return false; }

private:
    Control* Row(int index) const;
    bool IsLandscape() const { return Size().x > Size().y; }
    float PictureHeight() const;
    float EndPoint() const;

    void CreateNewsBlocks(const std::string& text);
    void AddRow(InfoBlock& row, const Markdown::IBlock& block, const Markdown::IBlock* previous);
    void SetLinks(const NewsFeedItem& news);
    void SetButton(Button& button, const NewsFeedAction& action);
    void OnOpenHref(const std::string& href);

    void Arrange();
    void ArrangeHead();
    void ArrangeButtons();

    std::string newsID_;
    std::vector<Engine::Ref<InfoBlock>> infoBlockViews_;
    Engine::Ref<Control> copyrightControlItem_;
    Engine::Ref<SpriteText> copyrightText_;
    Vector2 arrangedSize_;
    bool isArranged_ = false;
    Engine::Subscription turned_;
};

}  // namespace Tovu::Interface::NewsFeed
