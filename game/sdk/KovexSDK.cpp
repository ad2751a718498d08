#include "game/sdk/KovexSDK.h"

#include "engine/assets/Classes.h"
#include "engine/device/Device.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexReferral.h"
#include "game/sdk/KovexSdkSettings.h"

namespace game {

engine::Task<> KovexSDK::InitAsync() {
    kovexID->Init();
    kovexReferral->Init();
    if (KovexSdkSettings::Instance().autoLoginCachedAfterSdkInit) co_await kovexID->LoginCached();
}

bool KovexSDK::KovexAppInstalled() {
    return engine::Device::IsAppInstalled(KovexSdkSettings::Instance().kovexAppPackage);
}

engine::Task<LinkQuery> KovexSDK::CallKovexApp(std::string hostRequest, std::string hostResponse,
                                               engine::CancelToken cancel) {
    const KovexSdkSettings& settings = KovexSdkSettings::Instance();
    bool usesScheme = settings.callKovexAppType == KovexSdkSettings::CallKovexAppType::SendNotification;
    engine::device->OpenUrl((usesScheme ? settings.KovexAppSchema : settings.KovexAppUniversalLink) + hostRequest);
    return sdk::Utils::WaitDeepLinkQueryCallback(settings.AppSchema() + hostResponse, cancel);
}

void AutoInitialize::OnLoad() {
    if (KovexSdkSettings::Instance().autoInit) engine::Start(KovexSDK::InitAsync());
}

void AddSdkClasses(engine::Classes& classes) {
    classes.Add<KovexSdkSettings>();
}

} // namespace game
