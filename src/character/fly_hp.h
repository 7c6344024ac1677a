#pragma once

#include "engine/object/object.h"
#include "engine/ui/text.h"

#include <glm/vec2.hpp>

// A number that jumps out of somebody who was hit, falls and fades; or rises slowly, when he was healed.
//
//   CUIFlyHP::Show({.v2StartPos = v2Pos, .eDir = CUIFlyHP::eFlyDir::Left, .szText = "12"});
class CUIFlyHP : public engine::Component {
public:
    enum class eFlyDir { Left = 0, Right = 1, Up = 2 };
    enum class eViewType { Reduce = 0, Weak = 1 /* it hardly went in */, Health = 2 };

    struct sFlyData {
        glm::vec2 v2StartPos{0, 0};
        eFlyDir eDir = eFlyDir::Left;
        eViewType eView = eViewType::Reduce;
        glm::vec2 v2Gap{0, 0}; // from the start, in the direction of the flight
        float fBeside = 0.85f; // and so much further to the side, so that it rises over no face and no bar
        std::string szText;
        bool bIsCrit = false;
        bool bBigText = false;
    };
    // Over the place that is shown.
    static void Show(const sFlyData& data);

    void OnFrame() override;

private:
    friend void Register(engine::ClassOf<CUIFlyHP>&);

    void Create(const sFlyData& data);
    void Fade(float fDelay, float fTime);

    engine::Ref<engine::Text> m_pText;
    engine::Ref<engine::Object> m_pImg_Cirt; // the star behind a critical hit
    eViewType m_eView = eViewType::Reduce;
    bool m_bIsCrit = false;
    glm::vec2 m_v2Speed{0, 0};
    bool m_bActiveFade = false;
};

// A kill that counted for something: an icon, which may be missing, and how far it has come.
class CUIFlyAchieve {
public:
    static void Show(glm::vec2 v2StartPos, std::string_view szIcon, std::string_view szText);
};
