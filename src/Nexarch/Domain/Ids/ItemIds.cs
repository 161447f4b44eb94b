using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Common.Model;

namespace Nexarch.Domain.Model.Items;

/// <summary>A catalog item type.</summary>
public sealed class ItemBlueprintId : IEquatable<ItemBlueprintId>, ILoggable
{
    private ItemBlueprintId(string value) => Value = value;

    public string Value { get; }

    public static ItemBlueprintId ValueOf(string text) => new(text.ToLowerInvariant());

    /// <summary>For a text that is known to be lower-case already.</summary>
    public static ItemBlueprintId Unsafe(string text) => new(text);

    public bool Equals(ItemBlueprintId? other) => other is not null && Value == other.Value;

    public override bool Equals(object? obj) => Equals(obj as ItemBlueprintId);

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => Value;

    public LogPair ToLogPair() => new("item_blueprint_id", Value);

    public static bool operator ==(ItemBlueprintId? left, ItemBlueprintId? right) => left is null ? right is null : left.Equals(right);

    public static bool operator !=(ItemBlueprintId? left, ItemBlueprintId? right) => !(left == right);
}

/// <summary>The number of one item within a player's inventory.</summary>
public sealed class ItemId(int value) : IntId<ItemId>(value), ILoggable
{
    private static readonly ItemId[] Shared = [.. Enumerable.Range(0, 10_000).Select(number => new ItemId(number))];

    public static readonly ItemId Zero = Shared[0];

    public static ItemId ValueOf(int value)
    {
        Ensure.That(value >= 0, "Item ID can't be less then zero.");
        return value < Shared.Length ? Shared[value] : new ItemId(value);
    }

    public ItemId Next() => new(Value + 1);

    public LogPair ToLogPair() => new("item_id", Value.ToString());
}
