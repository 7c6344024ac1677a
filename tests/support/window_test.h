#pragma once

#include "core/ui/layout.h"
#include "engine/app/dump.h"
#include "engine/app/hands.h"
#include "engine/app/input.h"
#include "engine/draw/font.h"
#include "engine/draw/screen.h"
#include "engine/object/rect.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"
#include "support/game_test.h"
#include "support/http_server.h"

// A test with a screen, a finger and the keys.
class WindowTest : public GameTest {
protected:
    explicit WindowTest(const std::vector<std::string>& templates = {}) : GameTest(templates)
    {
        engine::Screen::SetSize({1334, 750});
        engine::Pointers::Get().Reset();
        engine::Font::SetDefault(m_font.get());
        PlayWith(engine::input::MOUSE);
    }

    // From now on taps are a finger's, or clicks.
    void PlayWith(int pointer)
    {
        m_pointer = pointer;
        engine::input::BeginByTouch(pointer != engine::input::MOUSE);
    }

    // See FindShown for the path.
    static bool IsSeen(std::string_view path) { return engine::FindSeen(path); }
    static std::string TextOf(std::string_view path)
    {
        const engine::Object* object = engine::FindShown(path);
        return object ? engine::ShownText(*object) : "";
    }
    // In the language of the test.
    static std::string TextOf(int32_t id) { return CLanguageMgr::Instance().GetString(id); }

    // Frames go by until it holds: for what other threads and sockets have a part in.
    bool Until(const std::function<bool()>& condition)
    {
        return test::RunPostedUntil([&] {
            Frames();
            return condition();
        });
    }

    // Whatever lies on top at the object's middle gets it.
    void Tap(std::string_view path)
    {
        const engine::Object* object = engine::FindSeen(path);
        ASSERT_TRUE(object) << path;
        TapAt(engine::Canvas::MiddleOf(*object));
    }
    void TapAt(glm::vec2 pixel)
    {
        engine::Pointers::Get().Reset(); // no two taps are a double click
        TapAgainAt(pixel);
    }
    // Right after a tap there: a double click.
    void TapAgainAt(glm::vec2 pixel)
    {
        engine::input::Push(engine::input::PointerInput{engine::input::PointerInput::Down, m_pointer, pixel});
        engine::input::Push(engine::input::PointerInput{engine::input::PointerInput::Up, m_pointer, pixel});
        Frames();
    }
    void Type(std::string_view field, const std::string& text)
    {
        Tap(field);
        engine::input::Push(engine::input::TextInput{text});
        Frames();
    }
    void Press(engine::input::Key key)
    {
        engine::input::Push(engine::input::KeyInput{key});
        Frames();
    }

    int m_pointer = engine::input::MOUSE;
    const std::unique_ptr<engine::Font> m_font = engine::Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
};
