using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Domain.Model.Items;

/// <summary>One item of a live player.</summary>
public interface IItem
{
    ItemId Id { get; }

    ItemBlueprintId BlueprintId { get; }

    DateTime CreatedAt { get; }

    IMutableBundle Attributes { get; }

    /// <summary>Scratch data of the game, which lasts as long as this object and is never stored.</summary>
    Dictionary<string, object> TempData { get; }

    /// <summary>Called when the item leaves the inventory: it can still be read, but no longer changed.</summary>
    void Detach();
}

/// <summary>One item as it is stored.</summary>
public sealed record ItemSnapshot(ItemId Id, ItemBlueprintId BlueprintId, DateTime CreatedAt, IReadonlyBundle Attributes)
{
    public override string ToString() => $"Id={Id},BlueprintId={BlueprintId},CreatedAt={CreatedAt},Attributes={Attributes}";
}
