#pragma once

#include "app/timeline/TimeLine.h"
#include "sky/model/search/TimeManager.h"

namespace Tovu::Quenvar {

// Figures of a time line, and a clock of its own that runs by periods of the line.
class TimeLineTest : public Engine::Component {
public:
    Engine::Ref<UI::TimeLine> timeLine;

    void OnUpdate() override;

private:
    Sky::TimeManager time_;
};

}  // namespace Tovu::Quenvar
