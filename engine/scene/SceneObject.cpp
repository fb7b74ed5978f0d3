/*
 * Holds the tree of objects together: which of them run, where they are and when they end.
 * Instantiate, SetParent, SetActive and Destroy go through UpdateActivity, which compares the
 * flags with running_ and passes a change on to the components and then the children. World
 * matrices are computed on demand and dropped for a whole subtree by InvalidatePlace. Destroy runs
 * the hooks at once but hands the object to the scene's graveyard, so code still running in it can
 * return.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/scene/Scene.h"

namespace Engine {

SceneObject::~SceneObject() = default;

void SceneObject::SetLayerOfSubtree(int layer) {
    layer_ = layer;
    for (const auto& child : children_) child->SetLayerOfSubtree(layer);
}

SceneObject* SceneObject::Child(int index) const {
    return index >= 0 && index < ChildCount() ? children_[static_cast<std::size_t>(index)].get() : nullptr;
}

SceneObject& SceneObject::AddChild(std::string name) {
    return Instantiate({}, std::move(name));
}

SceneObject& SceneObject::Instantiate(const Template& build, std::string name) {
    children_.push_back(std::unique_ptr<SceneObject>(new SceneObject(scene_, std::move(name))));
    SceneObject& child = *children_.back();
    child.parent_ = this;
    child.layer_ = layer_;
    ++childrenVersion_;
    if (build) {
        // Keeps the child from running while it is built, so OnCreate of its first component
        // already finds all that the template added.
        child.building_ = true;
        try {
            build(child);
        } catch (...) {
            child.Destroy();  // nothing stays of half an object
            throw;
        }
        child.building_ = false;
    }
    child.UpdateActivity();
    return child;
}

int SceneObject::IndexInParent() const {
    if (!parent_) return 0;
    const auto& siblings = parent_->children_;
    const auto self = std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get);
    return static_cast<int>(self - siblings.begin());
}

void SceneObject::SetIndexInParent(int index) {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto from = siblings.begin() + IndexInParent();
    const auto to = siblings.begin() + std::clamp(index, 0, parent_->ChildCount() - 1);
    ++parent_->childrenVersion_;
    // With A B C D, moving A to 2 gives B C A D, and moving D to 1 gives A D B C; the others keep
    // their order.
    if (from < to) {
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const {
    for (const SceneObject* object = parent_; object; object = object->parent_) {
        if (object == &ancestor) return true;
    }
    return false;
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const auto& child : children_) {
        // Siblings may share a name: if the first "Panel" has no "Title", "Panel/Title" is looked
        // for in the next one.
        if (child->name_ != name) continue;
        if (slash == path.npos) return child.get();
        if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = parent_->children_;
    const auto place = siblings.begin() + IndexInParent();
    std::unique_ptr<SceneObject> self = std::move(*place);
    siblings.erase(place);
    ++parent_->childrenVersion_;
    parent_ = nullptr;
    return self;
}

void SceneObject::SetParent(SceneObject& parent, Keep keep) {
    // The root cannot move, and a parent from the object's own subtree would close a circle.
    if (&parent == parent_ || &parent == this || parent.IsBelow(*this) || !parent_) return;
    if (keep == Keep::WorldPlacement) {
        const Matrix4x4 world = LocalToWorld();
        // Solves parent rotation * turn = present rotation. It is read before Detach, while the
        // old parents still count.
        const Quaternion turn = parent.Rotation().Inverse() * Rotation();
        // What the present parents stretch along each own axis, over what the new ones will.
        const Matrix4x4 above = parent.LocalToWorld();
        // An axis stretched to 6 in the world, under new parents that stretch it by 2, gets a
        // local scale of 3.
        const auto scale = [&](const Vector3& axis) {
            return Length(world.Direction(axis)) / Length(above.Direction(turn * axis));
        };
        // Lengths carry no sign, so mirrored axes take theirs from the old local scale.
        const Vector3 signs{scale_.x < 0 ? -1.0f : 1.0f, scale_.y < 0 ? -1.0f : 1.0f, scale_.z < 0 ? -1.0f : 1.0f};
        position_ = parent.WorldToLocal().Point(world.Translation());
        rotation_ = turn;
        scale_ = {signs.x * scale({1, 0, 0}), signs.y * scale({0, 1, 0}), signs.z * scale({0, 0, 1})};
    }
    std::unique_ptr<SceneObject> self = Detach();
    parent.children_.push_back(std::move(self));
    ++parent.childrenVersion_;
    parent_ = &parent;
    InvalidatePlace();
    UpdateActivity();
}

void SceneObject::SetActive(bool active) {
    if (active_ == active) return;
    active_ = active;
    if (parent_) UpdateActivity();
}

void SceneObject::UpdateActivity() {
    const bool running = active_ && !building_ && !destroyed_ && (!parent_ || parent_->running_);
    if (running_ == running) return;
    // Settled before any hook or child is reached, because children read it from their parent and
    // hooks may come back here.
    running_ = running;
    // Hooks may turn this object again, add components or change the children. A turn in the middle makes all its calls
    // itself; here it only ends the loops.
    for (std::size_t i = 0; running && running_ && i < components_.size(); ++i) components_[i]->Create();
    for (std::size_t i = 0; running_ == running && i < components_.size(); ++i) {
        components_[i]->SetRunning(running && components_[i]->enabled_);
    }
    for (std::size_t i = 0; running_ == running && i < children_.size();) {
        // Kept for comparison only, as the object may have left the list. Starting again from 0
        // costs little: children already up to date return at once.
        const SceneObject* child = children_[i].get();
        children_[i]->UpdateActivity();
        // One that went or moved meanwhile has shifted the others. Those that had their calls get no more.
        const bool isInPlace = i < children_.size() && children_[i].get() == child;
        i = isInPlace ? i + 1 : 0;
    }
}

void SceneObject::Attach(std::unique_ptr<Component> component, int updateOrder, bool hasUpdate, bool hasLateUpdate) {
    Component& added = *component;
    added.object_ = this;
    added.sequence_ = scene_.nextSequence_++;
    added.updateOrder_ = updateOrder;
    added.hasUpdate_ = hasUpdate;
    added.hasLateUpdate_ = hasLateUpdate;
    components_.push_back(std::move(component));
    if (parent_) ++parent_->childrenVersion_;
    if (!running_) return;
    added.Create();
    // OnCreate may have switched the object off or destroyed it, so running_ is asked again.
    if (running_ && added.enabled_) added.SetRunning(true);
}

void SceneObject::Destroy() {
    if (destroyed_ || !parent_ || scene_.root_->destroyed_) return;  // the end of the scene is everybody's
    destroyed_ = true;
    // The order matters: OnDisable reaches the whole subtree first, then EndLife calls OnDestroy,
    // and only then does the object leave its parent.
    UpdateActivity();
    EndLife();
    scene_.graveyard_.push_back(Detach());
}

void SceneObject::EndLife() {
    destroyed_ = true;
    for (std::size_t i = 0; i < components_.size(); ++i) {
        if (components_[i]->created_) Scene::Call(*components_[i], &Component::OnDestroy, "OnDestroy");
    }
    for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->EndLife();
    // Comes after the hooks of this object and of all below it, so Refs to it are released only
    // when those have run.
    for (const auto& component : components_) component->ReleaseRefs();
    ReleaseRefs();
}

void SceneObject::InvalidatePlace() {
    // A valid matrix implies valid ones above it, since LocalToWorld fills in the parents first.
    // So below an invalid object nothing is valid, and the walk can stop.
    if (!worldIsValid_) return;
    worldIsValid_ = false;
    for (const auto& child : children_) child->InvalidatePlace();
}

const Matrix4x4& SceneObject::LocalToWorld() const {
    if (!worldIsValid_) {
        const Matrix4x4 local = Matrix4x4::TRS(position_, rotation_, scale_);
        world_ = parent_ ? parent_->LocalToWorld() * local : local;
        worldIsValid_ = true;
    }
    return world_;
}

void SceneObject::SetLocalPosition(const Vector3& position) {
    if (position_ == position) return;
    position_ = position;
    InvalidatePlace();
}

void SceneObject::SetLocalRotation(const Quaternion& rotation) {
    rotation_ = rotation;
    InvalidatePlace();
}

void SceneObject::SetLocalScale(const Vector3& scale) {
    if (scale_ == scale) return;
    scale_ = scale;
    InvalidatePlace();
}

void SceneObject::SetPosition(const Vector3& world) {
    // Under a parent at x = 10 without turn or scale, world x = 12 becomes local x = 2.
    SetLocalPosition(parent_ ? parent_->WorldToLocal().Point(world) : world);
}

void SceneObject::SetRotation(const Quaternion& world) {
    SetLocalRotation(parent_ ? parent_->Rotation().Inverse() * world : world);
}

}  // namespace Engine
