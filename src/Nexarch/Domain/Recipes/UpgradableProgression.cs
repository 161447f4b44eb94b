using System.Collections.Concurrent;
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Recipes;

/// <summary>Makes the balance of one level from what was made of the base blueprint and from the level's own blueprint.</summary>
public delegate T UpgradableBalanceFactory<TBaseBalance, out T>(
    int level, Option<TBaseBalance> balanceBase, ItemBlueprint balanceForLevel);

/// <summary>Base of the balances that read their blueprints' attributes: a level repeats only what differs from the base.</summary>
public class UpgradableBalanceEntry(int level, Option<ItemBlueprint> balanceBase, ItemBlueprint balanceForLevel)
{
    public readonly int Level = level;
    public readonly Option<ItemBlueprint> BaseBalanceBlueprint = balanceBase;
    public readonly ItemBlueprint LevelBalanceBlueprint = balanceForLevel;

    public readonly IReadonlyBundle Attributes = balanceBase.TryGetValue(out var @base)
        ? new MergedAttributes(@base.Attributes, balanceForLevel.Attributes)
        : balanceForLevel.Attributes;
}

/// <summary>The balance of every level of one upgradable thing.</summary>
public sealed class UpgradableProgression<T>
{
    private readonly IReadOnlyList<T> _entriesByLevel;

    private UpgradableProgression(IReadOnlyList<T> entriesByLevel) => _entriesByLevel = entriesByLevel;

    public int FirstLevel => 1;

    public int LastLevel => _entriesByLevel.Count;

    public IEnumerable<Entry> Entries => _entriesByLevel.Select((balance, index) => new Entry(index + 1, balance));

    public T this[int level] => FindBalanceFor(level).TryGetValue(out var balance)
        ? balance
        : throw new NexarchException($"Balance entry of {typeof(T).Name} for level {level} is not defined.");

    /// <summary>
    /// Reports a missing progression and the errors of all levels. Whatever is made first of a name is kept for its catalog version;
    /// the functions of later calls are not asked.
    /// </summary>
    public static Validated<UpgradableProgression<T>> CreateVerified<TBaseBalance>(
        ICatalog catalog,
        string progressionName,
        Func<ItemBlueprint, TBaseBalance> baseBalanceMapper,
        UpgradableBalanceFactory<TBaseBalance, Validated<T>> factory)
    {
        if (UpgradableProgressionCache<T>.TryGet(catalog.Version, progressionName, out var cached)) return Validated.Success(cached!);

        var progression = catalog.Data.Progressions.FindProgression(progressionName);
        if (progression.IsEmpty)
            progression = CatalogProgressionsFactory.CreateLevelsOnlyProgression(progressionName, catalog.ItemBlueprintsById);

        if (progression.IsEmpty)
        {
            return Validated.Fail<UpgradableProgression<T>>(
                "progression", $"Items progression with name '{progressionName}' does not exists.");
        }

        var created = CreateProgression(progression.Value, baseBalanceMapper, factory);
        if (created.IsSuccess) UpgradableProgressionCache<T>.Add(catalog.Version, progressionName, created.Value);

        return created;
    }

    /// <summary>As <see cref="CreateVerified"/>, for a progression with a base blueprint that is known to be good.</summary>
    public static UpgradableProgression<T> Create<TBaseBalance>(
        ICatalog catalog,
        string progressionName,
        Func<ItemBlueprint, TBaseBalance> baseBalanceMapper,
        UpgradableBalanceFactory<TBaseBalance, T> factory)
    {
        if (UpgradableProgressionCache<T>.TryGet(catalog.Version, progressionName, out var cached)) return cached!;

        var progression = catalog.Data.Progressions.FindProgression(progressionName)
            .GetOrThrow(() => new NexarchException($"Progression does not exist (progression_name={progressionName})"));
        var created = CreateProgression(
            progression,
            baseBalanceMapper,
            (level, balanceBase, balanceForLevel) => Validated.Success(factory(level, balanceBase, balanceForLevel))).Value;
        UpgradableProgressionCache<T>.Add(catalog.Version, progressionName, created);
        return created;
    }

    public Option<T> FindBalanceFor(int level) =>
        level >= FirstLevel && level <= LastLevel ? Option.Some(_entriesByLevel[level - 1]) : default;

    private static Validated<UpgradableProgression<T>> CreateProgression<TBaseBalance>(
        CatalogProgression progression,
        Func<ItemBlueprint, TBaseBalance> baseBalanceMapper,
        UpgradableBalanceFactory<TBaseBalance, Validated<T>> factory)
    {
        var balanceBase = progression.Base.Map(baseBalanceMapper);
        var levels = progression.Levels.Select((blueprint, index) => factory(index + 1, balanceBase, blueprint)).ToList();
        var errors = levels.SelectMany(level => level.Errors).ToList();
        return errors.Count > 0
            ? Validated.Fail<UpgradableProgression<T>>(errors)
            : Validated.Success(new UpgradableProgression<T>([.. levels.Select(level => level.Value)]));
    }

    /// <summary>One level and its balance.</summary>
    public readonly record struct Entry(int Level, T Balance);
}

/// <summary>Switches the keeping of progressions off, for a process that sees different catalogs of one version.</summary>
public static class UpgradableProgressionCache
{
    public static bool Enabled { get; set; } = true;
}

/// <summary>Keeps each progression for as long as the process runs; the first one stored for a key stays.</summary>
public static class UpgradableProgressionCache<T>
{
    private static readonly ConcurrentDictionary<(CatalogVersion Version, string Name), UpgradableProgression<T>> Cache = new();

    public static bool TryGet(CatalogVersion catalogVersion, string progressionName, out UpgradableProgression<T>? progression)
    {
        progression = null;
        return UpgradableProgressionCache.Enabled && Cache.TryGetValue(Key(catalogVersion, progressionName), out progression);
    }

    public static void Add(CatalogVersion catalogVersion, string progressionName, UpgradableProgression<T> progression)
    {
        if (UpgradableProgressionCache.Enabled) Cache.TryAdd(Key(catalogVersion, progressionName), progression);
    }

    private static (CatalogVersion Version, string Name) Key(CatalogVersion version, string name) => (version, name.ToLowerInvariant());
}
