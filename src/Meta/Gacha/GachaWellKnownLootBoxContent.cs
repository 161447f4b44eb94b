/*
 * Reduces a loot box to one range of amounts for each currency and refuses a box whose content is
 * not predictable. CreateFrom walks through the groups and entries, merges the amounts and then
 * splits the currencies: hard, soft and gacha keys get their own property, and those outside
 * TharnCurrency.All become shards. Errors are gathered over the whole box, and a single one
 * prevents a result.
 */
namespace Tharn.Meta;

/// <summary>The amounts in a step's loot box. They are fixed, so that players can be shown what they will get.</summary>
public sealed record GachaWellKnownLootBoxContent(
    LootBox LootBox,
    Option<GachaWellKnownLootBoxContent.Range> Hard,
    Option<GachaWellKnownLootBoxContent.Range> Soft,
    Option<GachaWellKnownLootBoxContent.Range> GachaKeys,
    IReadOnlyList<GachaWellKnownLootBoxContent.Shard> Shards)
{
    public LootBoxId Id => LootBox.Id;

    public static Validated<GachaWellKnownLootBoxContent> CreateFrom(ShardsCollection knownShards, LootBox lootBox)
    {
        var location = new CustomErrorLocation($"LootBox(id={lootBox.Id})");
        var errors = new List<ValidationError>();
        var ranges = new OrderedDictionary<Currency, Range>();
        foreach (var group in lootBox.Groups)
        {
            void Check(bool condition, string message)
            {
                if (!condition) errors.Add(new ValidationError(group.Id.Value, message, location));
            }

            Check(group.Volume == 1, "Gacha loot box group should has volume equals 1.");
            foreach (var entry in group.Entries)
            {
                Check(entry.Cost == 1, "Gacha loot box group entry should has cost equals 1.");
                // Only currency has amounts to merge, so another thing is recorded as an error and
                // skipped; the loop goes on to find further errors in the same pass.
                if (entry.Thing is not LootBoxThingCurrency money)
                {
                    Check(false, $"Unexpected thing '{entry.Thing.GetType().Name}'");
                    continue;
                }

                Check(
                    money.MinAmount == money.MaxAmount,
                    "Gacha currency does not support random range features, content should be predictable");
                // The first entry of a currency sets both ends and later ones widen them: amounts
                // of 5, 20 and 10 give 5 to 5, then 5 to 20, which 10 leaves alone. Amounts are
                // not added up, even across groups. MinAmount can serve for both ends because an
                // entry whose maximum differs has already caused an error.
                var known = ranges.GetValueOrDefault(money.Currency, new Range(money.MinAmount, money.MinAmount));
                ranges[money.Currency] = new Range(Math.Min(known.From, money.MinAmount), Math.Max(known.To, money.MinAmount));
            }
        }

        var shards = ranges.Where(range => !TharnCurrency.All.Contains(range.Key)).Select(range => new Shard(range.Key, range.Value))
            .ToList();
        // Shards were picked by exclusion only, so each has to be known to the collection as well.
        errors.AddRange(shards.Where(shard => knownShards.FindBy(shard.Currency).IsEmpty)
            .Select(shard => new ValidationError(lootBox.Id.Value, $"Unexpected currency '{shard.Currency.Name}'", location)));
        return errors.Count > 0
            ? Validated.Fail<GachaWellKnownLootBoxContent>(errors)
            : Validated.Success(new GachaWellKnownLootBoxContent(
                lootBox, Find(TharnCurrency.Hard), Find(TharnCurrency.Soft), Find(TharnCurrency.GachaKey), shards));

        Option<Range> Find(Currency currency) => ranges.TryGetValue(currency, out var range) ? Option.Some(range) : default;
    }

    /// <summary>The least and the greatest amount.</summary>
    public sealed record Range(int From, int To);

    public sealed record Shard(Currency Currency, Range Range);
}
