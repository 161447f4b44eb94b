namespace Tharn.Meta;

/// <summary>What premium adds to rewards, and the spans of it that can be had.</summary>
public sealed record PremiumConfig(
    int AddExp,
    double PostcombatSoft,
    bool BattleChestBonusEnabled,
    double GachaKeyBonusSize,
    IReadOnlyCollection<PremiumBlueprint> PremiumBlueprints)
{
    public static readonly BundlePath AddExpPath = "premium/addexp";
    public static readonly BundlePath PostcombatSoftPath = "premium/postcombat_soft";
    public static readonly BundlePath BattleChestBonusEnabledPath = "premium/battle_chest_bonus_enabled";
    public static readonly BundlePath GachaKeyBonusPath = "premium/gacha_key_bonus_size";

    /// <summary>A catalog without premium needs no settings for it.</summary>
    public static Validated<PremiumConfig> CreateFrom(ICatalog catalog)
    {
        var items = catalog.FindItemBlueprints(PremiumBlueprint.Tag);
        return items.Count == 0
            ? Validated.Success(new PremiumConfig(0, 0, false, 0, []))
            : items.ReadAll(PremiumBlueprint.CreateFrom).FlatMap(blueprints => Validated.From(
                Validate.ShouldHasIntAttr(catalog.Settings, AddExpPath, Settings.ErrorLocation),
                Validate.ShouldHasDoubleAttr(catalog.Settings, PostcombatSoftPath, Settings.ErrorLocation),
                Validate.ShouldHasBoolAttr(catalog.Settings, BattleChestBonusEnabledPath, Settings.ErrorLocation, false),
                Validate.ShouldHasOptDoubleAttr(catalog.Settings, GachaKeyBonusPath, Settings.ErrorLocation),
                (addExp, postcombatSoft, battleChestBonus, gachaKeyBonus) =>
                    new PremiumConfig(addExp, postcombatSoft, battleChestBonus, gachaKeyBonus.GetOrElse(0), blueprints)));
    }

    /// <summary>What premium adds to an amount earned in a match.</summary>
    public int PostcombatBonusFor(Currency currency, int amount) =>
        currency == TharnCurrency.Soft ? (int)Math.Floor(PostcombatSoft * amount) : 0;
}
