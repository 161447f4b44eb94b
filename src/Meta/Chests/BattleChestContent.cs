namespace Tharn.Meta;

/// <summary>What a chest may hold, as players are told before they have it.</summary>
public sealed class BattleChestContent
{
    private readonly Dictionary<Currency, QuantityRange> _currency = [];
    private readonly SortedDictionary<Rarity, QuantityRange> _shards = [];

    private BattleChestContent(LootBoxId id) => Id = id;

    public LootBoxId Id { get; }

    public IReadOnlyDictionary<Currency, QuantityRange> Currency => _currency;

    /// <summary>Strands of any creature of a rarity, the most common first.</summary>
    public IReadOnlyDictionary<Rarity, QuantityRange> Shards => _shards;

    /// <summary>Only a chest of which everything can be told has a preview.</summary>
    public static Validated<BattleChestContent> CreateFrom(ITharnCatalog catalog, LootBoxId id)
    {
        var property = $"battle chest {id}";
        if (!catalog.Raw.FindLootBox(id).TryGetValue(out var lootBox))
            return Validated.Fail<BattleChestContent>(property, $"Unknown loot box id: '{id}'");

        var content = new BattleChestContent(id);
        var errors = new List<ValidationError>();
        foreach (var group in lootBox.Groups)
        {
            var visitor = new Visitor(catalog, content, group.Volume);
            foreach (var entry in group.Entries)
            {
                Note(entry.Cost == 1 ? null : "Cost should be 1.");
                Note(entry.Thing.Accept(visitor));
            }

            void Note(string? mistake)
            {
                if (mistake is not null) errors.Add(new ValidationError($"{property}/{group.Id}", mistake));
            }
        }

        return errors.Count > 0 ? Validated.Fail<BattleChestContent>(errors) : Validated.Success(content);
    }

    /// <summary>From the least to the most that can be in a chest.</summary>
    public readonly record struct QuantityRange(int MinQuantity, int MaxQuantity)
    {
        public bool IsEmpty => this == default;
    }

    /// <summary>Adds what a group may bring, or says why that can't be told.</summary>
    private sealed class Visitor(ITharnCatalog catalog, BattleChestContent content, int volume) : ILootBoxThingVisitor<string?>
    {
        public string Visit(LootBoxThingNothing thing) => "May not contain empty thing.";

        public string? Visit(LootBoxThingCurrency thing)
        {
            var range = new QuantityRange(thing.MinAmount, thing.MaxAmount * volume);
            if (catalog.Shards.FindBy(thing.Currency).TryGetValue(out var shard))
            {
                // One kind of strands is drawn, not all.
                content._shards[shard.Rarity] = content._shards.TryGetValue(shard.Rarity, out var known)
                    ? new QuantityRange(Math.Min(known.MinQuantity, range.MinQuantity), Math.Max(known.MaxQuantity, range.MaxQuantity))
                    : range;
            }
            else
            {
                var known = content._currency.GetValueOrDefault(thing.Currency);
                content._currency[thing.Currency] =
                    new QuantityRange(known.MinQuantity + range.MinQuantity, known.MaxQuantity + range.MaxQuantity);
            }

            return null;
        }

        /// <summary>Jokers come on top and are not told of.</summary>
        public string? Visit(LootBoxThingItem thing) =>
            catalog.Jokers.Any(joker => joker.Id == thing.ItemId) ? null : "May not contain item thing.";

        public string Visit(LootBoxThingStackableItem thing) => "May not contain custom stackable thing.";

        public string Visit(LootBoxThingCustom thing) => "May not contain custom thing.";
    }
}
