/*
 * Loads the person's choices from the preferences when an object is made and writes them back on
 * Save. Both ways go through one list of keys and fields, so a key cannot differ between loading
 * and saving. Overloads of Read and Write pick the store's call by the type of the field.
 */
#include "app/core/providers/States.h"

#include "engine/base/Global.h"
#include "engine/files/Preferences.h"

namespace Tovu::Quenvar {
namespace {

using Engine::PreferenceStore;

// The value that the field already has goes along as the default, so a missing key leaves the
// initial value from the class.
void Read(const PreferenceStore& store, const char* key, bool& value) {
    value = store.GetBool(key, value);
}
void Read(const PreferenceStore& store, const char* key, int& value) {
    value = store.GetInt(key, value);
}
void Read(const PreferenceStore& store, const char* key, std::string& value) {
    value = store.GetString(key, value);
}

void Write(PreferenceStore& store, const char* key, bool value) {
    store.SetBool(key, value);
}
void Write(PreferenceStore& store, const char* key, int value) {
    store.SetInt(key, value);
}
void Write(PreferenceStore& store, const char* key, const std::string& value) {
    store.SetString(key, value);
}

}  // namespace

// Self is const for Save and not for the constructor. A field of a new type needs its own Read and
// Write.
template <class Self, class Visit>
void States::VisitAll(Self& self, const Visit& visit) {
    visit("AdressLookups", self.IsAddressLookups);  // stored under this spelling
    visit("ElevationLookups", self.IsElevationLookups);
    visit("QuickLocation", self.IsQuickLocation);
    visit("TrueNorth", self.IsTrueNorth);
    visit("Imperial", self.IsImperial);
    visit("ShouldShowIntro", self.ShouldShowIntro);
    visit("AgreePolicy", self.AgreePolicy);
    visit("ReminderState", self.chosenReminder_);
    visit("GridMode", self.GridMode);
    visit("UnderHorizonMode", self.UnderHorizonMode);
}

States::States() {
    const PreferenceStore& store = Engine::Global<Engine::Preferences>();
    VisitAll(*this, [&](const char* key, auto& value) { Read(store, key, value); });
}

// Writes the whole list, unchanged fields too: of two objects with different values, the one saved
// last wins.
void States::Save() const {
    PreferenceStore& store = Engine::Global<Engine::Preferences>();
    VisitAll(*this, [&](const char* key, const auto& value) { Write(store, key, value); });
    store.SaveForPerson();
}

// The field is set before the event, so a listener that asks this object gets the new index.
void States::SetChosenReminder(int index) {
    if (index == chosenReminder_) return;
    chosenReminder_ = index;
    ReminderStateChanged(index);
}

}  // namespace Tovu::Quenvar
