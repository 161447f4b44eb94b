/*
 * Picks blueprints or progressions from a catalog by tag and makes a model of each. Single
 * blueprints go through Parsers.Parse. Progressions go through CreateProgression, which hands
 * Parsers.ParseProgressionEntry to UpgradableProgression for the levels. Both collecting methods
 * keep going after a bad entry and return either all models or all errors. A type without tags is
 * a mistake in code, not in data, so it throws instead of ending up in the result.
 */
using System.Reflection;
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Recipes;

namespace Nexarch.Domain.Model.Description;

/// <summary>Put it on a catalog model: it is made of the blueprints that carry all these tags.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class TagsAttribute(string tag, params string[] tags) : Attribute
{
    /// <summary>
    /// The separate first parameter makes the compiler refuse an attribute without a tag.
    /// </summary>
    public Tag[] Tags { get; } = [Tag.ValueOf(tag), .. tags.Select(Tag.ValueOf)];
}

/// <summary>Makes all models of one kind from a catalog: all of them, or the errors of every bad one.</summary>
public static class CatalogExtensions
{
    /// <summary>
    /// The new model takes no argument: its constructor finds the blueprint through the context
    /// that Parsers.Parse makes current.
    /// </summary>
    public static Validated<IReadOnlyCollection<T>> Collect<T>(this ICatalog catalog, Func<IReadOnlyCollection<Tag>>? tagsProvider = null)
        where T : new() => catalog.Collect(_ => new T(), tagsProvider);

    public static Validated<IReadOnlyCollection<T>> Collect<T>(
        this ICatalog catalog, Func<ItemBlueprint, T> f, Func<IReadOnlyCollection<Tag>>? tagsProvider = null)
    {
        // All tags must match, so a provider that returns no tags selects every blueprint.
        var tags = GetTags<T>(tagsProvider);
        var errors = new List<ValidationError>();
        var models = new List<T>();
        foreach (var blueprint in catalog.ItemBlueprints.Where(blueprint => tags.All(blueprint.HasTag)))
        {
            var model = Parsers.Parse(catalog, blueprint, f);
            errors.AddRange(model.Errors);
            if (model.IsSuccess) models.Add(model.Value);
        }

        // One bad blueprint fails the whole collection: with 10 blueprints of which 2 are bad, the
        // caller gets the errors of both and none of the 8 models.
        return errors.Count > 0 ? Validated.Fail<IReadOnlyCollection<T>>(errors) : Validated.Success<IReadOnlyCollection<T>>(models);
    }

    public static Validated<IReadOnlyDictionary<string, UpgradableProgression<T>>> CollectProgressions<T>(
        this ICatalog catalog, Func<IReadOnlyCollection<Tag>>? tagsProvider = null)
        where T : new() => catalog.CollectProgressions((_, _, _) => new T(), tagsProvider);

    /// <summary>The tags of the base blueprint count.</summary>
    public static Validated<IReadOnlyDictionary<string, UpgradableProgression<T>>> CollectProgressions<T>(
        this ICatalog catalog, Func<int, Option<ItemBlueprint>, ItemBlueprint, T> f, Func<IReadOnlyCollection<Tag>>? tagsProvider = null)
    {
        var tags = GetTags<T>(tagsProvider);
        var errors = new List<ValidationError>();
        // Keeps the progressions in catalog order. Add throws on a repeated name.
        var progressions = new OrderedDictionary<string, UpgradableProgression<T>>();
        foreach (var found in catalog.Progressions.Where(progression => tags.All(tag => progression.Base.Value.HasTag(tag))))
        {
            var progression = catalog.CreateProgression(found.Name, f);
            errors.AddRange(progression.Errors);
            if (progression.IsSuccess) progressions.Add(found.Name, progression.Value);
        }

        return errors.Count > 0
            ? Validated.Fail<IReadOnlyDictionary<string, UpgradableProgression<T>>>(errors)
            : Validated.Success<IReadOnlyDictionary<string, UpgradableProgression<T>>>(progressions);
    }

    public static Validated<UpgradableProgression<T>> CreateProgression<T>(this ICatalog catalog, string progressionName)
        where T : new() => catalog.CreateProgression(progressionName, (_, _, _) => new T());

    /// <summary>
    /// The base passes through unparsed, so f receives it as a blueprint beside that of the level.
    /// </summary>
    public static Validated<UpgradableProgression<T>> CreateProgression<T>(
        this ICatalog catalog, string progressionName, Func<int, Option<ItemBlueprint>, ItemBlueprint, T> f) =>
        UpgradableProgression<T>.CreateVerified(
            catalog,
            progressionName,
            blueprint => blueprint,
            (level, balanceBase, balanceForLevel) => Parsers.ParseProgressionEntry(catalog, level, balanceBase, balanceForLevel, f));

    /// <summary>
    /// A provider wins over the attribute, which is then not looked at.
    /// </summary>
    private static Tag[] GetTags<T>(Func<IReadOnlyCollection<Tag>>? tagsProvider) => tagsProvider is not null
        ? [.. tagsProvider()]
        : typeof(T).GetCustomAttribute<TagsAttribute>()?.Tags
            ?? throw new NexarchException($"Class {typeof(T).Name} should be annotated with TagsAttribute.");
}
