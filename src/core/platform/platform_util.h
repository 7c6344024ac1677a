#pragma once

#include "core/platform/account_util.h"
#include "core/platform/android_jni.h"

#include <limits>

// All that the game asks of the phone and of the publisher's SDK. Requests are answered later, by named messages to
// CSendMessageHelper and WrenSDKCallbackForTolv; what some of them do when they fail, CAndroidJni's table says.
class CPlatformUtil {
    using Jni = CAndroidJni;

public:
    // --- Account and login
    static void RequestSDKLogin(bool /*bForceAccount*/) { Jni::Call("Login"); }
    static void RequestSDKLogout() { Jni::Call("Logout"); }
    static void RequestSDKShowUserCenter() { Jni::Call("ShowUserCenter"); }
    static bool CanLoginBySDK() { return true; }
    static bool IsBindedAccount() { return CAccountUtil::GetLoginType() != "Guest"; }
    static void RequestBindAccount(); // in the SDK's user centre
    static void RequestBindAccount_Pavrin(int32_t param) { Jni::Call("RequestBindAccount_Pavrin", param); }
    static void RequestBindAccount_iOSHW(int32_t) {}
    static void OnBindAccountSucc() { Jni::Call("OnBindAccountSucc"); }
    static void OnBindAccountCancel() { Jni::Call("OnBindAccountCancel"); }
    static std::string GetAccountName() { return {}; }
    static std::string GetSDKCheckLoginData() { return Jni::Get<std::string>("GetSDKCheckLoginData"); }
    static void OnServerLoginCallback(const std::string& szParam) { Jni::Call("OnServerLoginCallback", szParam); }
    static bool CanShowUserCenter() { return true; }
    static bool CanShowLogout() { return true; }

    // --- Channels with a login of their own
    static void RequestLogin_Galvory(int32_t nType) { Jni::Call("RequestLogin_Galvory", nType); }
    static void RequestLogin_Pavrin(int32_t nType) { Jni::Call("RequestLogin_Pavrin", nType); }
    static void RequestLogin_Fashel(int32_t nType) { Jni::Call("RequestLogin_Fashel", nType); }
    static void RequestLogin_Dunmere(int32_t nType) { Jni::Call("RequestLogin_Dunmere", nType); }
    static void RequestLogin_iOS_HW(int32_t) {}
    static bool NeedShowLoginPanel_Galvory() { return Jni::Get<bool>("NeedShowLoginPanel_Galvory"); }
    static bool NeedShowLoginPanel_Pavrin() { return Jni::Get<bool>("NeedShowLoginPanel_Pavrin"); }
    static bool NeedShowLoginPanel_Fashel() { return Jni::Get<bool>("NeedShowLoginPanel_Fashel"); }
    static bool NeedShowLoginPanel_Dunmere() { return Jni::Get<bool>("NeedShowLoginPanel_Dunmere"); }
    static bool NeedShowLoginPanel_iOS_HW() { return false; }
    static bool IsChannel_Galvory() { return Jni::Get<bool>("IsChannel_Galvory"); }
    static bool IsChannel_Pavrin() { return Jni::Get<bool>("IsChannel_Pavrin"); }
    static bool IsChannel_Fashel() { return Jni::Get<bool>("IsChannel_Fashel"); }
    static bool IsChannel_Dunmere() { return Jni::Get<bool>("IsChannel_Dunmere"); }
    static bool IsChannel_iOS_HW() { return false; }

    // --- App and device
    static uint32_t GetChannel() { return uint32_t(Jni::Get<int32_t>("GetChannel")); }
    static uint32_t GetServerVersion() { return uint32_t(Jni::Get<int32_t>("GetServerVersion")); }
    static std::string GetServerIP_Enter() { return Jni::Get<std::string>("GetServerIP_Enter"); }
    static std::string GetIMEI() { return Jni::Get<std::string>("GetDeviceSingleID"); }
    static std::string GetVerisionName() { return "v " + Jni::Get<std::string>("GetVersionName"); }
    static void CopyTextToClipboard(const std::string& str) { Jni::Call("copyTextToClipboard", str); }
    static bool IsHWPackage() { return true; } // the overseas edition
    static std::string GetCrashReportAppID() { return Jni::Get<std::string>("GetCrashReportAppID"); }
    static void RequestExit() { Jni::Call("RequestExit"); }
    static bool HavePermission_WriteRead() { return Jni::Get<bool>("HavePermission_WriteRead"); }
    static bool HavePermission_PhoneState() { return Jni::Get<bool>("HavePermission_PhoneState"); }
    // With the reason that the player is shown.
    static void RequestPermission_WriteRead(const std::string& d) { Jni::Call("RequestPermission_WriteRead", d); }
    static void RequestPermission_PhoneState(const std::string& d) { Jni::Call("RequestPermission_PhoneState", d); }
    // Before something is saved: on the channel that needs it, the player is asked unless it is allowed already.
    static void AskForStorage();

    // --- Updates
    static void RequestUpdateFromStore() { Jni::Call("RequestUpdateFromStore"); }
    static bool CanShowUpdateClose() { return Jni::Get<bool>("CanShowUpdateClose"); }
    static bool IsExistHotFixID() { return false; }
    static void RequestHotFix() { Jni::Call("RequestHotFix"); }

    // --- Other players and the publisher's staff
    static void RequestJoinQQGroup(const std::string& szKey) { Jni::Call("RequestJoinQQGroup", szKey); }
    static void RequestComment() { Jni::Call("RequestComment"); }
    static void ReqeustShare() { Jni::Call("ReqeustShare"); }
    static void ShowContact_FAQ() { Jni::Call("ShowContact_FAQ"); }
    static void ShowContact_Service() { Jni::Call("ShowContact_Service"); }
    static bool CanShowAboutUs() { return true; }
    static bool CanShowContactUs() { return true; }

    // --- Adverts, each known by its flag: "ad_hp", "ad_zb", "ad_lobby"
    static void AD_Init(const std::string& /*user_id*/) {}
    static bool AD_CanShowWithChannel() { return true; }
    static bool AD_GetOpenState(std::string_view) { return true; }
    static int32_t AD_GetMaxTime(std::string_view szFlag);  // a day
    static int32_t AD_GetCDMinute(std::string_view szFlag); // after the last one
    static bool AD_IsLoaded(std::string_view) { return Jni::Get<bool>("AD_IsLoaded"); }
    static void AD_PlayReward(const std::string& szFlag) { Jni::Call("ShowAD", szFlag); }
    static void AD_PlayInterstitial(std::string_view) {}
    static std::string AD_GetParam(const std::string& szFlag) { return Jni::Get<std::string>("AD_GetParam", szFlag); }
};
