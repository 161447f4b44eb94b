/*
 * Reads and writes the typed attributes of one item, which is granted when the first value is set.
 * False, 0 and an empty time are removed instead of stored, so reading them back gives the same as
 * having no item at all.
 */
namespace Tharn.Meta;

/// <summary>What is stored of a player's quest or group: the attributes of an item that only exists once there are some.</summary>
internal sealed class StoredState(InventoryUnion inventory, ItemBlueprintId blueprintId, Option<ItemUnion> item)
{
    private Option<ItemUnion> _item = item;

    public bool Exists => _item.IsExists;

    public Option<BundleValue> Get(BundlePath path) => _item.TryGetValue(out var item) ? item.Attributes.GetOptional(path) : default;

    public bool GetFlag(BundlePath path) => Get(path).Map(value => value.AsBool()).GetOrElse(false);

    public int GetCount(BundlePath path) => Get(path).Map(value => value.AsInt()).GetOrElse(0);

    /// <summary>Stored as ticks.</summary>
    public Option<DateTimeOffset> GetTime(BundlePath path) =>
        Get(path).Map(value => new DateTimeOffset(value.AsLong(), TimeSpan.Zero));

    public void SetFlag(BundlePath path, bool value) => Set(path, value ? Option.Some<BundleValue>(true) : default);

    public void SetCount(BundlePath path, int value) => Set(path, value != 0 ? Option.Some<BundleValue>(value) : default);

    /// <summary>
    /// The offset is dropped: 12:00 at +02:00 comes back as 10:00 at zero, the same moment.
    /// </summary>
    public void SetTime(BundlePath path, Option<DateTimeOffset> value) => Set(path, value.Map(time => (BundleValue)time.UtcTicks));

    private void Set(BundlePath path, Option<BundleValue> value)
    {
        // Clearing a value grants no item, so a reset leaves a player without one as he is.
        if (value.IsExists && _item.IsEmpty) _item = Option.Some(inventory.GrantItem(blueprintId, checkBlueprint: true));
        _item.Just(item => item.Attributes.SetOrRemove(path, value));
    }
}
