/*
 * Shows a stored and a live item through one type, copying the fixed values at construction and
 * wrapping the attributes.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Items;

/// <summary>An item of a stored or of a live player. A live item always has the same union.</summary>
public sealed class ItemUnion : AggregateUnion<ItemSnapshot, IItem>
{
    private const string ReadonlyMessage = "Can't mutate readonly item.";

    public readonly ItemId Id;
    public readonly ItemBlueprintId BlueprintId;
    public readonly DateTime CreatedAt;
    public readonly BundleUnion Attributes;

    private Dictionary<string, object>? _tempData;

    /// <summary>
    /// Makes a new union on each call, so use Wrap for live items to get the one they keep.
    /// </summary>
    public ItemUnion(IItem item)
        : base(Either<ItemSnapshot, IItem>.Right(item), ReadonlyMessage) =>
        (Id, BlueprintId, CreatedAt, Attributes) = (item.Id, item.BlueprintId, item.CreatedAt, new BundleUnion(item.Attributes));

    public ItemUnion(ItemSnapshot snapshot)
        : base(Either<ItemSnapshot, IItem>.Left(snapshot), ReadonlyMessage) =>
        (Id, BlueprintId, CreatedAt, Attributes) =
            (snapshot.Id, snapshot.BlueprintId, snapshot.CreatedAt, new BundleUnion(snapshot.Attributes));

    /// <summary>
    /// A live item's data sits in the item and is shared by its unions; a stored item's data lives
    /// in this union alone.
    /// </summary>
    public Dictionary<string, object> TempData => IsReadonly ? _tempData ??= [] : Live.TempData;

    /// <summary>
    /// Only Item keeps a union; another implementation of IItem gets a new one each time.
    /// </summary>
    public static ItemUnion Wrap(IItem item) => item is Item live ? live.Union : new(item);

    public static ItemUnion Wrap(ItemSnapshot snapshot) => new(snapshot);

    public static implicit operator ItemUnion(ItemSnapshot snapshot) => new(snapshot);
}
