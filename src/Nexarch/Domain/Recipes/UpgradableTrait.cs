/*
 * Ties an item to a progression through three attributes on the item: its type, the name of its
 * progression (the balance prefix) and its level. The constructors lead to the one that takes a
 * function from catalog and prefix to a progression; it writes or checks the type. InitBackbone
 * then stores prefix and level. Balance and Progression fetch the progression on first use and
 * keep it in the trait, while the level is read from the item each time.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Description;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Recipes;

/// <summary>The attributes in which an item keeps its level, unless a game names others.</summary>
public static class UpgradableTrait
{
    public static readonly BundlePath DefaultLevelAttr = "__level";
    public static readonly BundlePath DefaultItemTypeAttr = "__item_type";
    public static readonly BundlePath DefaultBalancePrefixAttr = "__balance_prefix";

    /// <summary>A trait whose balances are catalog models, read by their own constructors.</summary>
    public static UpgradableTrait<T> CreateUpgradableTrait<T>(
        ItemUnion item,
        ICatalog catalog,
        string itemType,
        BundlePath? itemTypeAttr = null,
        BundlePath? balancePrefixAttr = null,
        BundlePath? levelAttr = null)
        where T : new() =>
        new(
            catalog,
            item,
            static (from, balancePrefix) => from.CreateProgression<T>(balancePrefix).Value,
            itemType,
            itemTypeAttr,
            balancePrefixAttr,
            levelAttr);
}

/// <summary>
/// Gives an item levels: the item itself keeps its level and the name of its progression, and the catalog tells what the level means.
/// A new item needs <see cref="InitBackbone"/> once.
/// </summary>
public sealed class UpgradableTrait<T>
{
    public readonly ICatalog Catalog;
    public readonly ItemUnion Item;

    private readonly Func<ICatalog, string, UpgradableProgression<T>> _progressionFactory;
    private readonly BundlePath _balancePrefixAttr;
    private readonly BundlePath _levelAttr;
    /// <summary>
    /// Null until first needed, unless a constructor was given a progression. Once set it stays, so
    /// a prefix changed on the item later is not noticed by this trait.
    /// </summary>
    private UpgradableProgression<T>? _progression;

    public UpgradableTrait(
        ICatalog catalog,
        ItemUnion item,
        UpgradableBalanceFactory<ItemBlueprint, T> balanceEntryFactory,
        string itemType,
        BundlePath? itemTypeAttr = null,
        BundlePath? balancePrefixAttr = null,
        BundlePath? levelAttr = null)
        : this(catalog, item, ProgressionsOf(balanceEntryFactory), itemType, itemTypeAttr, balancePrefixAttr, levelAttr)
    {
    }

    /// <summary>
    /// With the progression set from the start, Progression works even on an item without a
    /// backbone. Balance still needs the item's level.
    /// </summary>
    public UpgradableTrait(
        ICatalog catalog,
        ItemUnion item,
        UpgradableProgression<T> progression,
        string itemType,
        BundlePath? itemTypeAttr = null,
        BundlePath? balancePrefixAttr = null,
        BundlePath? levelAttr = null)
        : this(catalog, item, Always(progression), itemType, itemTypeAttr, balancePrefixAttr, levelAttr) => _progression = progression;

    public UpgradableTrait(
        ICatalog catalog,
        ItemUnion item,
        Func<ICatalog, string, UpgradableProgression<T>> progression,
        string itemType,
        BundlePath? itemTypeAttr = null,
        BundlePath? balancePrefixAttr = null,
        BundlePath? levelAttr = null)
    {
        Catalog = Ensure.NotNull(catalog, nameof(catalog));
        Item = Ensure.NotNull(item, nameof(item));
        _progressionFactory = Ensure.NotNull(progression, nameof(progression));
        Ensure.NotBlank(itemType, nameof(itemType));
        _balancePrefixAttr = balancePrefixAttr ?? UpgradableTrait.DefaultBalancePrefixAttr;
        _levelAttr = levelAttr ?? UpgradableTrait.DefaultLevelAttr;
        // A read-only item is neither written nor compared, so a wrong type shows only on a live
        // one. There a missing type is stored, and a different one throws.
        if (!item.IsReadonly) SetOnce(itemTypeAttr ?? UpgradableTrait.DefaultItemTypeAttr, itemType, "item type", "item type");
    }

    /// <summary>A level that the progression does not have can be set; only its balance is missing.</summary>
    public int Level
    {
        get => Item.Attributes[_levelAttr].AsInt();
        set => Item.Attributes.Set(_levelAttr, value);
    }

    /// <summary>
    /// The progression's indexer throws for a level it lacks: with three levels, Level = 4 can be
    /// stored, but reading Balance then fails.
    /// </summary>
    public T Balance => GetProgression()[Level];

    public IEnumerable<UpgradableProgression<T>.Entry> Progression => GetProgression().Entries;

    /// <summary>
    /// Both attributes must exist. An item with just one of them counts as not initialized, and
    /// InitBackbone can complete it.
    /// </summary>
    public bool IsBackboneInitialized() =>
        Item.Attributes.GetStringOptional(_balancePrefixAttr).IsExists & Item.Attributes.GetIntOptional(_levelAttr).IsExists;

    /// <summary>Names the item's progression and gives it its first level.</summary>
    public void InitBackbone(string balancePrefix, int initialLevel)
    {
        Ensure.NotBlank(balancePrefix, nameof(balancePrefix));
        if (IsBackboneInitialized())
        {
            throw new NexarchException(
                $"Can't initialize item with upgradable trait, because it already initialized (item_id={Item.Id})");
        }

        // Only a half-filled item can hold either value here. A prefix already there must equal
        // the given one, and this is checked first, so a mismatch throws before a level is
        // written. A level already there wins: an item at level 5 without a prefix stays at 5 even
        // if initialLevel is 1.
        SetOnce(_balancePrefixAttr, balancePrefix, "item balance prefix", "balance prefix");
        if (Item.Attributes.GetIntOptional(_levelAttr).IsEmpty) Level = initialLevel;
    }

    private static Func<ICatalog, string, UpgradableProgression<T>> ProgressionsOf(
        UpgradableBalanceFactory<ItemBlueprint, T> balanceEntryFactory)
    {
        // Checked outside the lambda, so a missing factory fails in the constructor and not at the
        // first read of a balance.
        Ensure.NotNull(balanceEntryFactory, nameof(balanceEntryFactory));
        // The base blueprint goes to the factory unchanged. While caching is enabled, Create keeps
        // the result by catalog version and lower-cased prefix, so a second trait with the same T
        // and prefix gets the first one's balances even if its own factory differs.
        return (catalog, balancePrefix) =>
            UpgradableProgression<T>.Create(catalog, balancePrefix, blueprint => blueprint, balanceEntryFactory);
    }

    private static Func<ICatalog, string, UpgradableProgression<T>> Always(UpgradableProgression<T> progression)
    {
        Ensure.NotNull(progression, nameof(progression));
        return (_, _) => progression;
    }

    private UpgradableProgression<T> GetProgression()
    {
        if (_progression is null)
        {
            // Checked only when a progression has to be made, since its name comes from the prefix
            // attribute.
            if (!IsBackboneInitialized())
                throw new NexarchException($"Can't create UpgradableProgression for not initialized item (item_id={Item.Id})");

            _progression = _progressionFactory(Catalog, Item.Attributes[_balancePrefixAttr].AsString());
        }

        return _progression;
    }

    /// <summary>
    /// Stores a value that must not change afterwards: a missing one is written, an equal one is
    /// left alone, any other throws. The two names only word the error.
    /// </summary>
    private void SetOnce(BundlePath path, string value, string existName, string specifiedName)
    {
        var exist = Item.Attributes.GetStringOptional(path);
        if (exist.IsEmpty)
        {
            Item.Attributes.Set(path, value);
        }
        else if (!exist.Match(value))
        {
            // Makes the name fit the key=value list of the message: "balance prefix" gives
            // exist_balance_prefix and specified_balance_prefix.
            var key = specifiedName.Replace(' ', '_');
            throw new NexarchException(
                $"Exist {existName} does not correspond to specified {specifiedName} "
                + $"(item_id={Item.Id},exist_{key}={exist.Value},specified_{key}={value})");
        }
    }
}
