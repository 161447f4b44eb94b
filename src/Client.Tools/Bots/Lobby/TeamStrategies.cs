/*
 * Strategies that shape the drop team: buying a creature, placing creatures in slots, levelling
 * them up and unlocking a further slot. Buying and unlocking send one command or none; the other
 * two send one for each suitable slot or creature.
 */
using Client.Lobby;
using Session.Models;

namespace Client.Tools;

public sealed class BuyTharnStrategy : LobbyBotAsyncStrategy
{
    /// <summary>
    /// The currency passed on is null for a creature without an unlock price.
    /// </summary>
    protected override Task? ExecuteAsync(IMetaData metaData) =>
        PickAny(metaData.Inventory.AllTharnInStore.Where(tharn => tharn.CanPurchaseWithMoney || tharn.CanCraftWithShards)) is { } tharn
            ? Send(metaData.BuyTharn(tharn.BlueprintId, tharn.Lock.UnlockPrice?.Currency))
            : null;
}

public sealed class InstallDropTeamStrategy : LobbyBotAsyncManyStrategy
{
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData)
    {
        foreach (var slot in metaData.Inventory.DropTeam.Where(slot => slot.State != SlotState.Locked))
        {
            // Skipping equipped creatures keeps one that already has a place from being chosen for
            // another slot.
            if (PickAny(slot.GetInventoryPage().Bag.Where(tharn => !tharn.IsEquipped)) is { } tharn)
                yield return tharn.InstallAsync(metaData, slot.Id);
        }
    }
}

public sealed class UpgradeDropTeamStrategy : LobbyBotAsyncManyStrategy
{
    /// <summary>
    /// Each member comes up once, so it rises by one command a run, even if it could level up
    /// again.
    /// </summary>
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData) =>
        from tharn in GetDropTeam(metaData) where tharn.CanLevelUp select tharn.UpgradeAsync(metaData, null, null);
}

public sealed class UnlockDropTeamSlotStrategy : LobbyBotAsyncStrategy
{
    /// <summary>
    /// Takes the first match in team order; a slot locked for another reason, or without a price,
    /// doesn't match.
    /// </summary>
    protected override Task? ExecuteAsync(IMetaData metaData) =>
        metaData.Inventory.DropTeam.FirstOrDefault(slot => slot.State == SlotState.Locked
            && slot.Lock is { LockReason: LockReason.LockedByPurchase, UnlockPrice.IsAffordable: true }) is { } slot
            ? Send(metaData.UnlockDropTeamSlot(slot.Id.Number))
            : null;
}
