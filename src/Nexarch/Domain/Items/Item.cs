/*
 * Holds one item of a live inventory, whose id, blueprint and creation time stay fixed while its
 * attributes change by events. Restore gives the item a child context, which the attributes share,
 * so Detach cuts off this item without touching its neighbours.
 */
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Items;

/// <summary>An item of a live inventory. It changes only through its attributes.</summary>
internal sealed class Item : EventsPlayerEntity<ItemSnapshot>, IItem
{
    private static readonly EventPath AttributesPath = new("attr");

    private readonly IChildOperationContext _context;
    private readonly Bundle _attributes;
    private Dictionary<string, object>? _tempData;

    private Item(IChildOperationContext context, EventPath path, ItemSnapshot snapshot)
        : base(context, path)
    {
        _context = context;
        _attributes = Bundle.Restore(context, path.CombineWith(AttributesPath), snapshot.Attributes);
        Id = snapshot.Id;
        BlueprintId = snapshot.BlueprintId;
        CreatedAt = snapshot.CreatedAt;
    }

    public ItemId Id { get; }

    public ItemBlueprintId BlueprintId { get; }

    public DateTime CreatedAt { get; }

    public IMutableBundle Attributes => _attributes;

    /// <summary>
    /// Created on first use, so items without such data cost no dictionary.
    /// </summary>
    public Dictionary<string, object> TempData => _tempData ??= [];

    /// <summary>What rules read it through, the same as long as it lives.</summary>
    public ItemUnion Union => field ??= new ItemUnion(this);

    public override IEnumerable<IEventsPlayer> Underlying => [_attributes];

    /// <summary>
    /// The item's number becomes part of its path, which keeps events for the attributes of
    /// different items apart.
    /// </summary>
    public static Item Restore(IOperationContext parentContext, EventPath parentPath, ItemSnapshot snapshot) =>
        new(parentContext.CreateChild(), parentPath.CombineWith(new EventPath(snapshot.Id.Value.ToString())), snapshot);

    public void Detach() => _context.Detach();

    /// <summary>
    /// An item has no events of its own; those for its attributes belong to the bundle listed in
    /// Underlying.
    /// </summary>
    public override void Play(IEvent @event) => throw EventsPlayerExtensions.Unexpected(@event);

    public override ItemSnapshot CreateSnapshot() => new(Id, BlueprintId, CreatedAt, _attributes.CreateSnapshot());
}
