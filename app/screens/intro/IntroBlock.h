#pragma once

#include <string>
#include <vector>

#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI {

// One task of the intro: a picture, a title, a description and the buttons that do it. Once it is done, a mark takes
// their place. The texts stand above the buttons, near the middle of the block.
class IntroBlock : public Interface::Control {
public:
    // What its template sets.
    Engine::Ref<Interface::SpriteText> blockTitle;
    Engine::Ref<Interface::SpriteText> blockDescription;
    Engine::Ref<Interface::Control> mainPicture;  // may be none
    Engine::Ref<Interface::Control> confirmPicture;
    Engine::Ref<Interface::Control> blockButtons;
    std::vector<Engine::Ref<Interface::Control>> buttons;  // what does the task, and another way
    bool noTemplateButtons = false;                        // the second one always shows

    bool Done() const { return isDone_; }
    void SetDone(bool done);
    bool Interactable() const { return isInteractable_; }
    void SetInteractable(bool interactable);

    void SetBlockTitle(const std::string& text);
    void SetBlockDescription(const std::string& text);
    void SetButtonCaption(const std::string& caption, std::size_t index);

    void UpdateLayout();
    // What stands above the texts ends here, in design points from the block's upper edge.
    float Top() const { return top_; }

    void OnStart() override;
    void OnLayout() override { UpdateLayout(); }

private:
    void ShowDone();
    void ShowInteractable();

    bool isDone_ = false;
    bool isInteractable_ = false;
    float top_ = 0;
};

}  // namespace Tovu::Quenvar::UI
