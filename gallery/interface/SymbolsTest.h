#pragma once

#include "common/interface/display/SpriteText.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Shows rare letters in a text, to see which of them its font has.
class SymbolsTest : public Engine::Component {
public:
    Engine::Ref<SpriteText> text;

    void OnStart() override {
        if (text) text->SetText("ԠԡԢԣԤԥԦԧԱԲԳԴԵԶԷԸԹԺԻԼԽԾԿՀՁՂՃՄՅ");
    }
};

}  // namespace Tovu::Interface
