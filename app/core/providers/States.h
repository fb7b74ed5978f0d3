#pragma once

#include <string>

#include "engine/base/Event.h"

namespace Tovu::Quenvar {

// What the person has decided about the application. Each object reads it anew; changes last from Save on.
class States {
public:
    States();
    void Save() const;

    bool IsAddressLookups = true;    // the address of a picked place is looked up
    bool IsElevationLookups = true;  // and its elevation
    bool IsQuickLocation = true;
    bool IsTrueNorth = true;  // not the magnetic one
    bool IsImperial = false;
    bool ShouldShowIntro = true;
    bool AgreePolicy = false;
    // The names of the chosen modes; empty when nobody chose.
    std::string GridMode;
    std::string UnderHorizonMode;

    // How long before an event its reminder comes, as a number in the list of choices.
    int ChosenReminder() const { return chosenReminder_; }
    void SetChosenReminder(int index);
    Engine::Event<int> ReminderStateChanged;

private:
    template <class Self, class Visit>
    static void VisitAll(Self& self, const Visit& visit);

    int chosenReminder_ = 0;
};

}  // namespace Tovu::Quenvar
