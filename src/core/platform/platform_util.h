#pragma once

#include "core/platform/account_util.h"
#include "core/platform/android_jni.h"

#include <limits>

// All that the game asks of the phone and of the publisher's SDK. Requests are answered later, by named messages to
// CSendMessageHelper and WrenSDKCallbackForTolv; what some of them do when they fail, CAndroidJni's table says.
class CPlatformUtil {
public:
    // --- Account and login
    static void RequestSDKLogin(bool /*bForceAccount*/) { CAndroidJni::Call("Login"); }
    static void RequestSDKLogout() { CAndroidJni::Call("Logout"); }
    static void RequestSDKShowUserCenter() { CAndroidJni::Call("ShowUserCenter"); }
    static bool CanLoginBySDK() { return true; }
    static bool IsBindedAccount() { return CAccountUtil::GetLoginType() != "Guest"; }
    static void RequestBindAccount(); // in the SDK's user centre
    static void RequestBindAccount_Pavrin(int32_t param) { CAndroidJni::Call("RequestBindAccount_Pavrin", param); }
    static void RequestBindAccount_iOSHW(int32_t) {}
    static void OnBindAccountSucc() { CAndroidJni::Call("OnBindAccountSucc"); }
    static void OnBindAccountCancel() { CAndroidJni::Call("OnBindAccountCancel"); }
    static std::string GetAccountName() { return {}; }
    static std::string GetSDKCheckLoginData() { return CAndroidJni::Get<std::string>("GetSDKCheckLoginData"); }
    static void OnServerLoginCallback(const std::string& szParam) { CAndroidJni::Call("OnServerLoginCallback", szParam); }
    static bool CanShowUserCenter() { return true; }
    static bool CanShowLogout() { return true; }

    // --- Channels with a login of their own
    static void RequestLogin_Galvory(int32_t nType) { CAndroidJni::Call("RequestLogin_Galvory", nType); }
    static void RequestLogin_Pavrin(int32_t nType) { CAndroidJni::Call("RequestLogin_Pavrin", nType); }
    static void RequestLogin_Fashel(int32_t nType) { CAndroidJni::Call("RequestLogin_Fashel", nType); }
    static void RequestLogin_Dunmere(int32_t nType) { CAndroidJni::Call("RequestLogin_Dunmere", nType); }
    static void RequestLogin_iOS_HW(int32_t) {}
    static bool NeedShowLoginPanel_Galvory() { return CAndroidJni::Get<bool>("NeedShowLoginPanel_Galvory"); }
    static bool NeedShowLoginPanel_Pavrin() { return CAndroidJni::Get<bool>("NeedShowLoginPanel_Pavrin"); }
    static bool NeedShowLoginPanel_Fashel() { return CAndroidJni::Get<bool>("NeedShowLoginPanel_Fashel"); }
    static bool NeedShowLoginPanel_Dunmere() { return CAndroidJni::Get<bool>("NeedShowLoginPanel_Dunmere"); }
    static bool NeedShowLoginPanel_iOS_HW() { return false; }
    static bool IsChannel_Galvory() { return CAndroidJni::Get<bool>("IsChannel_Galvory"); }
    static bool IsChannel_Pavrin() { return CAndroidJni::Get<bool>("IsChannel_Pavrin"); }
    static bool IsChannel_Fashel() { return CAndroidJni::Get<bool>("IsChannel_Fashel"); }
    static bool IsChannel_Dunmere() { return CAndroidJni::Get<bool>("IsChannel_Dunmere"); }
    static bool IsChannel_iOS_HW() { return false; }

    // --- App and device
    static uint32_t GetChannel() { return uint32_t(CAndroidJni::Get<int32_t>("GetChannel")); }
    static uint32_t GetServerVersion() { return uint32_t(CAndroidJni::Get<int32_t>("GetServerVersion")); }
    static std::string GetServerIP_Enter() { return CAndroidJni::Get<std::string>("GetServerIP_Enter"); }
    static std::string GetIMEI() { return CAndroidJni::Get<std::string>("GetDeviceSingleID"); }
    static std::string GetVerisionName() { return "v " + CAndroidJni::Get<std::string>("GetVersionName"); }
    static void CopyTextToClipboard(const std::string& str) { CAndroidJni::Call("copyTextToClipboard", str); }
    static bool IsHWPackage() { return true; } // the overseas edition
    static std::string GetCrashReportAppID() { return CAndroidJni::Get<std::string>("GetCrashReportAppID"); }
    static void RequestExit() { CAndroidJni::Call("RequestExit"); }
    static bool HavePermission_WriteRead() { return CAndroidJni::Get<bool>("HavePermission_WriteRead"); }
    static bool HavePermission_PhoneState() { return CAndroidJni::Get<bool>("HavePermission_PhoneState"); }
    // With the reason that the player is shown.
    static void RequestPermission_WriteRead(const std::string& desc) { CAndroidJni::Call("RequestPermission_WriteRead", desc); }
    static void RequestPermission_PhoneState(const std::string& desc) { CAndroidJni::Call("RequestPermission_PhoneState", desc); }

    // --- Updates
    static void RequestUpdateFromStore() { CAndroidJni::Call("RequestUpdateFromStore"); }
    static bool CanShowUpdateClose() { return CAndroidJni::Get<bool>("CanShowUpdateClose"); }
    static bool IsExistHotFixID() { return false; }
    static void RequestHotFix() { CAndroidJni::Call("RequestHotFix"); }

    // --- Other players and the publisher's staff
    static void RequestJoinQQGroup(const std::string& szKey) { CAndroidJni::Call("RequestJoinQQGroup", szKey); }
    static void RequestComment() { CAndroidJni::Call("RequestComment"); }
    static void ReqeustShare() { CAndroidJni::Call("ReqeustShare"); }
    static void ShowContact_FAQ() { CAndroidJni::Call("ShowContact_FAQ"); }
    static void ShowContact_Service() { CAndroidJni::Call("ShowContact_Service"); }
    static bool CanShowAboutUs() { return true; }
    static bool CanShowContactUs() { return true; }

    // --- Adverts, each known by its flag: "ad_hp", "ad_zb", "ad_lobby"
    static void AD_Init(const std::string& /*user_id*/) {}
    static bool AD_CanShowWithChannel() { return true; }
    static bool AD_GetOpenState(std::string_view) { return true; }
    static int32_t AD_GetMaxTime(std::string_view szFlag);  // a day
    static int32_t AD_GetCDMinute(std::string_view szFlag); // after the last one
    static bool AD_IsLoaded(std::string_view) { return CAndroidJni::Get<bool>("AD_IsLoaded"); }
    static void AD_PlayReward(const std::string& szFlag) { CAndroidJni::Call("ShowAD", szFlag); }
    static void AD_PlayInterstitial(std::string_view) {}
    static std::string AD_GetParam(const std::string& szFlag) { return CAndroidJni::Get<std::string>("AD_GetParam", szFlag); }
};
