namespace Tharn.Meta;

/// <summary>A module that a player owns. It lies in his inventory until he installs it in a creature.</summary>
public abstract class Detail<TBlueprint>(TBlueprint blueprint, ItemUnion item) : IEquippable
    where TBlueprint : IDetailBlueprint
{
    public ItemId Id => item.Id;

    public TBlueprint Blueprint { get; } = blueprint;

    public IReadOnlyCollection<IEquipStrategy> EquipStrategies => Blueprint.EquipStrategies;

    /// <summary>Puts it in the creature's slot of its number, in the place of what is there.</summary>
    public void InstallTo(Tharn tharn)
    {
        if (!Blueprint.IsBelongsTo(tharn.BalancePrefix))
        {
            throw new TharnException(
                "Detail doesn't belong to tharn: "
                + $"detail tharn={string.Join(",", Blueprint.Tharn)}, target tharn={tharn.BalancePrefix}");
        }

        SlotsOf(tharn)[Blueprint.Slot - 1].Detail = this;
    }

    protected abstract IReadOnlyList<DetailSlot<TBlueprint>> SlotsOf(Tharn tharn);

    /// <summary>Finds the blueprint of an item that was marked as a detail of this kind, unless it has left the catalog.</summary>
    protected static bool TryFindBlueprint(
        ItemUnion item, string itemType, DetailsCollection<TBlueprint> blueprints, [MaybeNullWhen(false)] out TBlueprint blueprint)
    {
        blueprint = default;
        return item.Attributes.GetStringOptional(Entity.ItemTypeAttr).Match(itemType)
            && blueprints.Find(item.BlueprintId).TryGetValue(out blueprint);
    }
}
