#include "engine/anim/animator.h"
#include "engine/asset/assets.h"
#include "engine/draw/sprite_renderer.h"
#include "support/world_test.h"

namespace {

using namespace engine;

// What the game puts beside an animator: two callbacks, each good for one call.
class Relay : public Component {
public:
    void Hit() { Tell("hit"); }
    void End() { Tell("end"); }

    std::vector<std::string> heard;
    std::function<void()> onHit;
    std::function<void()> onEnd;

private:
    void Tell(const std::string& what)
    {
        heard.push_back(what);
        if (const auto told = std::exchange(what == "hit" ? onHit : onEnd, nullptr))
            told();
    }
    friend void Register(ClassOf<Relay>& c)
    {
        c.Operation("Hit", &Relay::Hit);
        c.Operation("End", &Relay::End);
    }
};
const Registered<Relay> s_relay;

const ArchiveEntries ASSETS = {
    {"Clip/idle",
     "<clip length='2' loop='yes'><part node='Arm' place='0 0 0 0 1 1 | 1 0 0 10 1 1 | 2 0 0 0 1 1'/></clip>"},
    {"Clip/walk", "<clip length='1' loop='yes' gait='yes'><moment at='0' name='step'/>"
                  "<part node='Arm' place='0 0 0 0 1 1 | 1 1 0 0 1 1'/></clip>"},
    {"Clip/run", "<clip length='2' loop='yes' gait='yes'><part node='Arm' place='0 0 0 0 1 1 | 2 1 0 0 1 1'/></clip>"},
    {"Clip/blow", "<clip length='0.2'><moment at='0.05' name='hit' call='Hit'/><moment at='0.2' name='end' call='End'/>"
                  "<part node='Arm' place='0 0 0 90 1 1'/>"
                  "<spell node='Glow' kind='active' active='yes' from='0.1' to='9'/></clip>"},
    {"Clip/burst", "<clip length='0.1' loop='yes'><moment at='0.02' name='hit' call='Hit'/>"
                   "<moment at='0.1' name='end' call='End'/></clip>"},
    {"Clip/dead", "<clip length='0.5' stay='yes'><part node='Arm' place='0 0 0 0 1 1 | 0.5 0 -1 0 1 1'/>"
                  "<change node='.' kind='tint' to='0 1 1 1 1 | 0.5 0.5 0.5 0.5 0'/></clip>"},
    {"Clip/hurt", "<clip length='0.1'><part node='Arm' place='0 0 0.5 0 1 1'/></clip>"},
    {"Controller/nurse", "<controller><state name='Idle' clip='hurt'/></controller>"},
    {"Controller/soldier",
     "<controller><state name='Idle' clip='idle'/><state name='Walk' clip='walk'/><state name='Run' clip='run'/>"
     "<state name='Attack' trigger='yes' clip='blow'/><state name='Fly' clip='burst'/><state name='Dead' clip='dead'/>"
     "<state name='Throw' trigger='yes'/><addition name='Hurt' clip='hurt'/></controller>"},
};

class AnimatorTest : public WorldTest {
protected:
    // What the game does for every state: all parameters are reset, then one is set.
    void Play(const char* state)
    {
        for (const char* one : {"Idle", "Walk", "Run", "Fly", "Dead"})
            m_animator.SetBool(one, false);
        m_animator.ResetTrigger("Attack");
        if (std::string_view(state) == "Attack")
            m_animator.SetTrigger(state);
        else
            m_animator.SetBool(state, true);
    }
    int Heard(const std::string& what) { return int(std::count(m_relay.heard.begin(), m_relay.heard.end(), what)); }

    Bundle m_assets{ASSETS};
    Object& m_unit = Make(
        "<template name='unit'><o><Animator controller='soldier'/><Relay/>"
        "<o name='Arm' pos='0.5 1' rotation='20'><SpriteRenderer/></o><o name='Glow' active='no'/></o></template>");
    Object& m_arm = *m_unit.Find("Arm");
    Animator& m_animator = *m_unit.Get<Animator>();
    Relay& m_relay = *m_unit.Get<Relay>();
};

TEST_F(AnimatorTest, PosesPartsFromTheirOwnPlaceAndPutsThemBack)
{
    EXPECT_EQ(m_animator.State(), "Idle");
    Seconds(1);
    EXPECT_NEAR(m_arm.LocalRotation(), 30, 0.1f);
    Play("Attack");
    Frames(8);
    EXPECT_NEAR(m_arm.LocalRotation(), 110, 0.1f);
    EXPECT_EQ(m_arm.LocalPosition(), glm::vec2(0.5f, 1));
    EXPECT_TRUE(m_unit.Find("Glow")->IsActive());
    Frames(6);
    EXPECT_EQ(m_animator.State(), "Idle");
    EXPECT_NEAR(m_arm.LocalRotation(), 20, 0.5f);
    EXPECT_FALSE(m_unit.Find("Glow")->IsActive());
}

TEST_F(AnimatorTest, JudgesItsParametersOnceAFrame)
{
    Play("Walk");
    Seconds(0.5f);
    const float time = m_animator.Time();
    Play("Idle");
    Play("Walk");
    Frames(1);
    EXPECT_GT(m_animator.Time(), time); // not begun anew
    Play("Attack");
    Play("Walk");
    Frames(3);
    EXPECT_TRUE(m_relay.heard.empty());
    EXPECT_EQ(m_animator.State(), "Walk");

    Play("Attack");
    Frames(6);
    Play("Attack"); // the second blow begins anew
    Frames(6);
    EXPECT_EQ(m_relay.heard, (std::vector<std::string>{"hit", "hit"}));
    m_relay.heard.clear();
    for (int i = 0; i < 30; ++i) {
        Play("Attack"); // whoever goes on asking sees one blow
        Frames(1);
    }
    EXPECT_EQ(m_relay.heard, (std::vector<std::string>{"hit", "end"}));
    m_relay.heard.clear();
    Play("Idle");
    Frames(1);
    m_animator.SetTrigger("Attack");
    m_animator.SetBool("Walk", true); // comes first
    Frames(1);
    m_animator.SetTrigger("Attack");
    Frames(6);
    EXPECT_EQ(m_relay.heard, std::vector<std::string>{"hit"});
    m_animator.SetTrigger("Throw"); // nothing answers to it
    Play("Idle");
    Frames(2);
    EXPECT_EQ(m_animator.State(), "Idle");
    EXPECT_EQ(m_log.Count(log::Level::Error), 0);
}

TEST_F(AnimatorTest, TellsEveryMomentInOrderHoweverLongTheFrame)
{
    Play("Attack");
    Frames(1);
    RunFrame(0.33f);
    EXPECT_EQ(m_relay.heard, (std::vector<std::string>{"hit", "end"}));
    Play("Fly");
    Frames(1);
    m_relay.heard.clear();
    RunFrame(0.25f);
    EXPECT_EQ(m_relay.heard, (std::vector<std::string>{"hit", "end", "hit", "end", "hit"}));
}

TEST_F(AnimatorTest, SpeedMakesABlowAsLongAsTheWeaponNeeds)
{
    m_animator.SetSpeed(0.2f / 0.5f); // of 0.2 s
    Play("Attack");
    Frames(30);
    EXPECT_EQ(Heard("end"), 0);
    Frames(1);
    EXPECT_EQ(Heard("end"), 1);
    m_animator.SetSpeed(1 / 0.0f);
    Play("Attack");
    Frames(2);
    EXPECT_EQ(Heard("end"), 2);
}

TEST_F(AnimatorTest, WhoHearsAMomentMayPlayDestroyOrSwitchOff)
{
    m_relay.onHit = [&] {
        Play("Walk");
        m_relay.onEnd = [] { FAIL() << "the end belongs to the old clip"; };
    };
    Play("Attack");
    Frames(1);
    RunFrame(0.3f);
    Frames(30);
    EXPECT_EQ(m_relay.heard, (std::vector<std::string>{"hit"}));

    // Paused at the blow, it ends when it goes on.
    m_relay.onEnd = nullptr;
    m_relay.onHit = [&] { m_animator.SetEnabled(false); };
    Play("Attack");
    Frames(1);
    RunFrame(0.3f);
    Frames(10);
    EXPECT_EQ(Heard("end"), 0);
    m_animator.SetEnabled(true);
    Frames(1);
    EXPECT_EQ(Heard("end"), 1);

    m_relay.onHit = [&] { m_unit.DestroyNow(); };
    Play("Attack");
    const Ref<Object> unit = m_unit;
    Seconds(0.5f);
    EXPECT_FALSE(unit);
}

TEST_F(AnimatorTest, SwitchedOffItStandsStillAndKeepsWhatItIsTold)
{
    Play("Walk");
    Seconds(0.5f);
    const glm::vec2 place = m_arm.LocalPosition();
    m_unit.SetActive(false);
    Play("Attack");
    Seconds(1);
    EXPECT_EQ(m_arm.LocalPosition(), place);
    EXPECT_TRUE(m_relay.heard.empty());
    m_unit.SetActive(true);
    Seconds(0.3f);
    EXPECT_EQ(m_relay.heard, (std::vector<std::string>{"hit", "end"}));
}

TEST_F(AnimatorTest, KeepsStepFromWalkToRunAndLaysABlowTakenOnTop)
{
    Play("Walk");
    Seconds(0.51f);
    Play("Run");
    Frames(1);
    EXPECT_NEAR(m_animator.Time(), 1, 0.05f);
    const float height = m_arm.LocalPosition().y;
    m_animator.Play("Hurt");
    Frames(2);
    EXPECT_NEAR(m_arm.LocalPosition().y, height + 0.5f, 1e-4f);
    Frames(8);
    EXPECT_NEAR(m_arm.LocalPosition().y, height, 1e-4f);
}

TEST_F(AnimatorTest, WhoIsStruckShowsItWhileThePictureStandsStill)
{
    Play("Walk");
    Seconds(0.2f);
    const glm::vec2 before = m_arm.LocalPosition();
    m_animator.Play("Hurt");
    m_animator.HoldPicture(0.05f);
    const glm::vec2 struck = m_arm.LocalPosition();
    EXPECT_GT(struck.y, before.y + 0.1f);
    Frames(2);
    EXPECT_EQ(m_arm.LocalPosition(), struck);
    Seconds(0.3f);
    EXPECT_NEAR(m_arm.LocalPosition().y, before.y, 1e-4f);
    EXPECT_NE(m_arm.LocalPosition().x, before.x);
}

TEST_F(AnimatorTest, AnotherControllerBeginsAnewFromTheTemplatesPlaces)
{
    Play("Dead");
    Seconds(1);
    m_animator.SetController(FindAsset<Controller>("nurse"));
    EXPECT_EQ(m_animator.State(), "Idle");
    Frames(2);
    EXPECT_EQ(m_arm.LocalPosition(), glm::vec2(0.5f, 1.5f));
    EXPECT_EQ(m_arm.Get<SpriteRenderer>()->Tint(), Color::White);
    m_animator.SetController(FindAsset<Controller>("soldier"));
    Frames(2);
    EXPECT_EQ(m_animator.State(), "Idle");
    EXPECT_EQ(m_arm.LocalPosition(), glm::vec2(0.5f, 1));
}

TEST_F(AnimatorTest, LeavesAPartToAnAnimatorOfItsOwn)
{
    Object& walker =
        Make("<template name='walker'><o><Animator controller='soldier'/>"
             "<o name='Legs'><Animator controller='soldier' enabled='no'/><o name='Arm'/></o></o></template>");
    const Object& foot = *walker.Find("Arm");
    Animator& legs = *walker.Find("Legs")->Get<Animator>();
    walker.Get<Animator>()->SetBool("Walk", true);
    Seconds(0.5f);
    EXPECT_NEAR(foot.LocalPosition().x, 0.5f, 0.02f);
    legs.SetBool("Dead", true);
    legs.SetEnabled(true);
    Seconds(0.6f);
    EXPECT_EQ(foot.LocalPosition(), glm::vec2(0, -1));
    legs.SetEnabled(false);
    Frames(1);
    EXPECT_EQ(foot.LocalPosition().y, 0);
}

TEST_F(AnimatorTest, AStayingClipHoldsItsEndUntilSomethingElseIsAskedFor)
{
    const auto& picture = *m_arm.Get<SpriteRenderer>();
    Play("Dead");
    Seconds(3);
    EXPECT_EQ(m_arm.LocalPosition(), glm::vec2(0.5f, 0));
    EXPECT_EQ(picture.Tint(), (Color{0.5f, 0.5f, 0.5f, 0}));
    Play("Idle");
    Frames(2);
    EXPECT_EQ(m_arm.LocalPosition(), glm::vec2(0.5f, 1));
    EXPECT_EQ(picture.Tint(), Color::White);
}

} // namespace
