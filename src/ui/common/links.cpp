#include "ui/common/links.h"

#include "engine/app/app.h"
#include "engine/app/log.h"

void COutsideLinks::Open(eLink eWhich)
{
    const std::string& szAddress = s_arrayAddress[eWhich];
    if (szAddress.empty())
        engine::log::Info("the start-up profile has no address for link {}", int32_t(eWhich));
    else if (!engine::outside::OpenLink(szAddress))
        engine::log::Warning("the link {} can't be opened", szAddress);
}
