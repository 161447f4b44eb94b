namespace Tharn.Meta;

/// <summary>One chest of a league's row: after how many battles it comes, and what it holds.</summary>
public sealed class BattleChestProgressionEntry(
    int step,
    Option<ItemBlueprint> @base,
    ItemBlueprint blueprint,
    int battlesToOpen,
    LootBoxId lootBoxId,
    Option<LootBoxId> premiumLootBoxId)
    : UpgradableBalanceEntry(step, @base, blueprint)
{
    /// <summary>1 for the first.</summary>
    public int StepNumber => Level;

    public int BattlesToOpen { get; } = battlesToOpen;

    public LootBoxId LootBoxId { get; } = lootBoxId;

    /// <summary>Opened besides for a player with premium.</summary>
    public Option<LootBoxId> PremiumLootBoxId { get; } = premiumLootBoxId;

    public static Validated<BattleChestProgressionEntry> Create(
        ICatalog catalog, int level, Option<ItemBlueprint> @base, ItemBlueprint blueprint) =>
        Validated.From(
            Validate.ShouldHasIntAttr(blueprint, "BattlesCount")
                .And(count => count > 0, "BattlesCount", "BattlesCount should be positive integer value", blueprint),
            Validate.ShouldHasStringAttr(blueprint, "LootboxID").Map(LootBoxId.ValueOf),
            Validate.ShouldHasOptStringAttr(blueprint, "Premium/LootBoxId").Map(id => id.Map(LootBoxId.ValueOf)),
            (battles, lootBox, premiumLootBox) =>
                new BattleChestProgressionEntry(level, @base, blueprint, battles, lootBox, premiumLootBox));
}
