#pragma once
#include "game/backend/models/RunModels.h"
#include "game/content/RewardData.h"

#include <functional>
#include <variant>
#include <vector>

// A droppable decides, death by death, what a floor's monsters leave behind. Runs take coins, items and equipment from
// the server's plan, and hearts from the content's drop tables; the tables can give the other three too.

namespace game {

struct CoinDropableData;
struct EquipDropableData;
struct HeartDropableData;
struct ItemDropableData;

/// What a pickup carries. Coins and hearts carry nothing.
using DropPayload = std::variant<std::monostate, RewardEquipmentData, RewardGameItemData>;

class ILevelDropable {
public:
    virtual ~ILevelDropable() = default;

    /// Asks for so many pickups, each with the same payload.
    std::function<void(int count, const DropPayload& payload)> OnDrop;
    std::function<void()> OnClaim;

    /// Prepares it for a floor with so many monsters.
    virtual void InitTotalMob(int totalMob) {}
    /// Whether the next death may drop. Where chance decides, each call rolls anew.
    virtual bool CanDrop() = 0;
    /// A monster has died.
    virtual void Drop() = 0;
    void Claim() const;

protected:
    void Announce(int count, const DropPayload& payload = {}) const;
};

/// Deals a floor's coin pickups out to its first deaths. The coins themselves are credited in one sum, at the claim.
class ICoinDropable : public ILevelDropable {
public:
    int TotalCoin = 0;

    void Drop() override;

protected:
    void Spread(int pickups, int totalMob);

    int TotalMob = 0;
    int ActualDropAmount = 0; // pickups of the floor
    int DropCount = 0;        // pickups for each death
    int CurDropAmount = 0;    // deaths so far
};

class CoinDropable : public ICoinDropable {
public:
    explicit CoinDropable(const CoinDropableData& row) : Data(row) {}
    const CoinDropableData& Data;

    void InitTotalMob(int totalMob) override;
    bool CanDrop() override { return CurDropAmount < TotalMob; }
};

class CoinDropableServer : public ICoinDropable {
public:
    CoinDrop coinDrop;

    void InitTotalMob(int totalMob) override;
    bool CanDrop() override { return CurDropAmount < ActualDropAmount; }
};

class EquipDropable : public ILevelDropable {
public:
    explicit EquipDropable(const EquipDropableData& row) : Data(row) {}
    const EquipDropableData& Data;

    bool CanDrop() override;
    void Drop() override;

private:
    int GetRarity() const;

    std::size_t chosen = 0; // the entry of the last roll
    int CurDropAmount = 0;
};

class ItemDropable : public ILevelDropable {
public:
    explicit ItemDropable(const ItemDropableData& row) : Data(row) {}
    const ItemDropableData& Data;

    bool CanDrop() override;
    void Drop() override;

private:
    std::size_t chosen = 0; // the entry of the last roll
    int CurDropAmount = 0;  // items, not pickups
};

class HeartDropable : public ILevelDropable {
public:
    explicit HeartDropable(const HeartDropableData& row) { InitData(row); }
    const HeartDropableData* Data = nullptr;

    /// Starts counting towards the limit anew.
    void InitData(const HeartDropableData& row);
    bool CanDrop() override;
    void Drop() override;

private:
    int CurDropAmount = 0;
};

/// Drops the server's records of one floor in their order, one pickup each: every death has an even chance of the next
/// one, and the floor's last monster drops all that are left.
class PlannedDropable : public ILevelDropable {
public:
    void InitTotalMob(int totalMob) override;
    bool CanDrop() override;
    void Drop() override;

protected:
    std::vector<DropPayload> records;

private:
    int TotalMob = 0;
    int DropCount = 0; // deaths so far
    std::size_t CurDrop = 0;
};

/// A record whose id is no number, or has no row, gives an empty pickup.
class ItemDropableServer : public PlannedDropable {
public:
    explicit ItemDropableServer(const std::vector<ItemDrop>& itemDrops);
};

class EquipDropableServer : public PlannedDropable {
public:
    explicit EquipDropableServer(const std::vector<EquipmentDrop>& equipDrops);
};

} // namespace game
