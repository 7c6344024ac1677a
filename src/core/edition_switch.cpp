#include "core/edition_switch.h"

#include "core/platform/platform_util.h"
#include "engine/audio/audio_source.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"

template <class Value>
static const Value& OfEdition(const Value& inCN, const Value& inHW)
{
    return CPlatformUtil::IsHWPackage() ? inHW : inCN;
}

void CHWActive::OnEnabled()
{
    GetObject().SetActive(OfEdition(bActive_CN, bActive_HW));
}

void Register(engine::ClassOf<CHWActive>& c)
{
    c.Field("cn", &CHWActive::bActive_CN);
    c.Field("hw", &CHWActive::bActive_HW);
}
static const engine::Registered<CHWActive> s_active;

void CHWAudio::OnEnabled()
{
    auto* pSource = GetObject().Get<engine::AudioSource>();
    if (!pSource)
        return;
    if (const auto pAudio = OfEdition(pAudio_CN, pAudio_HW))
        pSource->SetClip(pAudio);
    pSource->Play();
}

void Register(engine::ClassOf<CHWAudio>& c)
{
    c.Field("cn", &CHWAudio::pAudio_CN);
    c.Field("hw", &CHWAudio::pAudio_HW);
}
static const engine::Registered<CHWAudio> s_audio;

void CHWImage::OnEnabled()
{
    auto* pImage = GetObject().Get<engine::Image>();
    const auto pImg = OfEdition(pImg_CN, pImg_HW);
    if (!pImage || !pImg)
        return;
    pImage->SetSprite(pImg);
    if (bSetNativeSize)
        pImage->TakeOwnSize();
}

void Register(engine::ClassOf<CHWImage>& c)
{
    c.Field("cn", &CHWImage::pImg_CN);
    c.Field("hw", &CHWImage::pImg_HW);
    c.Field("ownSize", &CHWImage::bSetNativeSize);
}
static const engine::Registered<CHWImage> s_image;
