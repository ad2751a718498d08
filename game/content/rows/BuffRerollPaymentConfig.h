/*
 * Sets how often a choice of power-ups can be drawn again and what that costs in ads or gems; the
 * ad item and the gem price are demanded only where that way of paying is allowed.
 */
#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// What it costs to be offered other power-ups.
struct BuffRerollPaymentConfig {
    int ID = 0;
    int Limit = 0; // for each choice
    bool AllowAdsReroll = false;
    bool AllowGemReroll = false;
    std::string AdsItemName;
    int RerollAdPrice = 0;
    // The check names this field in a string, so a rename has to reach that and the REFLECT list
    // too.
    int RerolGemPrice = 0;

    REFLECT(BuffRerollPaymentConfig, ID, Limit, AllowAdsReroll, AllowGemReroll, AdsItemName, RerollAdPrice,
            RerolGemPrice)
    static constexpr FieldCheck checks[]{
        {.fields = "AdsItemName", .needed = true, .when = "AllowAdsReroll"},
        {.fields = "RerolGemPrice", .needed = true, .when = "AllowGemReroll"},
    };
};

} // namespace game
