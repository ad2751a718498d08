/*
 * Bundles the dungeons, their rewards, their unlock conditions and the adventures into one model
 * that is read from a single JSON object. The entries refer to each other by id, not by nesting.
 */
#pragma once
#include "game/backend/models/DungeonModels.h"
#include "game/content/rows/AdventureConfig.h"

namespace game {

// Adds no fields to the content row, only the server's keys for them, so it can be used wherever
// an AdventureConfig is expected.
struct AdventureDungeonModel : AdventureConfig {
    REFLECT(AdventureDungeonModel, (ID, Key{"id"}), (DungeonID, Key{"dungeon_id"}), (Name, Key{"name"}),
            (Description, Key{"description"}), (BannerImagePath, Key{"banner_image_path"}),
            (FirstBuffs, Key{"first_buffs"}), (ResetType, Key{"reset_type"}), (Active, Key{"active"}),
            (RetryCount, Key{"retry_count"}), (FreeRetryCount, Key{"free_retry_count"}),
            (DetailLayoutType, Key{"detail_layout_type"}), (GamePlayScene, Key{"game_play_scene"}),
            (FeatureLockID, Key{"feature_lock_id"}), (NextReset, Key{"next_reset"}),
            (NextResetType, Key{"next_reset_type"}), (BuffRerollPaymentConfigID, Key{"reroll_payment_config_id"}))
};

/// All that can be played.
struct DungeonPlayDataModel {
    std::vector<DungeonDataModel> DungeonConfigs;
    // Each entry carries the DungeonID it belongs to.
    std::vector<DungeonRewardDataModel> DungeonRewards;
    // A dungeon refers to one by its UnlockConditionID, which is -1 when the server sends null.
    std::vector<DungeonUnlockModel> DungeonUnlockConditions;
    std::vector<AdventureDungeonModel> AdventureDungeonData;
    REFLECT(DungeonPlayDataModel, (DungeonConfigs, Key{"dungeon_data"}), (DungeonRewards, Key{"dungeon_reward_data"}),
            (DungeonUnlockConditions, Key{"dungeon_unlock_conditions"}),
            (AdventureDungeonData, Key{"adventure_dungeon_data"}))
};

} // namespace game
