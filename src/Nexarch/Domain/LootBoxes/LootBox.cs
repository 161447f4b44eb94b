using Nexarch.Common;

namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>A loot box of the catalog. Without a price it cannot be bought, only opened.</summary>
public sealed class LootBox(LootBoxId id, IEnumerable<Tag> tags, Option<Price> price, IEnumerable<LootBoxGroup> groups)
{
    public LootBoxId Id { get; } = id;

    public IReadOnlyCollection<Tag> Tags { get; } = tags.ToList();

    public Option<Price> Price { get; } = price;

    public IReadOnlyCollection<LootBoxGroup> Groups { get; } = groups.ToList();

    public bool HasTag(Tag tag) => Tags.Contains(tag);
}

/// <summary>
/// One independent draw of a loot box: entries are drawn by weight, and each takes its cost from the volume, until nothing fits.
/// </summary>
public sealed class LootBoxGroup
{
    public LootBoxGroup(LootBoxGroupId id, int volume, IEnumerable<Entry> entries)
    {
        Id = id;
        Volume = volume;
        Entries = entries.ToList();
        if (volume > 0 && Entries.Count > 0)
        {
            Ensure.That(
                Entries.All(entry => entry is { Weight: >= 0, Cost: >= 0 })
                    && Entries.Sum(entry => (long)entry.Weight) is > 0 and <= int.MaxValue
                    && Entries.Any(entry => entry is { Weight: > 0, Cost: > 0 }),
                nameof(entries),
                $"Drawing from loot box group '{id}' would never end: it needs entries with a weight and a cost above zero.");
        }
    }

    public LootBoxGroupId Id { get; }

    public int Volume { get; }

    public IReadOnlyCollection<Entry> Entries { get; }

    public sealed record Entry(ILootBoxThing Thing, int Weight, int Cost);
}
