#include "core/platform/attribution.h"

#include "core/platform/account_util.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"

void CAttribution::Send(std::string_view szEvent, Values values)
{
    std::string szText = fmt::format("af_customer_user_id = {}", CAccountUtil::user_id());
    for (const auto& [szKey, szValue] : values)
        szText += fmt::format(", {} = {}", szKey, szValue);
    engine::log::Info("event {}: {}", szEvent, szText);
}

void CAttribution::SendOnce(std::string_view szEvent)
{
    if (!engine::preferences::GetText(szEvent).empty())
        return;
    Send(szEvent);
    engine::preferences::SetText(szEvent, szEvent);
}
