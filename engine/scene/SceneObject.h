#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/math/Matrix.h"
#include "engine/scene/Component.h"

namespace Engine {

class SceneObject;

// A template fills an object with children and components. It is an ordinary function, so a copy is just another call.
using Template = std::function<void(SceneObject&)>;

enum class Keep { LocalPlacement, WorldPlacement };

// A node of the scene: a name, a place, children and components. It owns both; everyone else holds a Ref.
class SceneObject final : public Referable {
public:
    ~SceneObject();

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }

    // The number of a render layer (LayerByName); a new child takes its parent's.
    int Layer() const { return layer_; }
    void SetLayer(int layer) { layer_ = layer; }
    void SetLayerOfSubtree(int layer);

    // --- The tree

    SceneObject* Parent() const { return parent_; }
    void SetParent(SceneObject& parent, Keep keep = Keep::LocalPlacement);
    int ChildCount() const { return static_cast<int>(children_.size()); }
    // Null beyond the end, so that a loop survives children that vanish meanwhile.
    SceneObject* Child(int index) const;
    SceneObject& AddChild(std::string name);
    // Changes whenever a child comes, goes, moves in the order or gets a component: whoever keeps a list of what it
    // found on the children looks here.
    unsigned ChildrenVersion() const { return childrenVersion_; }
    int IndexInParent() const;
    void SetIndexInParent(int index);
    bool IsBelow(const SceneObject& ancestor) const;

    // Below this object by names, "panel/title/text"; inactive ones included.
    SceneObject* Find(std::string_view path) const;

    // Runs the template on a new inactive child and activates it, unless the template turned it off: all values are set
    // before the first OnCreate. What the template throws goes on to the caller, and the child goes.
    SceneObject& Instantiate(const Template& build, std::string name);

    // --- Activity

    bool IsActive() const { return active_; }
    bool IsActiveInHierarchy() const { return running_; }
    void SetActive(bool active);

    // Deactivates at once; every Ref into the subtree reads as empty at once; the memory goes at the end of the frame.
    void Destroy();

    // --- Components

    template <std::derived_from<Component> T, class... Args>
    T& Add(Args&&... args) {
        auto component = std::make_unique<T>(std::forward<Args>(args)...);
        T& result = *component;
        Attach(std::move(component), Detail::UpdateOrderOf<T>(), Detail::HasUpdate<T>(), Detail::HasLateUpdate<T>());
        return result;
    }

    // The first component of a class, of a class derived from it, or with an interface.
    template <class T>
    T* Get() const {
        for (const auto& component : components_) {
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    // The nearest one upward, this object first.
    template <class T>
    T* GetUpward() const {
        for (const SceneObject* object = this; object; object = object->parent_) {
            if (T* found = object->Get<T>()) return found;
        }
        return nullptr;
    }
    // The first one in this subtree, this object first, depth first; inactive ones included.
    template <class T>
    T* GetBelow() const {
        if (T* found = Get<T>()) return found;
        for (const auto& child : children_) {
            if (T* found = child->GetBelow<T>()) return found;
        }
        return nullptr;
    }
    // All of them in this subtree, in the same order.
    template <class T>
    std::vector<T*> GetAllBelow() const {
        std::vector<T*> found;
        Visit([&](const SceneObject& object) {
            for (const auto& component : object.components_) {
                if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
            }
        });
        return found;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

    // Calls the visitor for this object and all below it, parents first.
    template <class F>
    void Visit(const F& visitor) const {
        visitor(*this);
        for (const auto& child : children_) child->Visit(visitor);
    }

    // --- Place

    const Vector3& LocalPosition() const { return position_; }
    const Quaternion& LocalRotation() const { return rotation_; }
    const Vector3& LocalScale() const { return scale_; }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);
    // Turns about an axis of its own.
    void Rotate(float degrees, const Vector3& axis) {
        SetLocalRotation(rotation_ * Quaternion::AngleAxis(degrees, axis));
    }

    Vector3 Position() const { return LocalToWorld().Translation(); }
    void SetPosition(const Vector3& world);
    Quaternion Rotation() const { return parent_ ? parent_->Rotation() * rotation_ : rotation_; }
    void SetRotation(const Quaternion& world);

    const Matrix4x4& LocalToWorld() const;
    Matrix4x4 WorldToLocal() const { return LocalToWorld().Inverse(); }

private:
    friend class Component;
    friend class Scene;

    SceneObject(Scene& scene, std::string name) : scene_(scene), name_(std::move(name)) {}

    void Attach(std::unique_ptr<Component> component, int updateOrder, bool hasUpdate, bool hasLateUpdate);
    // Makes the calls that a change of activity asks for, here and below.
    void UpdateActivity();
    void InvalidatePlace();
    void EndLife();
    std::unique_ptr<SceneObject> Detach();

    Scene& scene_;
    std::string name_;
    std::string tag_;
    SceneObject* parent_ = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    unsigned childrenVersion_ = 1;
    int layer_ = 0;
    bool active_ = true;
    bool running_ = false;   // active together with all above it
    bool building_ = false;  // a template still fills it
    bool destroyed_ = false;

    Vector3 position_;
    Quaternion rotation_;
    Vector3 scale_{1, 1, 1};
    mutable Matrix4x4 world_;
    // Valid only while all above it are valid, so that a change stops at the first child that is invalid already.
    mutable bool worldIsValid_ = false;
};

}  // namespace Engine
