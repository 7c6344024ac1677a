/*
 * Keeps a Box2D world in line with the running bodies and colliders, moves bodies in it and tells
 * components what their triggers touch. A step carries the places of objects into the world, lets
 * it move, writes the bodies' new positions back, and then finds and tells the touches. Holders
 * and pieces tie components to the library's bodies and fixtures, each fixture points back to its
 * collider, and m_seen is the last place carried over, so what hasn't moved is skipped. Rays use
 * the same world between steps.
 */
#include "engine/physics/space.h"

#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "engine/object/world.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

#include <box2d/b2_body.h>
#include <box2d/b2_contact.h>
#include <box2d/b2_fixture.h>
#include <box2d/b2_shape.h>
#include <glm/geometric.hpp>

namespace engine {

namespace {

constexpr uint32_t HEARS = HookTriggerEnter | HookTriggerStay | HookTriggerExit;

b2Vec2 To(glm::vec2 v)
{
    return {v.x, v.y};
}

glm::vec2 From(const b2Vec2& v)
{
    return {v.x, v.y};
}

Collider& ColliderOf(b2Fixture& piece)
{
    return *reinterpret_cast<Collider*>(piece.GetUserData().pointer);
}

bool IsFinite(const Matrix& place)
{
    // One sum is enough, because an infinity or a NaN in any part makes the whole not finite.
    return std::isfinite(place.origin.x + place.origin.y + place.x.x + place.x.y + place.y.x + place.y.y);
}

// The holder stands where its object does, and is turned like it; scale is left to the shapes.
void Put(b2Body& holder, const Matrix& place)
{
    holder.SetTransform(To(place.origin), std::atan2(place.x.y, place.x.x));
    holder.SetAwake(true);
    for (b2ContactEdge* edge = holder.GetContactList(); edge; edge = edge->next)
        edge->other->SetAwake(true); // two that sleep, or stand still, aren't asked whether they touch
}

Matrix PlaceIn(const b2Body& holder, const Matrix& place)
{
    // Takes the holder's position and turn out of a place, and leaves scale in. With the holder at
    // 3 0 and turned by 90 degrees, an origin at 3 2 becomes 2 0.
    const auto turned = [&](glm::vec2 v) { return From(holder.GetLocalVector(To(v))); };
    return {turned(place.x), turned(place.y), turned(place.origin - From(holder.GetPosition()))};
}

bool IsNear(const Matrix& a, const Matrix& b)
{
    // As a holder moves, rounding shifts the place computed in it a little. An exact comparison
    // would make the shapes anew for that, and lose their contacts.
    constexpr float NEAR = 0.001f;
    const auto near = [](glm::vec2 v, glm::vec2 w) { return std::abs(v.x - w.x) + std::abs(v.y - w.y) < NEAR; };
    return near(a.x, b.x) && near(a.y, b.y) && near(a.origin, b.origin);
}

Body* BodyAbove(const Object& object)
{
    // Begins with the object itself. A body that isn't running is passed over, and the search goes
    // on above it.
    for (const Object* at = &object; at; at = at->Parent()) {
        if (Body* body = at->Get<Body>(); body && body->IsRunning())
            return body;
    }
    return nullptr;
}

bool IsHeard(const Collider& collider)
{
    const auto& components = collider.GetObject().Components();
    return std::any_of(components.begin(), components.end(),
                       [](const auto& one) { return one->GetClass().Has(HEARS) && !one->IsGone(); });
}

// Nobody hears anything before its Start; until then a touch waits.
bool IsReady(const Collider& collider)
{
    const auto& components = collider.GetObject().Components();
    return std::all_of(components.begin(), components.end(),
                       [](const auto& one) { return !one->GetClass().Has(HEARS) || one->HasStarted(); });
}

void Tell(const Collider& hearer, Collider& other, Hook hook, const char* name, void (Component::*call)(Collider&))
{
    const auto& components = hearer.GetObject().Components();
    // By index and with the size read anew, since a hook may add components to this object.
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.GetClass().Has(hook) && component.IsEnabled() && !component.IsGone())
            component.Guard(name, [&] { (component.*call)(other); });
    }
}

} // namespace

Space& Space::Get()
{
    static Space space;
    return space;
}

Space::Space()
{
    m_world.SetContactFilter(&m_filter);
    Frame().physics.Add(*this, [this] { Step(); });
}

void Space::Step()
{
    // The order matters. Turns are written to the objects first, so Follow carries them over;
    // Follow makes the holders that Move pushes; touches are looked for once everything stands
    // where it ends up.
    Turn();
    Follow();
    Move();
    FindTouches();
    TellTouches();
}

// --- What there is, and where

void Space::Follow()
{
    // Bodies before colliders: a collider takes over its body's holder, and a new body drops the
    // colliders below it, which the next loop then hangs on it.
    for (Body& body : Body::Running())
        Follow(body);
    // m_isHeard is set when a collider is hung, so a listener that came later is noticed only
    // through this count.
    const bool hasNewHearers = std::exchange(m_hearers, World::Get().TouchHearers()) != World::Get().TouchHearers();
    int running = 0;
    for (Collider& collider : Collider::Running()) {
        Follow(collider);
        running += collider.m_holder != nullptr;
        if (hasNewHearers && !collider.m_isHeard && collider.m_holder && IsHeard(collider))
            LetHear(collider);
    }
    // m_hung counts all that have a holder, running only those that also run. If 5 hang and 4 of
    // them run, one was left behind and is looked for.
    if (running != m_hung)
        DropGone();
    // Everything that runs has been visited, so a ray needs no Follow until something changes
    // again.
    m_hasNew = false;
}

void Space::LetHear(Collider& collider)
{
    collider.m_isHeard = true;
    // Pairs that the filter turned away have no contact, so the library must offer them to it once
    // more. Put then wakes the holder and what it touches.
    for (b2Fixture* piece : collider.m_pieces)
        piece->Refilter();
    Put(*collider.m_holder, collider.m_body ? collider.m_body->m_seen : collider.m_seen);
}

// What was destroyed has its last hooks, in which it is dropped, at the end of the frame; other steps may come before.
void Space::DropGone()
{
    // Gathered first, because Drop destroys the very holders and fixtures that are walked here. A
    // collider with several pieces is listed several times, and after the first Drop the others
    // find no holder.
    std::vector<Collider*> gone;
    for (b2Body* holder = m_world.GetBodyList(); holder; holder = holder->GetNext()) {
        for (b2Fixture* piece = holder->GetFixtureList(); piece; piece = piece->GetNext()) {
            if (!ColliderOf(*piece).IsRunning())
                gone.push_back(&ColliderOf(*piece));
        }
    }
    for (Collider* collider : gone)
        Drop(*collider);
}

void Space::Follow(Body& body)
{
    Object& object = body.GetObject();
    const Matrix& place = object.WorldMatrix();
    // A place that isn't finite is not carried over, and the holder stays where it last was.
    if ((body.m_holder && place == body.m_seen) || !IsFinite(place))
        return;
    body.m_seen = place;
    if (body.m_holder)
        return Put(*body.m_holder, place);

    b2BodyDef definition;
    definition.type = b2_dynamicBody;
    definition.fixedRotation = true;
    body.m_holder = m_world.CreateBody(&definition);
    Put(*body.m_holder, place);
    for (Collider* collider : object.GetAllBelow<Collider>())
        Drop(*collider); // until now they hung on another one, or on none
}

void Space::Follow(Collider& collider)
{
    const Matrix& place = collider.GetObject().WorldMatrix();
    if ((collider.m_holder && place == collider.m_seen) || !IsFinite(place))
        return;
    collider.m_seen = place;
    Body* body = BodyAbove(collider.GetObject());
    // The nearest running body is another one now, as when the object got a new parent.
    if (collider.m_holder && collider.m_body != body)
        Drop(collider);
    if (!collider.m_holder)
        Hang(collider, body);
    // Only a holder of its own is put here. A body's holder was already put when the body was
    // followed.
    if (!body)
        Put(*collider.m_holder, place);
    const Matrix inHolder = PlaceIn(*collider.m_holder, place);
    // While a collider rides on its body this place stays the same and the shapes are kept. They
    // are made anew only when it moves, turns or is scaled within its holder.
    if (collider.m_pieces.empty() || !IsNear(inHolder, collider.m_place))
        Shape(collider, inHolder);
}

// A trigger's holder is dynamic even if it never moves: the library looks at nothing between two that aren't.
void Space::Hang(Collider& collider, Body* body)
{
    collider.m_body = body;
    collider.m_isHeard = IsHeard(collider);
    ++m_hung;
    if (body) {
        collider.m_holder = body->m_holder;
        return;
    }
    b2BodyDef definition;
    definition.type = collider.IsTrigger() ? b2_dynamicBody : b2_staticBody;
    definition.fixedRotation = true;
    collider.m_holder = m_world.CreateBody(&definition);
}

void Space::Shape(Collider& collider, const Matrix& place)
{
    b2Body& holder = *collider.m_holder;
    collider.m_place = place;
    // Old pieces go first, or the collider would be there twice.
    for (b2Fixture* piece : std::exchange(collider.m_pieces, {}))
        holder.DestroyFixture(piece);
    for (const std::unique_ptr<b2Shape>& shape : collider.MakeShapes(place)) {
        b2FixtureDef definition;
        definition.shape = shape.get();
        definition.isSensor = collider.IsTrigger();
        definition.friction = 0;
        // ColliderOf reads this back, so a collider must be dropped before its memory goes.
        definition.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
        collider.m_pieces.push_back(holder.CreateFixture(&definition));
    }
    if (collider.m_body)
        collider.m_body->SetMass(collider.m_body->Mass()); // the library works it out anew with every shape
}

void Space::Drop(Collider& collider)
{
    // The fields are emptied before anything is destroyed, so a second Drop finds no holder and
    // changes no count.
    b2Body* holder = std::exchange(collider.m_holder, nullptr);
    const std::vector<b2Fixture*> pieces = std::exchange(collider.m_pieces, {});
    m_hasNew = true;
    if (!holder)
        return;
    --m_hung;
    Body* body = std::exchange(collider.m_body, nullptr);
    // The holder was its own, and the library destroys the fixtures along with it.
    if (!body)
        return m_world.DestroyBody(holder);
    for (b2Fixture* piece : pieces)
        holder->DestroyFixture(piece);
    body->SetMass(body->Mass()); // it was worked out anew here, too: as none, and nothing stops that
}

void Space::Drop(Body& body)
{
    m_hasNew = true;
    // Otherwise a body that is switched off and on again would carry out a wish from before.
    body.m_move.reset();
    body.m_turn.reset();
    if (!body.m_holder)
        return;
    // Each Drop takes all pieces of one collider off this list, so the first is asked for anew
    // until none is left.
    while (b2Fixture* piece = body.m_holder->GetFixtureList())
        Drop(ColliderOf(*piece));
    m_world.DestroyBody(std::exchange(body.m_holder, nullptr));
}

// --- Moving

// The library turns nothing by more than a quarter at once, so it isn't asked.
void Space::Turn()
{
    for (Body& body : Body::Running()) {
        // The wish is taken out whether or not it is followed. Asked at 10 degrees to turn to 90,
        // an object that something else has since turned to 20 stays at 20.
        const auto turn = std::exchange(body.m_turn, {});
        if (turn && turn->from == body.GetObject().Rotation())
            body.GetObject().SetRotation(turn->to);
    }
}

void Space::Move()
{
    constexpr float LONGEST = 1.9f; // that the library moves anything at once
    constexpr float MOST_PARTS = 100;
    constexpr float SMALL = 0.1f; // who moves no farther can't get through a wall
    float longest = 0;
    for (Body& body : Body::Running()) {
        const auto move = std::exchange(body.m_move, {});
        if (!move || !body.m_holder || move->from != body.GetObject().Position())
            continue;
        const glm::vec2 way = move->to - From(body.m_holder->GetPosition());
        longest = std::max(longest, glm::length(way));
        // The speed that covers the whole way in one step of time, if nothing is in between.
        body.m_holder->SetLinearVelocity(To(way / time::STEP));
    }
    m_world.SetContinuousPhysics(longest > SMALL);
    // A longest way of 5 gives 5 / 1.9, rounded up to 3 parts, which share the same time. With
    // nobody moving it is still 1, so that contacts are brought up to date.
    const int parts = int(std::clamp(std::ceil(longest / LONGEST), 1.0f, MOST_PARTS));
    for (int i = 0; i < parts; ++i)
        m_world.Step(time::STEP / float(parts), 6, 2);

    for (Body& body : Body::Running()) {
        if (!body.m_holder || !body.m_holder->IsAwake())
            continue;
        // A wish lasts for one step, and whoever was pushed doesn't drift on.
        body.m_holder->SetLinearVelocity({0, 0});
        const glm::vec2 position = From(body.m_holder->GetPosition());
        if (position == body.m_seen.origin)
            continue;
        body.GetObject().SetPosition(position);
        // Without this the next Follow would take the body's own move for a jump by someone else,
        // and put the holder again.
        body.m_seen = body.GetObject().WorldMatrix();
    }
}

// --- Touching

// Most triggers lie where nobody listens, over walls and over each other.
bool Space::Filter::ShouldCollide(b2Fixture* a, b2Fixture* b)
{
    if (!a->IsSensor() && !b->IsSensor())
        return true;
    const Collider& one = ColliderOf(*a);
    const Collider& other = ColliderOf(*b);
    // Answering false here means that no contact is made at all. That is why LetHear has to ask
    // again when a listener comes.
    if (&one.GetObject() == &other.GetObject() || !(one.m_isHeard || other.m_isHeard))
        return false;
    a->GetBody()->SetAwake(true);
    b->GetBody()->SetAwake(true);
    return true;
}

void Space::FindTouches()
{
    std::vector<Touch>& found = m_found;
    found.clear();
    for (b2Contact* contact = m_world.GetContactList(); contact; contact = contact->GetNext()) {
        b2Fixture& a = *contact->GetFixtureA();
        b2Fixture& b = *contact->GetFixtureB();
        if (!contact->IsTouching() || !(a.IsSensor() || b.IsSensor()))
            continue;
        Collider* one = &ColliderOf(a);
        Collider* other = &ColliderOf(b);
        // In a fixed order, so that the same two give the same number whichever the library names
        // first.
        if (one->m_number > other->m_number)
            std::swap(one, other);
        if (!one->IsRunning() || !other->IsRunning())
            continue;
        Touch& touch = found.emplace_back();
        touch.sides[0] = one;
        touch.sides[1] = other;
        // Colliders 3 and 7 become 3 in the upper half and 7 in the lower. Sorted by it, touches
        // come in the order in which their colliders were made, not in that of the library's list.
        touch.number = uint64_t(one->m_number) << 32 | other->m_number;
    }
    const auto isBefore = [](const Touch& a, const Touch& b) { return a.number < b.number; };
    const auto isSame = [](const Touch& a, const Touch& b) { return a.number == b.number; };
    std::sort(found.begin(), found.end(), isBefore);
    found.erase(std::unique(found.begin(), found.end(), isSame), found.end()); // they touch with several pieces

    // What ended in the step before goes only now, since nothing may leave the list while it is
    // told.
    std::erase_if(m_touches, [](const Touch& touch) { return touch.isOver; });
    // Each counts as over until it is found again, but keeps whom it has told.
    for (Touch& touch : m_touches)
        touch.isOver = true;
    const ptrdiff_t known = ptrdiff_t(m_touches.size());
    // With 1 and 4 known and 4 and 6 found, 1 stays over, 4 goes on and 6 is added. Only the known
    // front is searched, and its end is worked out each time because adding may move the memory.
    for (const Touch& touch : found) {
        const auto end = m_touches.begin() + known;
        const auto before = std::lower_bound(m_touches.begin(), end, touch, isBefore);
        if (before != end && isSame(*before, touch))
            before->isOver = false;
        else
            m_touches.push_back(touch);
    }
    // Both halves are sorted, the new one because found was, and the next search needs the whole
    // in order.
    std::inplace_merge(m_touches.begin(), m_touches.begin() + known, m_touches.end(), isBefore);
}

// Whoever hears may switch off and destroy everything, and nothing is taken off the list meanwhile.
void Space::TellTouches()
{
    for (Touch& touch : m_touches) {
        for (const int side : {0, 1}) {
            // The sides are told apart: one may hear at once while the other waits for its start.
            // isOver is asked each time, as a hook called earlier in this loop may have ended the
            // touch.
            if (touch.isOver || touch.told[side] || !touch.IsHeardBy(side) || !IsReady(*touch.sides[side]))
                continue;
            // Noted before the call, so that if the hook destroys one of the two, End knows to
            // tell the exit.
            touch.told[side] = true;
            Tell(*touch.sides[side], *touch.sides[1 - side], HookTriggerEnter, "OnTriggerEnter",
                 &Component::OnTriggerEnter);
        }
    }
    for (Touch& touch : m_touches) {
        for (const int side : {0, 1}) {
            if (!touch.isOver && touch.told[side] && touch.IsHeardBy(side))
                Tell(*touch.sides[side], *touch.sides[1 - side], HookTriggerStay, "OnTriggerStay",
                     &Component::OnTriggerStay);
        }
    }
    for (Touch& touch : m_touches) {
        if (touch.isOver)
            End(touch);
    }
}

bool Space::Touch::IsHeardBy(int side) const
{
    return sides[side]->m_isHeard && sides[0]->IsRunning() && sides[1]->IsRunning();
}

void Space::End(Touch& touch)
{
    touch.isOver = true;
    for (const int side : {0, 1}) {
        // Only a side that heard the enter hears the exit, and once, though End may come both from
        // Forget and from TellTouches.
        if (std::exchange(touch.told[side], false) && !touch.sides[side]->IsGone())
            Tell(*touch.sides[side], *touch.sides[1 - side], HookTriggerExit, "OnTriggerExit",
                 &Component::OnTriggerExit);
    }
}

void Space::Forget(Collider& collider)
{
    // The entries stay in the list, over and with nobody left to tell. Later passes therefore
    // don't reach into the collider, whose memory may be gone by then, and the next FindTouches
    // removes them.
    for (Touch& touch : m_touches) {
        if (touch.sides[0] == &collider || touch.sides[1] == &collider)
            End(touch);
    }
}

// --- Rays

std::vector<RayHit> Space::Cast(glm::vec2 from, glm::vec2 direction, float length)
{
    struct Collect : b2RayCastCallback, b2QueryCallback {
        std::vector<RayHit> hits;
        glm::vec2 from;
        float length;

        void Add(b2Fixture* piece, glm::vec2 point, float distance)
        {
            Collider& collider = ColliderOf(*piece);
            if (!collider.IsRunning())
                return;
            // A collider of several pieces is one hit, at the nearest of them.
            const auto known =
                std::find_if(hits.begin(), hits.end(), [&](const RayHit& hit) { return hit.collider == &collider; });
            if (known == hits.end())
                hits.push_back({&collider, distance, point});
            else if (distance < known->distance)
                *known = {&collider, distance, point};
        }
        float ReportFixture(b2Fixture* piece, const b2Vec2& point, const b2Vec2&, float part) override
        {
            // The library gives the part of the way: 0.25 of a ray of length 10 is a distance of
            // 2.5.
            Add(piece, From(point), length * part);
            return 1; // go on, as far as before
        }
        bool ReportFixture(b2Fixture* piece) override
        {
            // The query goes by bounding boxes, which are larger than the shapes, so the point
            // itself is tested.
            if (piece->TestPoint(To(from)))
                Add(piece, from, 0);
            return true;
        }
    };

    const glm::vec2 to = from + Normalized(direction) * length;
    const glm::vec2 way = to - from;
    // Written as "not greater", so that a NaN is refused too.
    if (!(length > 0) || !(glm::dot(way, way) > 0) || !std::isfinite(to.x + to.y))
        return {};
    // Colliders that came since the last step have no shapes yet, and the ray would miss them.
    if (m_hasNew)
        Follow();
    Collect collect;
    collect.from = from;
    collect.length = length;
    m_world.RayCast(&collect, To(from), To(to));
    // The ray doesn't report a shape that it begins inside of, so those around the beginning are
    // asked for separately and added at distance 0.
    m_world.QueryAABB(&collect, {To(from), To(from)});
    std::stable_sort(collect.hits.begin(), collect.hits.end(),
                     [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    return collect.hits;
}

std::vector<RayHit> CastRay(glm::vec2 from, glm::vec2 direction, float length)
{
    return Space::Get().Cast(from, direction, length);
}

} // namespace engine
