#include "data/loading_tips_config.h"

#include "data/columns.h"
#include "engine/app/random.h"

#include <numeric>

CLoadingTipsConfigLoader::CLoadingTipsConfigLoader()
    : CConfigTable({.szName = "LoadingTips.csv",
                    .szRowError = "加载提示配置表配置出错，id = ",
                    .szNotFound = "sLoadingTipsConfig访问了一个不存在的提示id = "})
{
    using R = sLoadingTipsConfig;
    const ColumnsOf<R> column(m_listColumn);
    column("ID", &R::nID);
    column.Text("Desc", &R::nStringDesc, &R::szStringDesc);
    column("Image", &R::szImage, eContent::Sprite);
    column("Pro", &R::nPro);
}

const sLoadingTipsConfig* CLoadingTipsConfigLoader::GetRandomConfig() const
{
    const int32_t nTotal = std::accumulate(m_listConfig.begin(), m_listConfig.end(), 0,
                                           [](int32_t nSum, const auto* pTip) { return nSum + pTip->nPro; });
    int32_t nDraw = engine::RandomLook(1, nTotal + 1);
    for (const sLoadingTipsConfig* pTip : m_listConfig) {
        if (nDraw <= pTip->nPro)
            return pTip;
        nDraw -= pTip->nPro;
    }
    return nullptr;
}

static const RegisteredLoader<CLoadingTipsConfigLoader> s_loadingTips;
