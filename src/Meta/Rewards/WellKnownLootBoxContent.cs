namespace Tharn.Meta;

/// <summary>A loot box without surprises: players may be told beforehand what it holds.</summary>
public sealed class WellKnownLootBoxContent(LootBox lootBox, int hard, int soft, IReadOnlyList<Money> shards, int gachaKeys)
{
    public LootBoxId Id => lootBox.Id;

    public int Hard => hard;

    public int Soft => soft;

    public int Gacha => gachaKeys;

    public IReadOnlyList<Money> Shards => shards;

    public static Validated<WellKnownLootBoxContent> From(LootBox lootBox)
    {
        var location = new CustomErrorLocation($"LootBox(id={lootBox.Id})");
        var errors = new List<ValidationError>();
        var amounts = new OrderedDictionary<Currency, int>();
        foreach (var group in lootBox.Groups)
        {
            if (FindError(group) is { } error)
            {
                errors.Add(new ValidationError(group.Id.ToString()!, error, location));
            }
            else
            {
                var money = (LootBoxThingCurrency)group.Entries.Single().Thing;
                amounts[money.Currency] = amounts.GetValueOrDefault(money.Currency) + money.MinAmount;
            }
        }

        return errors.Count > 0
            ? Validated<WellKnownLootBoxContent>.Fail(errors)
            : Validated.Success(new WellKnownLootBoxContent(
                lootBox,
                amounts.GetValueOrDefault(TharnCurrency.Hard),
                amounts.GetValueOrDefault(TharnCurrency.Soft),
                [.. amounts.Where(amount => IsShard(amount.Key)).Select(amount => new Money(amount.Key, amount.Value))],
                amounts.GetValueOrDefault(TharnCurrency.GachaKey)));
    }

    private static string? FindError(LootBoxGroup group) => group.Entries.Count == 1
        ? group.Entries.Single().Thing switch
        {
            LootBoxThingCurrency money when money.MinAmount != money.MaxAmount => Unpredictable,
            LootBoxThingCurrency money when !TharnCurrency.All.Contains(money.Currency) && !IsShard(money.Currency) =>
                $"Unexpected currency '{money.Currency.Name}'",
            LootBoxThingCurrency => null,
            var thing => $"Unexpected thing '{thing.GetType().Name}'",
        }
        : Unpredictable;

    private const string Unpredictable = "Content does not support random features, content should be predictable";

    private static bool IsShard(Currency currency) => currency.Name.EndsWith(TharnCurrency.ShardSuffix, StringComparison.Ordinal);
}
