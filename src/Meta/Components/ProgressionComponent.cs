/*
 * Ties an entity's level and its balance values to an UpgradableTrait that works on the entity's
 * item. InitNewItem prepares an item as it is granted, while the first read of a level or balance
 * wraps Mutable and keeps the trait. Both go through Init, so an item is set up the same way
 * whichever comes first.
 */
namespace Tharn.Meta;

/// <summary>Reads items that may have levels.</summary>
public static class ProgressionComponent
{
    public static bool Deconstruct(ItemUnion item, out string? prefix) =>
        item.Attributes.GetStringOptional(UpgradableTrait.DefaultBalancePrefixAttr).TryGetValue(out prefix);
}

/// <summary>Gives an entity levels of its own. Its level stands in the item, so even reading it grants the item.</summary>
public sealed class ProgressionComponent<TEntity, TProgressionEntry>(TEntity entity, string itemType, string progressionPrefix)
    : ComponentBase<TEntity>(entity)
    where TEntity : Entity<TEntity>
    where TProgressionEntry : new()
{
    /// <summary>
    /// InitNewItem does not fill this; it stays null until the first read through Progression.
    /// </summary>
    private UpgradableTrait<TProgressionEntry>? _progression;

    public int Level => Progression.Level;

    public int MaxLevel => Progression.Progression.Max(entry => entry.Level);

    public bool IsMaxLevelReached => Level >= MaxLevel;

    public TProgressionEntry Balance => Progression.Balance;

    /// <summary>
    /// Searches by the entry's level and not by its position; empty if no entry has that level.
    /// </summary>
    public Option<TProgressionEntry> this[int level] =>
        Progression.Progression.Where(entry => entry.Level == level).Select(entry => entry.Balance).FirstOption();

    private UpgradableTrait<TProgressionEntry> Progression => _progression ??= Init(Mutable);

    public void MoveToNextLevel()
    {
        // With a maximum of 10, level 9 moves to 10 and level 10 throws.
        if (IsMaxLevelReached) throw new TharnException($"{typeof(TEntity).FullName} already reached max level {MaxLevel}.");

        Progression.Level++;
    }

    /// <summary>
    /// The trait is dropped: the call is made for what it writes into the item.
    /// </summary>
    public override void InitNewItem(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item) => Init(item);

    private UpgradableTrait<TProgressionEntry> Init(ItemUnion item)
    {
        var trait = UpgradableTrait.CreateUpgradableTrait<TProgressionEntry>(item, Entity.Catalog.Raw, itemType);
        // Without this test, an item that already has a level would be set up again from 1.
        if (!trait.IsBackboneInitialized()) trait.InitBackbone(progressionPrefix, 1);

        return trait;
    }
}
