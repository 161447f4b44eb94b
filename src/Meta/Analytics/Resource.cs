/*
 * Describes gains and payments as a type, a name and an amount for ITharnAnalytics. Factory
 * methods build the resources that need a fixed type or a composed name, and implicit conversions
 * let callers pass a Tharn, Price, Money or SpentMoney directly. All the money conversions go
 * through From, which decides how a currency is named. These strings are what analytics receives,
 * so changing one splits its data.
 */
namespace Tharn.Meta;

/// <summary>Something that a player gained or paid, in the words of analytics.</summary>
public sealed record Resource(string Type, string Name, int Amount = 1)
{
    /// <summary>
    /// For something that costs nothing: an empty list of outcomes.
    /// </summary>
    public static readonly IReadOnlyCollection<Resource> Free = [];

    public static readonly Resource RegularGift = new("daily_chest", "daily_chest");
    public static readonly Resource BattleChest = new("battle_chest", "battle_chest");
    public static readonly Resource PremiumBattleChest = new("premium_battle_chest", "premium_battle_chest");

    private const string ShardSuffix = "_shard";

    /// <summary>Where paid money had come from.</summary>
    public Option<string> Source { get; init; }

    /// <summary>The item, for something that the player owns as one.</summary>
    public Option<ItemId> ContentId { get; init; }

    public static Resource TharnExp(int amount) => new("exp", "exp", amount);

    public static Resource PlayerExp(int exp) => new("account_exp", "account_exp", exp);

    public static Resource DropTeamSlot(int number) => new("slot", $"slot_{number}");

    public static Resource Perk(PerkType perkType) => new("perk", perkType.Value);

    public static Resource Weapon(WeaponDescription weapon) => new("weapon_preset", weapon.Id.Value);

    public static Resource Armor(ArmorBlueprint armor) => new("armor_preset", armor.Id.Value);

    /// <summary>
    /// The name comes from ActionThing, so an unlock and a later change of equipment call the
    /// ability the same.
    /// </summary>
    public static Resource AbilityUnlock(Ability ability) =>
        new("tharn_ability", ActionThing.Ability(ability).Name) { ContentId = ability.Id };

    public static Resource AbilitySlotUnlock(AbilitySlot slot) => new("unlock_ability_slot", ActionThing.AbilitySlot(slot).Name);

    /// <summary>
    /// The size is padded to two digits by ActionThing, so size 3 ends in "_lvl_03".
    /// </summary>
    public static Resource Gem(PerkGemKind kind, int size, int amount) => new("gem", ActionThing.Gem(kind, size).Name, amount);

    /// <summary>
    /// The amount is in whole days and the cast drops the rest: 36 hours count as 1, and 12 hours
    /// as 0.
    /// </summary>
    public static Resource Premium(string premiumId, TimeSpan duration) => new("premium", premiumId, (int)duration.TotalDays);

    public static Resource BattlepassPoints(int amount) => new("bp_points", "bp_points", amount);

    public static Resource BattlepassPremium(string seasonId) => new("bp_premium", seasonId);

    public static Resource Detail(IDetailBlueprint blueprint) => new("module", $"module_{blueprint.Tharn[0]}_{blueprint.BlueprintId}");

    /// <summary>
    /// The level is not padded here: level 5 ends in "_5", where ActionThing.Tharn gives "_lvl_05",
    /// so the two names don't match.
    /// </summary>
    public static implicit operator Resource(Tharn tharn) => new("tharn", $"{tharn.BalancePrefix}_{tharn.Level}");

    public static implicit operator Resource(Price price) => From(price.Currency, price.Amount);

    public static implicit operator Resource(Money money) => From(money.Currency, money.Amount);

    /// <summary>
    /// From knows only currency and amount, so the source is added to a copy of its result.
    /// </summary>
    public static implicit operator Resource(SpentMoney money) =>
        From(money.Currency, money.Amount) with { Source = Option.Some(money.Source.Name) };

    /// <summary>Shards of all creatures are one type, which analytics tells apart by name.</summary>
    private static Resource From(Currency currency, int amount) => currency.Name.EndsWith(ShardSuffix, StringComparison.Ordinal)
        ? new Resource("shards", $"shards_{currency.Name[..^ShardSuffix.Length]}", amount)
        : new Resource(currency.Name, currency.Name, amount);
}
