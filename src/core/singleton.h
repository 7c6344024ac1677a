#pragma once

#include "engine/object/object.h"
#include "engine/object/world.h"

// Base of components of which there is one: made on first use, on an object of the class's name that stays when scenes
// are loaded. Once it has been destroyed there is none for the rest of the run, so that nothing comes back to life while
// the app quits.
//
//   class CAssetMgr : public CSingleton<CAssetMgr> { … };   CAssetMgr::Instance()->Create();
template <class T>
class CSingleton : public engine::Component {
public:
    static T* Instance()
    {
        engine::World& world = engine::World::Get();
        if (s_nDestroyedInRun == world.Run())
            return nullptr;
        if (!s_instance)
            s_instance = FindInScene();
        if (!s_instance) {
            engine::Object& object = engine::Object::Make(engine::Class::NameOf<T>());
            world.Keep(object);
            s_instance = object.Add<T>();
        }
        return s_instance.Get();
    }

    void OnDestroyed() override { s_nDestroyedInRun = engine::World::Get().Run(); }

private:
    static T* FindInScene()
    {
        for (engine::Object& root : engine::World::Get().Roots()) {
            if (T* found = root.GetBelow<T>())
                return found;
        }
        return nullptr;
    }

    static inline engine::Ref<T> s_instance;
    static inline int s_nDestroyedInRun = -1;
};
