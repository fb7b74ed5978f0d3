#include "common/content/pictures/PictureTemplates.h"

#include "common/content/pictures/Animators.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Interface::Media {

Engine::Template MakePicture(const PictureOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& view = object.Add<SequentialView>();
        view.anchor = {Anchor::BothSides, Anchor::BothSides};
        view.scaleMode = options.scaleMode;
        auto& picture = object.Add<MediaPicture>();
        picture.order = options.order;
        picture.autoResize = true;
        picture.tryFastLoad = true;
        auto& loader = object.Add<Loader>();
        auto& animator = object.Add<AlphaAnimator>();
        animator.view = &view;
        animator.effectTime = options.effectTime;
        for (auto* sprite : {&view.sprite1, &view.sprite2}) {
            auto& made = object.AddChild("Picture").Add<MaskedSprite>();
            made.alpha = 0;
            made.color = {1, 1, 1, 1};
            if (options.radius != 0) SetRoundMask(made, options.radius);
            loader.imageMaterial = made.material;
            *sprite = &made;
        }
    };
}

}  // namespace Tovu::Interface::Media
