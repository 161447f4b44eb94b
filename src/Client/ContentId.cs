namespace Client;

/// <summary>Names a creature, detail or ability, be it the player's or only for sale.</summary>
/// <param name="ItemId">The player's item; 0 for what is only for sale.</param>
/// <param name="ShopId">A creature's line of levels, a detail's blueprint or an ability's type.</param>
public readonly record struct ContentId(int ItemId, string? ShopId = null)
{
    public ContentId(string? shopId) : this(0, shopId)
    {
    }

    /// <summary>What the player owns is known by its item alone.</summary>
    public bool Equals(ContentId other) => ItemId == other.ItemId && (ItemId != 0 || ShopId == other.ShopId);

    public override int GetHashCode() => ItemId != 0 ? ItemId : ShopId?.GetHashCode(StringComparison.Ordinal) ?? 0;

    public override string ToString() => ItemId == 0 ? $"Shop#{ShopId}" : ShopId is null ? $"Item#{ItemId}" : $"Item#{ItemId} ({ShopId})";
}
