#include "entity/operate_point.h"
#include "support/world_test.h"

namespace {

struct CTestRoot : COperateRoot {
    void OnClickOperate() override { ++clicks; }
    bool CanShowOperate() const override { return canShow; }
    int clicks = 0;
    bool canShow = true;
};
const engine::Registered<CTestRoot, COperateRoot> s_testRoot;

class OperatePointTest : public WorldTest {
protected:
    // One unit is 100 / 1.3 of the game's: the sign shows within 2.6, and the thing can be used within 1.3.
    static constexpr const char* THING =
        "<template name='t'><o name='Thing' pos='5 5' rotation='90'><CTestRoot/>"
        "<o name='Point'><COperatePointView m_fShowDistance='200' m_fActiveDistance='100' m_pEffectAnimator='Sign'/>"
        "<o name='Sign' pos='1 0'><Animator/></o></o></o></template>";

    engine::Object& m_thing = Make(THING);
    CTestRoot& m_root = *m_thing.Get<CTestRoot>();
    COperatePointView& m_point = *m_root.GetPointView();
};

TEST_F(OperatePointTest, KnowsWhoIsNearAndUsesItsThing)
{
    EXPECT_TRUE(m_point.IsInActiveDistance({5, 6.29f}));
    EXPECT_FALSE(m_point.IsInActiveDistance({5, 6.31f}));
    m_point.OnClick();
    EXPECT_EQ(m_root.clicks, 1);
    m_root.canShow = false;
    EXPECT_FALSE(m_point.IsCanShow());
}

// Its pictures follow the thing and never turn with it.
TEST_F(OperatePointTest, ItsSignStandsUpright)
{
    engine::Object& sign = *CPointViewMgr::Instance().GetObject().Find("Sign");
    m_point.UpdateShowState(2);
    EXPECT_NEAR(sign.Position().y, 6, 1e-4);
    EXPECT_EQ(sign.Rotation(), 0);
    m_thing.SetPosition({8, 5});
    Frames();
    EXPECT_NEAR(sign.Position().x, 8, 1e-4);
    m_root.canShow = false;
    m_point.UpdateShowState(2);
    EXPECT_FALSE(sign.IsActive());
}

TEST_F(OperatePointTest, IsListedWhileItIsThere)
{
    CPointViewMgr& all = CPointViewMgr::Instance();
    engine::Object& other = Make(THING);
    EXPECT_EQ(all.GetList().size(), 2);
    m_point.Shutdown();
    EXPECT_EQ(all.GetList(), std::vector{other.GetBelow<COperatePointView>()});
    m_point.Active();
    EXPECT_EQ(all.GetList().back(), &m_point);
    other.DestroyNow();
    m_thing.DestroyNow();
    Frames();
    EXPECT_TRUE(all.GetList().empty());
    EXPECT_EQ(all.GetObject().ChildCount(), 0) << "their signs are gone, too";
}

} // namespace
