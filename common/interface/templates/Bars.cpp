#include "common/interface/templates/Bars.h"

#include "common/foundation/device/SafeZones.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/panels/NavigationContainer.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr float kButtonInset = 4;

// Keeps its parts clear of notches and system bars.
struct TopmostBar : NavigationBar {
    void Layout(const Control* parent) override {
        const Engine::Insets insets = GetInterfaceSafeZoneInsets();
        DesignSize.y = kTitleBarHeight + insets.top / PixelScale();
        if (LeftControl) LeftControl->BorderMin.x = kButtonInset + insets.left / PixelScale();
        if (RightControl) RightControl->BorderMax.x = kButtonInset + insets.right / PixelScale();
        NavigationBar::Layout(parent);
    }
};

Engine::Template MakeBarButton(const std::string& picture) {
    if (picture.empty()) return {};
    return [picture](SceneObject& object) {
        MakeIconButton({.picture = picture})(object);
        auto& button = *object.Get<Control>();
        button.Anchor[1] = anchor::MIN_SIDE;
        button.BorderMin = {kButtonInset, kButtonInset};
        button.BorderMax.x = kButtonInset;
    };
}

}  // namespace

Engine::Template MakeTitleBar(const TitleBarOptions& options) {
    return [options](SceneObject& object) {
        NavigationBar& bar = options.isTopmost ? object.Add<TopmostBar>() : object.Add<NavigationBar>();
        bar.Anchor = {anchor::BOTH_SIDE, anchor::MAX_SIDE};
        bar.DesignSize.y = kTitleBarHeight;
        bar.leftSpace = bar.rightSpace = 8;
        bar.leftObject = {"Left", MakeBarButton(options.left)};
        bar.rightObject = {"Right", MakeBarButton(options.right)};
        bar.centerObject = {
            "Title", [title = options.title](SceneObject& part) {
                MakeText({.text = title, .sizeTag = "SizeTitle", .alignment = SpriteText::HorizontalAlignment::Center})(
                    part);
                auto& text = *part.Get<Control>();
                text.Anchor[1] = anchor::MIN_SIDE;
                text.DesignSize.y = kTitleBarHeight;
            }};
        object.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
    };
}

Engine::Template MakeNavigationContainer() {
    return [](SceneObject& object) {
        object.SetTag(NavigationContainer::Tag);
        auto& container = object.Add<NavigationContainer>();
        container.Anchor = {anchor::BOTH_SIDE, anchor::MAX_SIDE};
        container.gradient = [](SceneObject& shadow) {
            auto& picture = shadow.Add<Sprite>();
            picture.Anchor = {anchor::BOTH_SIDE, anchor::MIN_SIDE};
            picture.DesignSize.y = 12;
            picture.textureName = "barShadow";
        };
    };
}

}  // namespace Tovu::Interface
