using Nexarch.Domain.Model.LootBoxes;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>One of the chests that battles bring, and what may be in it.</summary>
public sealed class ChestViewData(BattleChestProgressionEntry entry, ITharnCatalog catalog, bool premiumIsActive)
{
    public BattleChestProgressionEntry Entry => entry;

    /// <summary>Null for a box that holds what can't be shown.</summary>
    public BattleChestContent? GetContent() => Read(entry.LootBoxId);

    /// <summary>What premium adds; null for nothing.</summary>
    public BattleChestContent? GetPremiumContent() =>
        premiumIsActive && catalog.PremiumConfig.BattleChestBonusEnabled && entry.PremiumLootBoxId.TryGetValue(out var id)
            ? Read(id)
            : null;

    private BattleChestContent? Read(LootBoxId id) =>
        BattleChestContent.CreateFrom(catalog, id) is { IsSuccess: true } content ? content.Value : null;
}
