/*
 * Builds objects from template text and checks what arrives in their components, rectangles and
 * events, or which fault is reported instead. The types at the top exist for these tests: each
 * tells the engine its fields and operations through a Register function, and a Registered
 * constant makes a component class known to the markup. Text goes through ReadMarkup, then
 * ExpandTemplate for fragments and parameters, then Template::Compile. Each of these adds what it
 * can't accept to a list of Faults.
 */
#include "support/world_test.h"

namespace {

using namespace engine;

enum class Side { Left, Right };
// Chosen by the type of its argument, whose value isn't used; this is how the words for a Side are
// found.
WordList<Side> Words(Side)
{
    return WordsOf<Side>({{"left", Side::Left}, {"right", Side::Right}});
}

struct Stop {
    std::string place;
    float wait = 1;
    friend void Register(FieldsOf<Stop>& fields)
    {
        fields.Field("place", &Stop::place);
        fields.Field("wait", &Stop::wait);
    }
};

// Abstract on purpose: it is registered, yet a template that asks for one must get the same fault
// as for an unknown class.
class Vehicle : public Component {
public:
    virtual void Drive() = 0;
    friend void Register(ClassOf<Vehicle>&) {}
};
const Registered<Vehicle> s_vehicle;

class Bus : public Component {
public:
    void Honk(int times) { honks += times; }

    int seats = 4;
    Side side = Side::Left;
    std::vector<int> numbers;
    std::vector<Stop> stops;
    Ref<Object> door;
    Ref<Bus> trailer;
    Event<int> left;
    int honks = 0;

private:
    friend void Register(ClassOf<Bus>& c)
    {
        c.Field("seats", &Bus::seats);
        c.Field("side", &Bus::side);
        c.Field("numbers", &Bus::numbers);
        // Fields of a list of structs are written as child elements, one "stop" for each entry, so
        // the name is in the singular.
        c.Field("stop", &Bus::stops);
        c.Field("door", &Bus::door);
        c.Field("trailer", &Bus::trailer);
        c.Event("left", &Bus::left);
        c.Operation("Honk", &Bus::Honk);
    }
};
const Registered<Bus> s_bus;

using TemplateTest = WorldTest;

TEST_F(TemplateTest, FieldsOfEveryKindAreSetInEveryInstance)
{
    // The paths are the point here: "door" exists twice and only front/door is meant, "../trailer"
    // leads the trailer back to itself, and "/front" starts at the root.
    Object& object = Make(R"(<template name="bus"><o>
        <Bus seats="7" side="right" numbers="1, 2" door="front/door" trailer="trailer">
         <stop place="home"/><stop place="mine" wait="2.5"/>
         <left object="trailer" call="Honk"/><left object="trailer" call="Honk" with="10"/>
         <left object="front/door" active="no"/>
        </Bus>
        <o name="door"/>
        <o name="front"><o name="door"/></o>
        <o name="trailer"><Bus trailer="../trailer" door="/front"/></o>
       </o></template>)");
    Bus& bus = *object.Get<Bus>();
    EXPECT_EQ(object.Name(), "bus");
    EXPECT_EQ(bus.seats, 7);
    EXPECT_EQ(bus.side, Side::Right);
    EXPECT_EQ(bus.numbers, (std::vector{1, 2}));
    ASSERT_EQ(bus.stops.size(), 2u);
    EXPECT_EQ(bus.stops[1].place, "mine");
    // The first stop gives no wait, so the default of the struct stays.
    EXPECT_EQ(bus.stops[0].wait, 1);
    EXPECT_EQ(bus.door->Parent()->Name(), "front");
    bus.left(3);
    // The first listener passes on the event's own 3, the second its fixed 10.
    EXPECT_EQ(bus.trailer->honks, 13);
    EXPECT_FALSE(bus.door->IsActive());
}

TEST_F(TemplateTest, FragmentsTakeParametersChildrenAndEdits)
{
    Faults faults;
    // An empty seats parameter leaves the attribute out, so Bus keeps its 4. A number given by
    // "small" takes the place of the 3 that "frame" would use.
    const Fragments fragments{
        {"frame", ReadMarkup(R"(<fragment name="frame" seats="" number="3"><o size="10 20">
                                 <Bus seats="$seats" numbers="$number, 9"/>
                                 <o name="Inside"><slot/></o><o name="Title"/></o></fragment>)",
                             "frame.xml", faults)},
        {"small", ReadMarkup(R"(<template name="small"><use t="frame" number="5"/></template>)", "small.xml", faults)}};
    // Goes through two levels: Window extends "small", which uses "frame". The size given here
    // wins over 10 20, and Child lands where the slot is.
    Object& object = Make(R"(<template name="Window" extends="small" size="30 40"><o name="Child"/>
                              <edit path="Title" active="no"><Bus/></edit></template>)",
                          fragments);
    EXPECT_EQ(object.Name(), "Window");
    EXPECT_EQ(object.GetRect()->Size(), glm::vec2(30, 40));
    EXPECT_EQ(object.Get<Bus>()->seats, 4);
    EXPECT_EQ(object.Get<Bus>()->numbers, (std::vector{5, 9}));
    EXPECT_EQ(object.Find("Child")->Parent()->Name(), "Inside");
    EXPECT_FALSE(object.Find("Title")->IsActive());
    EXPECT_TRUE(object.Find("Title")->Get<Bus>());
}

TEST_F(TemplateTest, WhatATemplateCantMeanIsAFaultWithItsLine)
{
    const std::pair<const char*, const char*> cases[] = {
        {"<o>\n<Buss/></o>", "no component class Buss"},
        {"<o>\n<Vehicle/></o>", "no component class Vehicle"},
        {"<o>\n<Bus wheels='4'/></o>", "Bus has no field \"wheels\""},
        {"<o>\n<Bus seats='many'/></o>", "Bus seats: \"many\" isn't a whole number"},
        {"<o>\n<Bus side='up'/></o>", "\"up\" is none of: left, right"},
        {"<o>\n<Bus door='nowhere'/></o>", "no object \"nowhere\""},
        {"<o>\n<Bus trailer='car'/><o name='car'/></o>", "\"car\" has no Bus"},
        {"<o>\n<Bus><stop speed='1'/></Bus></o>", "stop has no field \"speed\""},
        {"<o>\n<o colour='red'/></o>", "an object has no \"colour\""},
        {"<o>\n<Image/></o>", "Image needs an object with \"at\" or \"size\""},
        {"<o>\n<o at='middle'/></o>", "no place called at=\"middle\""},
        {"<o>\n<use t='nothing'/></o>", "no fragment \"nothing\""},
        {"<o>\n<o></o>", "tag"},
        {"<o>\n<use t='dot' shade='red'/></o>", "Image color: \"red\" isn't #RRGGBB or #RRGGBBAA (in dot.xml:1)"},
        {"<o>\n<use t='dot' colour='red'/></o>", "\"dot\" takes no \"colour\", but: shade, and what an object has"},
        {"<o>\n<Bus><left object='.' call='Fly'/></Bus></o>", "the object \".\" has no operation \"Fly\""},
    };
    Faults none;
    const Fragments fragments = {
        {"dot", ReadMarkup("<fragment name='dot' shade=''><o size='9 9'><Image color='$shade'/></o></fragment>",
                           "dot.xml", none)}};
    for (const auto& [text, message] : cases) {
        SCOPED_TRACE(text);
        Faults faults;
        const std::string whole = fmt::format("<template name='t'>{}</template>", text);
        const Element read = ReadMarkup(whole, "t.xml", faults);
        // Markup that couldn't be read is not compiled, so its own fault stays the first.
        if (faults.empty())
            Template::Compile(ExpandTemplate(read, fragments, faults), faults);
        ASSERT_FALSE(faults.empty());
        EXPECT_EQ(faults[0].line, 2);
        EXPECT_NE(faults[0].message.find(message), std::string::npos) << faults[0].Text();
    }
}

TEST_F(TemplateTest, RectanglesFollowTheirParentAtOnce)
{
    Object& object = Make(R"(<template name="panel"><o size="200 100">
        <o name="corner" at="top-right" pos="-5 -5" size="20 10"/>
        <o name="inner" at="fill" margin="10"><o name="strip" at="fill-top" size="0 8"/></o></o></template>)");
    Rect& strip = *object.Find("strip")->GetRect();
    int changes = 0;
    strip.OnSizeChange({strip, [&] { ++changes; }});
    // 200 less a margin of 10 on both sides; "fill-top" adds its own width of 0 to that.
    EXPECT_EQ(strip.Size(), glm::vec2(180, 8));
    // The corner of the panel is at 100, 50 from its middle, and pos takes 5 off each.
    EXPECT_EQ(object.Find("corner")->Position(), glm::vec2(95, 45));

    object.GetRect()->SetWidth(300);
    object.GetRect()->SetWidth(300);
    EXPECT_EQ(strip.Size(), glm::vec2(280, 8));
    // The second SetWidth changes nothing and so tells nobody.
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(object.Find("corner")->Position(), glm::vec2(145, 45));

    strip.GetObject().SetPosition({0, 0});
    // Inner is 80 high, so its top edge, from which the strip is measured, lies 40 above the
    // middle.
    EXPECT_EQ(strip.AnchoredPosition(), glm::vec2(0, -40));
    object.Find("inner")->GetRect()->SetWidth(50);
    EXPECT_EQ(strip.Width(), 50);
}

} // namespace
