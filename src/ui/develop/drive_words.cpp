#include "core/ui/ui_mgr.h"
#include "engine/app/script.h"
#include "engine/object/template.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"

// What ./drive can do besides what the engine knows:
//
//   window NAME            opens a window, by its name in core/ui/ui_define.h
//   stand X Y              puts the player there
//   gm BUTTON VALUES…      an order of the developers' console, with what stands in the inputs beside its button
//   arm ITEM [AMMO]        puts it into the player's hand, out of the pack, and loads it
//   arena TEMPLATE X Y     takes the player into an arena, in place of the place that is shown
//
// `gm Bt_Scene 4 4` leads into the Steepwood, `gm Bt_AddGoods 110001 3` fills the bag.
namespace {

void OpenWindow(const std::string& name)
{
    const auto eWnd = CUIDefine::FindWnd(name);
    if (!eWnd || !CUIMgr::GetInstance().ShowWnd(*eWnd))
        throw std::runtime_error("it doesn't open");
}

void Order(std::istream& rest)
{
    std::string button, value;
    rest >> button;
    OpenWindow("UI_Game_GM");
    engine::Object* pButton = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_GM)->GetNode(button);
    if (!pButton)
        throw std::runtime_error("there is no such order");
    for (engine::InputField* pInput : pButton->Parent()->GetAllBelow<engine::InputField>())
        pInput->SetContent(rest >> value ? value : "");
    pButton->Get<engine::Button>()->clicked();
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_GM);
}

void Arm(std::istream& rest)
{
    int item = 0;
    int ammo = 0;
    rest >> item >> ammo;
    auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
    auto* pPack = Played::DirectorPart<CPackPart_Director>();
    const uint64_t uUID = pPack ? pPack->GetCurrentPack().FindMateriel(item) : 0;
    if (!pEquipment || uUID == 0)
        throw std::runtime_error("it isn't in the pack");
    pEquipment->GetShortcutNode(1)->Add(uUID);
    if (ammo != 0)
        pEquipment->EquipAmmo(pPack->GetCurrentPack().FindMateriel(ammo), 1, pPack->GetCurrentPack());
    pEquipment->SetCurrentShortcut(1);
}

void EnterArena(std::istream& rest)
{
    std::string name;
    glm::vec2 v2Pos{0, 0};
    rest >> name >> v2Pos.x >> v2Pos.y;
    const auto pTemplate = engine::FindAsset<engine::Template>(name);
    if (!pTemplate || !Played::Character())
        throw std::runtime_error("there is no such arena, or nobody to enter it");
    const CGameWorld& world = *CGameWorld::Active();
    engine::Object& arena = pTemplate->Instantiate(world.GetSceneRoot());
    arena.Find("Camera")->DestroyNow();
    world.GetCurScene()->GetSceneGameObjRoot()->SetActive(false);
    Played::Character()->SetPlayerPos(v2Pos, true);
}

[[maybe_unused]] const bool s_taught = [] {
    engine::Script::Teach("window", [](std::istream& rest) {
        std::string name;
        rest >> name;
        OpenWindow(name);
    });
    engine::Script::Teach("stand", [](std::istream& rest) {
        glm::vec2 place;
        CCharacter* pCharacter = Played::Character();
        if (!(rest >> place.x >> place.y) || !pCharacter)
            throw std::runtime_error("nobody can stand there");
        pCharacter->SetPlayerPos(place, true);
    });
    engine::Script::Teach("gm", Order);
    engine::Script::Teach("arm", Arm);
    engine::Script::Teach("arena", EnterArena);
    return true;
}();

} // namespace
