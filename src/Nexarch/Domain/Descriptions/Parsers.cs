/*
 * Runs a model's constructor or factory inside a new BlueprintParseContext, which is current on
 * the thread only during that call. What the constructor registers or throws comes back as a
 * failed Validated. Parse fills Blueprint and ParseProgressionEntry fills LevelBlueprint and
 * Level, and this decides which readers the model may use.
 */
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Description;

/// <summary>Makes one catalog model, whose constructor reads its fields by <see cref="Attributes"/>.</summary>
public static class Parsers
{
    public static Validated<T> Parse<T>(ICatalog catalog, ItemBlueprint blueprint)
        where T : new() => Parse(catalog, blueprint, _ => new T());

    /// <summary>For a model that reads nothing but its blueprint.</summary>
    public static Validated<T> Parse<T>(ItemBlueprint blueprint)
        where T : new() => Parse(blueprint, () => new T());

    public static Validated<T> Parse<T>(ItemBlueprint blueprint, Func<T> f) =>
        new BlueprintParseContext(null, typeof(T), default) { Blueprint = blueprint }.Run(f);

    public static Validated<T> Parse<T>(ICatalog catalog, ItemBlueprint blueprint, Func<ItemBlueprint, T> f) =>
        new BlueprintParseContext(catalog, typeof(T), default) { Blueprint = blueprint }.Run(() => f(blueprint));

    public static Validated<T> ParseProgressionEntry<T>(
        ICatalog catalog, int level, Option<ItemBlueprint> balanceBaseOpt, ItemBlueprint balanceForLevel)
        where T : new() => ParseProgressionEntry(catalog, level, balanceBaseOpt, balanceForLevel, (_, _, _) => new T());

    /// <summary>
    /// Blueprint stays null here, so a reader that calls RequireBlueprint fails the entry. An empty
    /// base is accepted until something calls RequireBaseBlueprint.
    /// </summary>
    public static Validated<T> ParseProgressionEntry<T>(
        ICatalog catalog,
        int level,
        Option<ItemBlueprint> balanceBaseOpt,
        ItemBlueprint balanceForLevel,
        Func<int, Option<ItemBlueprint>, ItemBlueprint, T> f) =>
        new BlueprintParseContext(catalog, typeof(T), balanceBaseOpt) { Level = level, LevelBlueprint = balanceForLevel }
            .Run(() => f(level, balanceBaseOpt, balanceForLevel));
}
