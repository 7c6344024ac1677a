#include "parts/fog_part.h"

#include "core/event/listen.h"
#include "core/ui/ui_img_prop.h"
#include "data/save_records.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

static const CPartMaker<CFogPart> s_maker{eEntityType::Scene};

bool CFogPart::OnCreate()
{
    const glm::vec2 v2Scene(Owner().GetConfig().fSceneWidth, Owner().GetConfig().fSceneHeight);
    m_v2Size = glm::ceil(v2Scene / FOG_GRID_UNIT_TO_WORLD);
    m_arrayGrid.resize(size_t(m_v2Size.x * m_v2Size.y));
    if (!m_arrayGrid.empty())
        m_v2Cell = v2Scene / glm::vec2(m_v2Size);
    return true;
}

bool CFogPart::Active()
{
    m_move = On<eMSG::Game_Character_MovePos>(*this, &CFogPart::OnTargetChangePos);
    return true;
}

void CFogPart::DisActive()
{
    m_move.End();
    m_pMaskTexture = nullptr;
}

bool CFogPart::IsInArrayRange(glm::ivec2 v2Grid) const
{
    return v2Grid.x >= 0 && v2Grid.y >= 0 && v2Grid.x < m_v2Size.x && v2Grid.y < m_v2Size.y;
}

float CFogPart::GetGridVisibility(glm::ivec2 v2Grid) const
{
    return IsInArrayRange(v2Grid) ? float(m_arrayGrid[Index(v2Grid)]) / 255 : 0;
}

CFogPart::eGridStatus CFogPart::GetGridStatus(glm::ivec2 v2Grid) const
{
    return GetGridVisibility(v2Grid) > 0 ? eGridStatus::Visible : eGridStatus::Invisible;
}

void CFogPart::SetGridStatus(glm::ivec2 v2Grid, eGridStatus eStatus)
{
    if (IsInArrayRange(v2Grid))
        m_arrayGrid[Index(v2Grid)] = eStatus == eGridStatus::Visible ? 255 : 0;
}

float CFogPart::GetGridAlphaAround(glm::ivec2 v2Grid, int nRange) const
{
    int nVisible = 0;
    for (int x = -nRange; x < nRange; ++x) {
        for (int y = -nRange; y < nRange; ++y)
            nVisible += GetGridStatus(v2Grid + glm::ivec2(x, y)) == eGridStatus::Visible;
    }
    return float(nVisible) / float(4 * nRange * nRange);
}

// Between the middles of the cells it goes over from one to the next.
float CFogPart::GetVisibilityAt(glm::vec2 v2Grid) const
{
    const glm::vec2 v2From = glm::floor(v2Grid - 0.5f);
    const glm::vec2 v2Part = v2Grid - 0.5f - v2From;
    const auto cell = [&](int x, int y) {
        return GetGridVisibility(glm::clamp(glm::ivec2(v2From) + glm::ivec2(x, y), glm::ivec2(0), m_v2Size - 1));
    };
    return glm::mix(glm::mix(cell(0, 0), cell(1, 0), v2Part.x), glm::mix(cell(0, 1), cell(1, 1), v2Part.x), v2Part.y);
}

// What lies a little further off clears up more: one sees where a way leads, not one's own feet.
void CFogPart::OnTargetChangePos(const glm::vec2& v2WorldPos)
{
    if (m_arrayGrid.empty() || glm::ivec2(v2WorldPos / m_v2Cell) == m_v2Old)
        return;
    m_v2Old = v2WorldPos / m_v2Cell;
    const glm::ivec2 v2Around = glm::ceil(2 * FOG_CLEAR_AROUND_CHARACTER / m_v2Cell);
    for (int x = 0; x < v2Around.x; ++x) {
        for (int y = 0; y < v2Around.y; ++y) {
            const glm::ivec2 v2Grid = (v2WorldPos - FOG_CLEAR_AROUND_CHARACTER) / m_v2Cell + glm::vec2(x, y);
            if (!IsInArrayRange(v2Grid))
                continue;
            const float fPart = glm::distance(v2WorldPos, Grid2World(v2Grid)) / FOG_CLEAR_AROUND_CHARACTER;
            uint8_t& uSeen = m_arrayGrid[Index(v2Grid)];
            uSeen = std::max(uSeen, uint8_t(std::min(fPart, 1.0f) * 255));
        }
    }
}

engine::Texture& CFogPart::GetMaskFogTexture()
{
    const glm::ivec2 v2Pixels = m_v2Size * FOG_GRID_UNIT_TO_TEXTURE;
    if (!m_pMaskTexture)
        m_pMaskTexture = std::make_unique<engine::Texture>(v2Pixels, engine::Texture::Form::Color);
    std::vector<uint8_t> listPixel;
    listPixel.reserve(size_t(v2Pixels.x * v2Pixels.y) * 4);
    for (int y = 0; y < v2Pixels.y; ++y) {
        for (int x = 0; x < v2Pixels.x; ++x) {
            const engine::Color mask = CUIDefine::sImgProp::smallmapMask;
            const float fAlpha =
                std::max(mask.a - GetVisibilityAt((glm::vec2(x, y) + 0.5f) / float(FOG_GRID_UNIT_TO_TEXTURE)), 0.0f);
            for (const float fPart : {mask.r * fAlpha, mask.g * fAlpha, mask.b * fAlpha, fAlpha})
                listPixel.push_back(uint8_t(std::lround(fPart * 255)));
        }
    }
    m_pMaskTexture->SetPixels(std::move(listPixel));
    return *m_pMaskTexture;
}

// --- Saving. How many cells there are the table says, which may have changed.

bool CFogPart::OnSetDataFromDB(const sDBEntityBase& record)
{
    const auto& arraySaved = static_cast<const sDBScene&>(record).arrayFogGrid;
    std::copy_n(arraySaved.begin(), std::min(arraySaved.size(), m_arrayGrid.size()), m_arrayGrid.begin());
    return true;
}

bool CFogPart::OnExportDataToDB(sDBEntityBase& record)
{
    static_cast<sDBScene&>(record).arrayFogGrid = m_arrayGrid;
    return true;
}
