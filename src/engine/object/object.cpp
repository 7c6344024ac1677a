/*
 * Keeps the tree of objects: who is below whom, what is active, and where everything stands.
 * Siblings form a doubly linked list, held by the parent or, for roots, by World. A move sets the
 * links right first, then marks the world matrices stale, and RefreshActive tells components last,
 * because whoever hears of a change may change the tree again. For the same reason Destroy and
 * Remove ask IsGone again after Pointers has let go. Destroyed objects leave the tree at once but
 * are handed to World, which frees them later.
 */
#include "engine/object/object.h"

#include "engine/app/guard.h"
#include "engine/app/time.h"
#include "engine/object/rect.h"
#include "engine/object/world.h"
#include "engine/ui/pointers.h"

#include <glm/trigonometric.hpp>

namespace engine {

namespace {

float InFullCircle(float degrees)
{
    if (degrees >= 0 && degrees < 360)
        return degrees;
    // fmod keeps the sign, so -90 stays -90 and becomes 270, while 725 becomes 5.
    const float rest = std::fmod(degrees, 360.0f);
    return rest < 0 ? rest + 360 : rest;
}

} // namespace

Object* Object::FindNamed(Object& object, const SharedName& name)
{
    if (object.m_name == name)
        return &object;
    for (Object& child : object.Children()) {
        if (Object* found = FindNamed(child, name))
            return found;
    }
    return nullptr;
}

Object::~Object()
{
    while (m_children.first) {
        const std::unique_ptr<Object> owned(m_children.first);
        // The list moves on before the child is freed at the end of this round. The child's own
        // destructor frees what is below it.
        m_children.first = owned->m_next;
    }
}

Object& Object::Make(std::string_view name, Object* parent)
{
    Object& made = *std::make_unique<Object>().release(); // owned by the tree, freed by World::EndFrame
    made.SetName(name);
    made.Link(parent, nullptr);
    // A new object starts with m_activeInTree false, so this raises the flag if the parent is
    // active in the tree.
    made.RefreshActive();
    return made;
}

std::string Object::Path() const
{
    return m_parent ? m_parent->Path() + '/' + Name() : Name();
}

// --- Life

void Object::Destroy()
{
    if (!IsGone())
        Pointers::Get().LetGo(*this); // who hears that may destroy it too
    // Without this second check, an object destroyed by a listener would be unlinked twice and
    // handed to World twice.
    if (IsGone())
        return;
    // Unlinking needs the parent, both to find the sibling list and for the rectangle to leave it.
    Unlink();
    Leave();
    World::Get().m_destroyed.push_back(this);
}

void Object::DestroyNow()
{
    if (IsGone())
        return;
    Destroy();
    EndHooks();
}

void Object::DestroyAfter(float seconds)
{
    World::Get().m_toDestroy.emplace_back(*this, time::Now() + seconds);
}

// Takes everything below out of lists and Refs; the tree itself stays together until it is freed.
void Object::Leave()
{
    m_activeInTree = false;
    for (const auto& component : m_components)
        component->Leave();
    DropRefs();
    for (Object& child : Children())
        child.Leave();
}

void Object::EndHooks()
{
    // The index and the size read anew keep this loop valid if a hook adds a component and the
    // vector moves. An object's own hooks end before those of its children.
    for (size_t i = 0; i < m_components.size(); ++i)
        m_components[i]->EndHooks();
    for (Object& child : Children())
        child.EndHooks();
}

void Object::SetActive(bool active)
{
    if (m_active == active || IsGone())
        return;
    m_active = active;
    // The parent's rectangle is told even when something above is inactive and RefreshActive finds
    // nothing to change.
    if (m_rect)
        m_rect->TellParent();
    RefreshActive();
}

// The flags of the whole subtree are right before anyone hears of it. Who hears may change anything, so the components to
// tell are collected first, and each is brought to the state that is right when its turn comes.
void Object::RefreshActive()
{
    std::vector<Ref<Component>>& toRefresh = World::Get().m_toRefresh;
    // The list is shared by nested calls, each working behind its own begin. If the outer call
    // holds entries 0 to 2 and a listener switches another object with two components, those
    // become 3 and 4, are told, and are cut off again before the outer call goes on.
    const size_t begin = toRefresh.size();
    const auto collect = [&](const auto& self, Object& object, bool parentActive) -> void {
        const bool active = parentActive && object.m_active;
        if (active == object.m_activeInTree)
            return; // then nothing changes below it either
        object.m_activeInTree = active;
        if (active && object.m_rect)
            object.m_rect->ListIfTop();
        for (const auto& component : object.m_components)
            toRefresh.emplace_back(*component);
        for (Object& child : object.Children())
            self(self, child, active);
    };
    collect(collect, *this, !m_parent || m_parent->m_activeInTree);
    if (!m_activeInTree)
        Pointers::Get().LetGo(*this);

    const size_t end = toRefresh.size();
    for (size_t i = begin; i < end; ++i) {
        // A component that went since it was collected gives null here and is passed over.
        if (Component* component = toRefresh[i].Get())
            World::Get().Refresh(*component);
    }
    toRefresh.resize(begin);
}

// --- Tree

bool Object::IsBelow(const Object& ancestor) const
{
    // The walk starts at the parent, so an object isn't below itself. MoveTo tests that case
    // separately.
    for (const Object* object = m_parent; object; object = object->m_parent) {
        if (object == &ancestor)
            return true;
    }
    return false;
}

Object::ChildList& Object::Siblings() const
{
    return m_parent ? m_parent->m_children : World::Get().m_roots;
}

void Object::Link(Object* parent, Object* before)
{
    m_parent = parent;
    // Siblings() goes by m_parent, so the parent must be set before. The object must not be in a
    // list already; without a before it becomes the last.
    ChildList& siblings = Siblings();
    m_next = before;
    m_previous = before ? before->m_previous : siblings.last;
    (m_previous ? m_previous->m_next : siblings.first) = this;
    (m_next ? m_next->m_previous : siblings.last) = this;
    ++siblings.count;
    if (m_rect)
        m_rect->TellParent();
}

void Object::Unlink()
{
    // The rectangle must leave while m_parent still tells which parent it has.
    if (m_rect)
        m_rect->LeaveParent();
    ChildList& siblings = Siblings();
    (m_previous ? m_previous->m_next : siblings.first) = m_next;
    (m_next ? m_next->m_previous : siblings.last) = m_previous;
    --siblings.count;
    m_parent = m_previous = m_next = nullptr;
}

// False when it stays where it was. Who hears of the move hears it from RefreshActive(), once the place is right.
bool Object::MoveTo(Object* parent)
{
    if (IsGone() || parent == m_parent)
        return false;
    if (parent == this || (parent && parent->IsBelow(*this))) {
        log::Error("{} can't become its own descendant", Name());
        return false;
    }
    // An object can't live below one that is gone, so it goes too. The false keeps callers from
    // placing it afterwards.
    if (parent && parent->IsGone()) {
        Destroy();
        return false;
    }
    Unlink();
    Link(parent, nullptr);
    MarkWorldDirty();
    return true;
}

void Object::SetParent(Object* parent)
{
    if (!MoveTo(parent))
        return;
    if (m_rect)
        m_rect->Place();
    RefreshActive();
}

void Object::SetParentKeepWorldPlace(Object* parent)
{
    // World values have to be read before the move, which changes what they are computed from.
    const glm::vec2 position = Position();
    const float rotation = Rotation();
    const glm::vec2 scale = Scale();
    if (!MoveTo(parent))
        return;
    if (m_rect)
        m_rect->Place();
    // A world scale of 6 below a parent of scale 2 needs a local scale of 3. Where the parent's
    // scale is 0 nothing can be divided, and the world scale is taken as the local one.
    const glm::vec2 outer = m_parent ? m_parent->Scale() : glm::vec2(1);
    SetLocalScale({outer.x ? scale.x / outer.x : scale.x, outer.y ? scale.y / outer.y : scale.y});
    SetRotation(rotation);
    SetPosition(position);
    RefreshActive();
}

int Object::SiblingIndex() const
{
    int index = 0;
    for (const Object* object = m_previous; object; object = object->m_previous)
        ++index;
    return index;
}

void Object::SetSiblingIndex(int index)
{
    if (IsGone())
        return;
    // Unlink clears the parent, so it is kept and put back for Siblings() to find the right list.
    Object* parent = m_parent;
    Unlink();
    m_parent = parent;
    // The index counts the siblings without this object. Moving A to 1 in A, B, C leaves B, C,
    // finds C and gives B, A, C. An index below 0 means first, one past the end means last.
    Object* before = Siblings().first;
    for (; before && index > 0; --index)
        before = before->m_next;
    Link(parent, before);
}

Object* Object::Child(int index) const
{
    Object* child = index < 0 ? nullptr : m_children.first;
    for (; child && index > 0; --index)
        child = child->m_next;
    return child;
}

Object* Object::Find(std::string_view name, Need need)
{
    Object* found = FindNamed(*this, SharedName(name));
    if (!found && need == Need::Required)
        World::Get().RecordMissing(fmt::format("{} has no {}", Path(), name));
    return found;
}

Object* Object::FindPath(std::string_view path, Need need)
{
    // Unlike Find, this begins below the object, not with it, and an empty path gives the object
    // itself. The first match of each name is final: if it lacks the next name, a later namesake
    // isn't tried.
    Object* object = this;
    for (size_t begin = 0; object && begin < path.size();) {
        const size_t end = std::min(path.find('/', begin), path.size());
        const SharedName name(path.substr(begin, end - begin));
        Object* found = nullptr;
        for (Object& child : object->Children()) {
            if ((found = FindNamed(child, name)))
                break;
        }
        object = found;
        begin = end + 1;
    }
    if (!object && need == Need::Required)
        World::Get().RecordMissing(fmt::format("{} has no {}", Path(), path));
    return object;
}

Object* Object::FindRoot(std::string_view name)
{
    for (Object& root : World::Get().Roots()) {
        if (root.Name() == name)
            return &root;
    }
    return nullptr;
}

// --- Components

void Object::RecordMissing(const Class& type) const
{
    World::Get().RecordMissing(fmt::format("{} has no {}", Path(), type.Name()));
}

void Object::Attach(std::unique_ptr<Component> component, const Class& type)
{
    // The rectangle comes first, so a component that needs one already finds it when it is
    // refreshed below.
    if (type.Has(HookRect) && !m_rect)
        Add<Rect>();
    Component& added = *component;
    added.m_object = this;
    added.m_class = &type;
    added.m_classIndex = type.Index();
    if (&type == &Class::Of<Rect>())
        m_rect = static_cast<Rect*>(&added);
    m_components.push_back(std::move(component));
    if (m_rect == &added) {
        m_rect->Place();
        m_rect->TellParent();
        m_rect->PlaceChildren();
    } else if (m_rect) {
        m_rect->NeedLayout();
    }
    // This comes last, when the component knows its object and class and the rectangle is placed.
    // On an inactive object it waits for RefreshActive.
    if (m_activeInTree)
        World::Get().Refresh(added);
}

void Object::Remove(Component& component)
{
    Object& object = component.GetObject();
    const bool isRect = object.m_rect == &component;
    // The check runs before anything is changed, so a refused removal leaves the object as it was.
    for (const auto& other : object.m_components) {
        if (isRect && !other->IsGone() && other->GetClass().Has(HookRect)) {
            log::Error("{} needs its rectangle, for its {}", object.Path(), other->GetClass().Name());
            return;
        }
    }
    Pointers::Get().LetGo(component);
    if (component.IsGone())
        return;
    if (object.m_rect)
        object.m_rect->NeedLayout();
    if (isRect) {
        object.m_rect->LeaveParent();
        object.m_rect = nullptr;
        // The children's rectangles are placed anew, now that their parent has none.
        for (Object& child : object.Children()) {
            if (child.m_rect) {
                child.m_rect->Place();
                child.m_rect->TellParent();
            }
        }
    }
    component.Leave();
    component.EndHooks();
    // The component still stands in m_components, so loops over them aren't disturbed. Get,
    // CollectBelow and Call pass over it because it is gone.
    World::Get().m_withRemoved.emplace_back(object);
}

bool Object::Call(std::string_view operation, std::string_view argument, Need need)
{
    for (const auto& component : m_components) {
        const Operation* found = component->IsGone() ? nullptr : component->GetClass().FindOperation(operation);
        if (!found)
            continue;
        component->Guard(operation, [&] { found->call(*component, argument); });
        // Returning at once matters: the operation may have added components, and the loop's
        // iterator would no longer hold.
        return true;
    }
    if (need == Need::Required)
        log::Error("{} has no operation {}", Path(), operation);
    return false;
}

// --- Place

void Object::SetLocalPosition(glm::vec2 position)
{
    if (position == m_position)
        return;
    m_position = position;
    MarkWorldDirty();
    if (m_rect)
        m_rect->FollowPosition();
}

void Object::SetLocalRotation(float degrees)
{
    m_rotation = InFullCircle(degrees);
    MarkWorldDirty();
}

void Object::SetLocalScale(glm::vec2 scale)
{
    m_scale = scale;
    MarkWorldDirty();
}

void Object::SetLocalPlace(glm::vec2 position, float degrees, glm::vec2 scale)
{
    m_rotation = InFullCircle(degrees);
    m_scale = scale;
    // Rotation and scale are marked here because SetLocalPosition returns early when the position
    // is the same. The position goes last, so the rectangle follows it with the other two already
    // set.
    MarkWorldDirty();
    SetLocalPosition(position);
}

float Object::Rotation() const
{
    if (!m_parent)
        return m_rotation;
    // Below a mirrored parent turned by 30, a local 20 gives 10 instead of 50. SetRotation
    // reverses this: 10 - 30 is -20, and its negative is the local 20.
    return InFullCircle(m_parent->Rotation() + (m_parent->IsMirrored() ? -m_rotation : m_rotation));
}

glm::vec2 Object::Scale() const
{
    // The scales are multiplied axis by axis, whatever rotations lie between: (2, 1) above (3, 1)
    // gives (6, 1).
    glm::vec2 scale = m_scale;
    for (const Object* object = m_parent; object; object = object->m_parent)
        scale *= object->m_scale;
    return scale;
}

void Object::SetPosition(glm::vec2 position)
{
    // A parent squeezed flat has the identity as its inverse, so the world position is then taken
    // as the local one.
    SetLocalPosition(m_parent ? m_parent->WorldMatrix().Inverse().Point(position) : position);
}

void Object::SetRotation(float degrees)
{
    if (!m_parent)
        return SetLocalRotation(degrees);
    const float turned = degrees - m_parent->Rotation();
    SetLocalRotation(m_parent->IsMirrored() ? -turned : turned);
}

const Matrix& Object::WorldMatrix() const
{
    // Computed only when asked for. The parent's matrix is brought up to date first, so a clean
    // object has only clean ancestors, and MarkWorldDirty relies on that when it stops at a dirty
    // one.
    if (m_worldDirty) {
        const Matrix local = Matrix::From(m_position, m_rotation, m_scale);
        m_world = m_parent ? m_parent->WorldMatrix() * local : local;
        m_worldDirty = false;
    }
    return m_world;
}

// What is dirty has only dirty things below it, so the walk stops there.
void Object::MarkWorldDirty()
{
    if (m_worldDirty)
        return;
    m_worldDirty = true;
    for (Object& child : Children())
        child.MarkWorldDirty();
}

} // namespace engine
