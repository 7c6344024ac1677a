#pragma once

#include "engine/app/frame.h"
#include "engine/app/log.h"
#include "engine/object/template.h"
#include "engine/object/world.h"

#include <gtest/gtest.h>

// A test with an empty world on the stepped clock, and the log to read.
class WorldTest : public testing::Test {
protected:
    ~WorldTest() override { engine::World::Get().Clear(); }

    void Frames(int count = 1)
    {
        for (int i = 0; i < count; ++i)
            engine::RunFrame(1 / 60.0f);
    }
    void Seconds(float seconds) { Frames(int(std::lround(seconds * 60))); }

    // An instance of a template's text; its faults fail the test.
    engine::Object& Make(std::string_view xml, const engine::Fragments& fragments = {})
    {
        engine::Faults faults;
        const engine::Element element =
            engine::ExpandTemplate(engine::ReadMarkup(xml, "test", faults), fragments, faults);
        const auto compiled = engine::Template::Compile(element, faults);
        for (const engine::Fault& fault : faults)
            ADD_FAILURE() << fault.Text();
        return compiled->Instantiate();
    }

    engine::log::Recorder m_log;
};
