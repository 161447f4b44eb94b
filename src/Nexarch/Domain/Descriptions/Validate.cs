/*
 * Turns loosely typed catalog attributes into typed values, with failures that carry a property
 * name and a location. Most readers end in Read, which looks the value up, converts it and gives
 * an empty option when it is absent. The required variants then pass that option through Required,
 * and the variants with a default fill it in. A value of the wrong type is therefore an error even
 * where the attribute is optional or has a default. Flags are read apart from this path, because
 * they also accept words.
 */
using System.Globalization;
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;

namespace Nexarch.Domain;

/// <summary>
/// Reads one attribute of catalog data, typed, or tells what is wrong with it. Combine several results with
/// <see cref="Validated"/>, so that an author sees all faults at once. A given message replaces the default one.
/// </summary>
public static class Validate
{
    /// <summary>
    /// Success carries the blueprint itself, so that further checks can be chained to it.
    /// </summary>
    public static Validated<ItemBlueprint> ShouldHasTag(ItemBlueprint blueprint, Tag tag, string? msg = null) => blueprint.HasTag(tag)
        ? Validated.Success(blueprint)
        : Validated.Fail<ItemBlueprint>("tag", msg ?? $"Blueprint with id '{blueprint.Id}' should be marked with '{tag}' tag.", blueprint);

    /// <summary>
    /// A missing value is reported here under the bare path, while the overload for a bundle puts
    /// "attr/" before it. For the path "name" that is "name" against "attr/name". A value of the
    /// wrong type is reported under the bare path by both.
    /// </summary>
    public static Validated<string> ShouldHasStringAttr(ItemBlueprint blueprint, BundlePath path, string? msg = null) =>
        ShouldHasOptStringAttr(blueprint, path, msg).FlatMap(value => Required(value, path.Value, path, blueprint, msg));

    public static Validated<string> ShouldHasStringAttr(
        IReadonlyBundle attributes, BundlePath path, IErrorLocation location, string? msg = null) =>
        ShouldHasOptStringAttr(attributes, path, location, msg).FlatMap(value => Required(value, $"attr/{path}", path, location, msg));

    /// <summary>
    /// The default stands in for an absent attribute only; a value that can't be read as text still
    /// fails.
    /// </summary>
    public static Validated<string> ShouldHasStringAttr(
        IReadonlyBundle attributes, BundlePath path, string defaultValue, IErrorLocation location, string? msg = null) =>
        ShouldHasOptStringAttr(attributes, path, location, msg).Map(value => value.GetOrElse(defaultValue));

    public static Validated<Option<string>> ShouldHasOptStringAttr(ItemBlueprint blueprint, BundlePath path, string? msg = null) =>
        ShouldHasOptStringAttr(blueprint.Attributes, path, blueprint, msg);

    public static Validated<Option<string>> ShouldHasOptStringAttr(
        IReadonlyBundle attributes, BundlePath path, IErrorLocation location, string? msg = null) =>
        Read(attributes, path, path.Value, location, msg, value => value.AsString());

    public static Validated<int> ShouldHasIntAttr(ItemBlueprint blueprint, BundlePath path, string? msg = null) =>
        ShouldHasIntAttr(blueprint.Attributes, path, blueprint, msg);

    /// <summary>
    /// A failed conversion skips Required, so one bad attribute gives one error: either wrong type
    /// or missing, not both.
    /// </summary>
    public static Validated<int> ShouldHasIntAttr(IReadonlyBundle bundle, BundlePath path, IErrorLocation location, string? msg = null) =>
        ShouldHasOptIntAttr(bundle, path, location, msg).FlatMap(value => Required(value, $"attr/{path}", path, location, msg));

    public static Validated<int> ShouldHasIntAttr(ItemBlueprint blueprint, BundlePath path, int defaultValue, string? msg = null) =>
        ShouldHasIntAttr(blueprint.Attributes, path, defaultValue, blueprint, msg);

    /// <summary>
    /// With a default of 5, an absent attribute gives 5, but one that AsInt rejects gives an error
    /// and not 5.
    /// </summary>
    public static Validated<int> ShouldHasIntAttr(
        IReadonlyBundle bundle, BundlePath path, int defaultValue, IErrorLocation location, string? msg = null) =>
        ShouldHasOptIntAttr(bundle, path, location, msg).Map(value => value.GetOrElse(defaultValue));

    public static Validated<Option<int>> ShouldHasOptIntAttr(ItemBlueprint blueprint, BundlePath path, string? msg = null) =>
        ShouldHasOptIntAttr(blueprint.Attributes, path, blueprint, msg);

    /// <summary>
    /// A success with an empty option means absent, so callers can tell it from a stored 0.
    /// </summary>
    public static Validated<Option<int>> ShouldHasOptIntAttr(
        IReadonlyBundle bundle, BundlePath path, IErrorLocation location, string? msg = null) =>
        Read(bundle, path, $"attr/{path}", location, msg, value => value.AsInt());

    public static Validated<double> ShouldHasDoubleAttr(ItemBlueprint blueprint, BundlePath path, string? msg = null) =>
        ShouldHasDoubleAttr(blueprint.Attributes, path, blueprint, msg);

    public static Validated<double> ShouldHasDoubleAttr(
        IReadonlyBundle bundle, BundlePath path, IErrorLocation location, string? msg = null) =>
        ShouldHasOptDoubleAttr(bundle, path, location, msg).FlatMap(value => Required(value, $"attr/{path}", path, location, msg));

    public static Validated<Option<double>> ShouldHasOptDoubleAttr(ItemBlueprint blueprint, BundlePath path, string? msg = null) =>
        ShouldHasOptDoubleAttr(blueprint.Attributes, path, blueprint, msg);

    public static Validated<Option<double>> ShouldHasOptDoubleAttr(
        IReadonlyBundle bundle, BundlePath path, IErrorLocation location, string? msg = null) =>
        Read(bundle, path, $"attr/{path}", location, msg, value => value.AsDouble());

    public static Validated<double> ShouldHasPositiveDoubleAttr(ItemBlueprint blueprint, BundlePath path, string? msg = null) =>
        ShouldHasDoubleAttr(blueprint, path, msg)
            .And(value => value > 0, path.Value, $"'{path}' should be positive value (>= 0)", blueprint);

    /// <summary>Takes a duration, or a text such as "1h 30m".</summary>
    public static Validated<Option<TimeSpan>> ShouldHasOptTimeSpanAttr(
        IReadonlyBundle bundle, BundlePath path, IErrorLocation location, string? msg = null) =>
        Read(bundle, path, $"attr/{path}", location, msg, value => value.AsTimeSpanWithConversion());

    /// <summary>Takes the name of a member; letter case does not count.</summary>
    public static Validated<T> ShouldHasEnumAttr<T>(ItemBlueprint blueprint, BundlePath path, string? msg = null)
        where T : struct, Enum =>
        ShouldHasStringAttr(blueprint, path, msg).FlatMap(text =>
        {
            // TryParse also accepts digits, so "99" would succeed for an enum without such a
            // member; IsDefined refuses it. Digits that equal a member's value do pass.
            if (Enum.TryParse<T>(text, ignoreCase: true, out var value) && Enum.IsDefined(value)) return Validated.Success(value);

            var names = string.Join(", ", Enum.GetNames<T>().Select(name => $"'{name}'"));
            return Validated.Fail<T>($"attr/{path}", $"'{text}' is not one of: {names}.", blueprint);
        });

    public static Validated<bool> ShouldHasBoolAttr(ItemBlueprint blueprint, BundlePath property, bool defaultValue) =>
        ShouldHasBoolAttr(blueprint.Attributes, property, blueprint, defaultValue);

    /// <summary>Takes a flag, or a text such as "yes" or "n".</summary>
    public static Validated<bool> ShouldHasBoolAttr(
        IBundleAttributeProvider bundle, BundlePath property, IErrorLocation location, bool defaultValue)
    {
        // Only absence leads to the default. A value that is there but not understood is an error
        // below, so a typing mistake doesn't silently become the default.
        if (!bundle.GetOptional(property).TryGetValue(out var value)) return Validated.Success(defaultValue);

        // Null stands for "not understood" and keeps such input apart from false. "YES" is lowered
        // to "yes" and gives true; "on", a text with spaces around it, or a number gives null.
        bool? flag = value.AsObject() switch
        {
            bool held => held,
            string text => text.ToLower(CultureInfo.InvariantCulture) switch
            {
                "yes" or "true" or "y" or "t" => true,
                "no" or "false" or "n" or "f" => false,
                _ => null,
            },
            _ => null,
        };
        // The pattern matches any flag that is not null, so a false that was read counts as
        // success.
        return flag is { } known
            ? Validated.Success(known)
            : Validated.Fail<bool>(
                property.Value, $"Property '{property}' can assign only one of: 'y', 'yes', 'true', 'n', 'no', 'false'.", location);
    }

    /// <summary>Takes the id of a loot box that the catalog has.</summary>
    public static Validated<LootBoxId> ShouldHasLootBoxId(ItemBlueprint blueprint, ICatalogData catalog, string property) =>
        ShouldHasStringAttr(blueprint, property).FlatMap(text =>
        {
            // An absent attribute has already failed in ShouldHasStringAttr; this catches one that
            // is there but blank, before an id is made of it.
            if (string.IsNullOrWhiteSpace(text))
                return Validated.Fail<LootBoxId>(property, "Loot box ID can't be null or whitespace.", blueprint);

            var id = LootBoxId.ValueOf(text);
            // The id must exist in the given catalog, so a mistyped one shows up when the data is
            // read rather than when the box is used.
            return catalog.FindLootBox(id).IsExists
                ? Validated.Success(id)
                : Validated.Fail<LootBoxId>(property, $"Loot box with ID '{id}' not found.", blueprint);
        });

    /// <summary>
    /// The property names the attribute in the error, while the path does the lookup; callers
    /// choose whether the two look alike.
    /// </summary>
    private static Validated<Option<T>> Read<T>(
        IReadonlyBundle bundle, BundlePath path, string property, IErrorLocation location, string? msg, Func<BundleValue, T> convert)
    {
        // Absence is no fault at this level; Required or a default decides later what it means.
        if (!bundle.GetOptional(path).TryGetValue(out var value)) return Validated.Success(Option.None<T>());

        try
        {
            // Only NexarchException and OverflowException from the conversion count as bad data.
            // Any other exception goes on to the caller.
            return Validated.Success(Option.Some(convert(value)));
        }
        catch (Exception error) when (error is NexarchException or OverflowException)
        {
            // The default message uses the .NET type name, so a reader of int says "must be
            // Int32". A given message replaces all of it, including the type that was found.
            return Validated.Fail<Option<T>>(
                property, msg ?? $"Attribute '{path}' must be {typeof(T).Name}, but {value.UnderlyingType.Name} was found.", location);
        }
    }

    /// <summary>
    /// Checks presence only, not content: a blank text that is there passes, and callers that mind
    /// must test it themselves.
    /// </summary>
    private static Validated<T> Required<T>(Option<T> value, string property, BundlePath path, IErrorLocation location, string? msg) =>
        value.TryGetValue(out var held)
            ? Validated.Success(held)
            : Validated.Fail<T>(property, msg ?? $"{location} should has attribute '{path}'.", location);
}
