/*
 * Builds the object of a picture that fades in: the view, the MediaPicture, its loader and its
 * animator stand together on it, and two child sprites take turns at showing textures.
 */
#include "common/content/pictures/PictureTemplates.h"

#include "common/content/pictures/Animators.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Interface::Media {

namespace {

SpriteBase& AddSprite(Engine::SceneObject& object, int radius) {
    // Starts inactive and transparent; the view's layout switches a sprite on once it has a
    // texture and some alpha.
    object.SetActive(false);
    SpriteBase* sprite = nullptr;
    if (radius == 0) {
        sprite = &object.Add<Sprite>();
    } else {
        auto& round = object.Add<MaskedSprite>();
        SetRoundMask(round, radius);
        sprite = &round;
    }
    sprite->alpha = 0;
    sprite->color = {1, 1, 1, 1};
    return *sprite;
}

}  // namespace

Engine::Template MakePicture(const PictureOptions& options) {
    // The options are captured by copy, since the template may run long after the caller's are
    // gone.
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
            SpriteBase& made = AddSprite(object.AddChild("Picture"), options.radius);
            // Showing a picture also sets the material, so the loader must hand out the sprite's
            // own one. The second child's is kept; if it is null, the loader makes a plain one.
            loader.imageMaterial = made.material;
            *sprite = &made;
        }
    };
}

}  // namespace Tovu::Interface::Media
