/*
 * Builds the device side of the client for SDK tests, with scripted extensions in place of the
 * native ones.
 */
#pragma once

#include "data/device/TestDevice.h"
#include "data/tables/GameConfigManager.h"
#include "runtime/system/Vault.h"
#include "sdk/AnalyticsPlatformSDK.h"
#include "sdk/Brindle.h"
#include "sdk/GameAne.h"
#include "sdk/GameSDK.h"
#include "sdk/ScriptedExtension.h"
#include "ui/TestHud.h"

// A phone with the publisher's platform, the helper extension and the analytics service.
struct TestPhone : TestHud {
    TestDevice device;
    rt::Vault vault{rt::keyFile(device.storage)};
    // The order of the members matters: the registry must exist before install() offers extensions
    // to it, and the SDK comes last, when all three are registered.
    rt::Extensions extensions;
    std::shared_ptr<ScriptedExtension> publisher = ScriptedExtension::install(korvale::GameAne::extensionId);
    std::shared_ptr<ScriptedExtension> helper = ScriptedExtension::install(korvale::Brindle::extensionId);
    std::shared_ptr<ScriptedExtension> analytics =
        ScriptedExtension::install(korvale::AnalyticsPlatformSDK::extensionId);
    korvale::GameConfigManager config{"1.0.0"};
    korvale::GameSDK sdk{"android"};
};
