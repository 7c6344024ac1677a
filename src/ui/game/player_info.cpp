#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/files/asset_mgr.h"
#include "core/game_config.h"
#include "core/ui/ui_img_prop.h"
#include "core/ui/ui_mgr.h"
#include "engine/object/register.h"
#include "engine/tween/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "entity/played.h"

namespace {

float PartOf(int32_t nValue, int32_t nMax)
{
    return nMax > 0 ? float(nValue) / float(nMax) : 0;
}

// A bar that has its value already costs nothing.
void Slide(engine::Slider& slider, float fPart)
{
    constexpr float SECONDS = 0.2f;
    engine::KillTweens(slider.GetObject(), engine::TweenKind::SliderValue);
    if (slider.Value() != fPart)
        engine::TweenTo(slider.GetObject(), engine::TweenKind::SliderValue, fPart, SECONDS);
}

// What the template's tween does, as long as it is asked to.
void Beat(engine::Object& object, bool bBeats)
{
    auto* pBeat = object.Get<engine::Tween>();
    if (pBeat->IsPlaying() == bBeats)
        return;
    pBeat->Kill();
    object.SetLocalScale({1, 1});
    if (bBeats)
        pBeat->Play();
}

} // namespace

// Upper left: health and food of whoever is in the player's hands. What is low shows in another colour, and its plus, which
// leads to what helps, beats. The head opens the bag.
class CUIPlayerInfo : public engine::Component {
public:
    void OnCreated() override
    {
        OnAny<eMSG::Game_Director_Active, eMSG::Game_Character_HP_Change, eMSG::Game_Character_Hungry_Change,
              eMSG::Game_Character_ChangeCurCharacter>(*this, &CUIPlayerInfo::UpdateCurCharacterInfo);
        OnClick("Img_Head", CUIDefine::UI_Game_Character);
        OnClick("Bt_UseMaterielHP", CUIDefine::UI_Game_UseMaterielHP);
        OnClick("Bt_UseMaterielHungry", CUIDefine::UI_Game_UseMaterielHungry);
    }

private:
    void OnClick(std::string_view szButton, CUIDefine::eUIWnd eWnd)
    {
        OnButtonClick(GetObject().Find(szButton)->Get<engine::Button>(),
                      {*this, [eWnd] { CUIMgr::GetInstance().ShowWnd(eWnd); }});
    }
    void UpdateCurCharacterInfo()
    {
        const CCharacter* pCharacter = Played::Character();
        if (!pCharacter)
            return;
        GetObject()
            .Find("Img_Head")
            ->Get<engine::Image>()
            ->SetSprite(CAssetMgr::Load<engine::Sprite>(pCharacter->GetConfig().szIcon_Input));
        if (const auto* pLife = pCharacter->GetPart<CLifePart>())
            ShowProp("Hungry", pLife->GetCurHungry(), pLife->GetMaxHungry(), DGameConfig::nHungryLow);
        if (const auto* pFight = pCharacter->GetPart<CFightPart>())
            ShowProp("HP", pFight->GetCurHP(), pFight->GetMaxHP(), DGameConfig::nHpLow);
    }
    void ShowProp(std::string_view szProp, int32_t nValue, int32_t nMax, int32_t nLow)
    {
        using Prop = CUIDefine::sImgProp;
        engine::Object& panel = *GetObject().Find(fmt::format("Panel_Prop_{}", szProp));
        auto* pSlider = panel.Find(fmt::format("Slider_{}", szProp))->Get<engine::Slider>();
        const bool bLow = nValue <= nLow;
        Slide(*pSlider, PartOf(nValue, nMax));
        pSlider->GetObject().Find("Fill")->Get<engine::Image>()->SetColor(bLow ? Prop::hpBarLowColor
                                                                               : Prop::hpBarNormalColor);
        panel.Find("Lb_PropText")->Get<engine::Text>()->SetText(fmt::format("{}/{}", nValue, nMax));
        engine::Object& add = *panel.Find("Img_Add");
        add.Get<engine::Image>()->SetColor(bLow ? engine::Rgb(0xF4C753) : engine::Color::White);
        Beat(add, bLow);
    }
};
static const engine::Registered<CUIPlayerInfo> s_playerInfo;

// The health of the same one, at the figure's feet.
class CPlayerHPBar : public engine::Component {
public:
    void OnStart() override
    {
        OnAny<eMSG::Game_Character_Enter_Scene, eMSG::Game_Character_HP_Change,
              eMSG::Game_Character_ChangeCurCharacter>(*this, &CPlayerHPBar::UpdateHP);
        UpdateHP();
    }

private:
    void UpdateHP()
    {
        if (const auto* pFight = Played::CharacterPart<CFightPart>())
            Slide(*GetObject().Get<engine::Slider>(), PartOf(pFight->GetCurHP(), pFight->GetMaxHP()));
    }
};
static const engine::Registered<CPlayerHPBar> s_hpBar;

// The breath. It changes all the time, and nobody tells.
class CPlayerEnergy : public engine::Component {
public:
    void OnFrame() override
    {
        if (const auto* pLife = Played::CharacterPart<CLifePart>())
            GetObject().Get<engine::Slider>()->SetValue(PartOf(pLife->GetCurEnergy(), pLife->GetMaxEnergy()));
    }
};
static const engine::Registered<CPlayerEnergy> s_energy;
