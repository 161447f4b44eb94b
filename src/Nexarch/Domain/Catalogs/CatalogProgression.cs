using System.Collections;
using Nexarch.Common;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>The levels of one upgradable thing, each a blueprint of its own, and the base blueprint that they may share.</summary>
public sealed class CatalogProgression(string name, Option<ItemBlueprint> @base, IReadOnlyList<ItemBlueprint> levels)
{
    public string Name { get; } = Ensure.NotBlank(name, nameof(name)).ToLowerInvariant();

    public Option<ItemBlueprint> Base { get; } = @base;

    public IReadOnlyList<ItemBlueprint> Levels { get; } = levels;
}

/// <summary>The progressions of a catalog by name; letter case does not count.</summary>
public sealed class CatalogProgressions : IEnumerable<CatalogProgression>
{
    public static readonly CatalogProgressions Empty = new([]);

    private readonly IReadOnlyDictionary<string, CatalogProgression> _progressions;

    public CatalogProgressions(IReadOnlyDictionary<string, CatalogProgression> progressions) => _progressions = progressions;

    public CatalogProgressions(IEnumerable<CatalogProgression> progressions)
        : this(progressions.ToDictionary(progression => progression.Name))
    {
    }

    public Option<CatalogProgression> FindProgression(string progressionName) =>
        _progressions.GetOptional(progressionName.ToLowerInvariant());

    public IEnumerator<CatalogProgression> GetEnumerator() => _progressions.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Finds progressions by the ids of blueprints: "armor_base" heads "armor_1", "armor_2" and so on.</summary>
public static class CatalogProgressionsFactory
{
    public const string BaseBlueprintSuffix = "_base";

    public static CatalogProgressions CreateFrom(IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> blueprints)
    {
        var progressions = new List<CatalogProgression>();
        foreach (var (id, blueprint) in blueprints)
        {
            if (IsBaseBlueprint(id, out var name) && CollectLevels(name, blueprints) is { Count: > 0 } levels)
                progressions.Add(new CatalogProgression(name, Option.Some(blueprint), levels));
        }

        return new CatalogProgressions(progressions);
    }

    public static Option<CatalogProgression> CreateLevelsOnlyProgression(
        string progressionName, IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> blueprints) =>
        CollectLevels(progressionName, blueprints) is { Count: > 0 } levels
            ? Option.Some(new CatalogProgression(progressionName, default, levels))
            : default;

    /// <summary>The suffix must stand at the end and nowhere before it.</summary>
    public static bool IsBaseBlueprint(ItemBlueprintId id, out string progressionName)
    {
        var length = id.Value.Length - BaseBlueprintSuffix.Length;
        var isBase = length >= 0 && id.Value.IndexOf(BaseBlueprintSuffix, StringComparison.Ordinal) == length;
        progressionName = isBase ? id.Value[..length] : "";
        return isBase;
    }

    /// <summary>Level 1 and what follows it without a gap.</summary>
    public static IReadOnlyList<ItemBlueprint> CollectLevels(
        string progressionName, IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> blueprints)
    {
        var levels = new List<ItemBlueprint>();
        while (blueprints.TryGetValue(ItemBlueprintId.Unsafe($"{progressionName}_{levels.Count + 1}"), out var level)) levels.Add(level);

        return levels;
    }
}
