#include "core/ui/head_talk.h"
#include "engine/app/random.h"
#include "engine/object/register.h"
#include "entity/played.h"
#include "parts/task_part.h"

// What the main menu has for players who want to meet others.
namespace {

// The way into the publisher's own place for players: for those who have got so far in the game.
struct CEnterHollivar : engine::Component {
    void OnStart() override
    {
        const auto* pTasks = Played::DirectorPart<CTaskPart>();
        if (pTasks && wrenEnter)
            wrenEnter->SetActive(isOpenWren && pTasks->IsFinishTask(nID));
    }

    engine::Ref<engine::Object> wrenEnter; // its button
    bool isOpenWren = false;
    int32_t nID = 0; // the task that they have finished
};
const engine::Registered<CEnterHollivar> s_hollivar("wrenEnter", &CEnterHollivar::wrenEnter, "isOpenWren",
                                                    &CEnterHollivar::isOpenWren, "nID", &CEnterHollivar::nID);

// The button of the players' chat group speaks up now and then.
struct CUIMainQQGroup : engine::Component {
    void OnCreated() override { CallRepeating("ShowTalkContent", 0, 8); }
    void ShowTalkContent()
    {
        static constexpr const char* m_arrayContent[] = {"群里聊得很火热", "点我加群"};
        auto* pHeadTalk = GetObject().GetBelow<CUIHeadTalk>();
        if (pHeadTalk && GetObject().IsActiveInTree())
            pHeadTalk->PlayImediately({.szText = m_arrayContent[engine::Random(0, 2)], .fKeepTime = 5});
    }
};
void Register(engine::ClassOf<CUIMainQQGroup>& c)
{
    c.Operation("ShowTalkContent", &CUIMainQQGroup::ShowTalkContent);
}
const engine::Registered<CUIMainQQGroup> s_group;

} // namespace
