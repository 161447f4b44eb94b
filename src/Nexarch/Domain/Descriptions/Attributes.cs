/*
 * Creates the typed attributes that a model's constructor assigns to its fields. The plain ones
 * only record a name and perhaps a default; the read happens when the object is converted to the
 * field's type, using the blueprint in BlueprintParseContext.Current. The conversion must
 * therefore take place during parsing, and calls such as Positive or FromBase must come before it.
 * The Custom methods wrap a function instead, and most of them fill in the parameters that the
 * function leaves out.
 */
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Description;

/// <summary>
/// Declares what the constructor of a catalog model reads: <c>Count = Attributes.Int("count").Positive();</c>. Without a default the
/// attribute must be there.
/// </summary>
public static class Attributes
{
    /// <summary>
    /// The empty option marks the attribute as required; Read in the attribute's class decides by
    /// it.
    /// </summary>
    public static StringAttribute String(BundlePath name) => new(name, default);

    public static StringAttribute String(BundlePath name, string defaultValue) => new(name, Option.Some(defaultValue));

    public static StringOptAttribute StringOpt(BundlePath name) => new(name);

    public static BoolAttribute Bool(BundlePath name) => new(name, default);

    public static BoolAttribute Bool(BundlePath name, bool defaultValue) => new(name, Option.Some(defaultValue));

    /// <summary>
    /// Gives an Option, so the model can tell a missing flag from one set to false.
    /// </summary>
    public static BoolOptAttribute BoolOpt(BundlePath name) => new(name);

    public static IntAttribute Int(BundlePath name) => new(name, default);

    /// <summary>
    /// Option.Some keeps a default of 0 apart from having no default, which a bare int could not
    /// do.
    /// </summary>
    public static IntAttribute Int(BundlePath name, int defaultValue) => new(name, Option.Some(defaultValue));

    public static IntOptAttribute IntOpt(BundlePath name) => new(name);

    public static DoubleAttribute Double(BundlePath name) => new(name, default);

    public static DoubleAttribute Double(BundlePath name, double defaultValue) => new(name, Option.Some(defaultValue));

    public static DoubleOptAttribute DoubleOpt(BundlePath name) => new(name);

    public static EnumAttribute<T> Enum<T>(BundlePath name)
        where T : struct, Enum => new(name, default);

    public static EnumAttribute<T> Enum<T>(BundlePath name, T defaultValue)
        where T : struct, Enum => new(name, Option.Some(defaultValue));

    public static Custom<T> Custom<T>(Func<ItemBlueprint, T> f) => new((ICatalog _, ItemBlueprint blueprint) => f(blueprint));

    /// <summary>
    /// A lambda that returns Validated of int fits the overload above too, but the compiler prefers
    /// this more specific one, so T becomes int and the function can report its own errors.
    /// </summary>
    public static Custom<T> Custom<T>(Func<ItemBlueprint, Validated<T>> f) =>
        new((ICatalog _, ItemBlueprint blueprint) => f(blueprint));

    public static Custom<T> Custom<T>(Func<ICatalog, ItemBlueprint, T> f) => new(f);

    public static Custom<T> Custom<T>(Func<ICatalog, ItemBlueprint, Validated<T>> f) => new(f);

    /// <summary>
    /// The base blueprint comes first and the level second. Both have the same type, so the
    /// compiler won't notice if they are swapped.
    /// </summary>
    public static Custom<T> Custom<T>(Func<ItemBlueprint, ItemBlueprint, T> f) =>
        new((ICatalog _, ItemBlueprint @base, ItemBlueprint level) => f(@base, level));

    public static Custom<T> Custom<T>(Func<ItemBlueprint, ItemBlueprint, Validated<T>> f) =>
        new((ICatalog _, ItemBlueprint @base, ItemBlueprint level) => f(@base, level));

    public static Custom<T> Custom<T>(Func<int, ItemBlueprint, ItemBlueprint, T> f) =>
        new((ICatalog _, int number, ItemBlueprint @base, ItemBlueprint level) => f(number, @base, level));

    public static Custom<T> Custom<T>(Func<int, ItemBlueprint, ItemBlueprint, Validated<T>> f) =>
        new((ICatalog _, int number, ItemBlueprint @base, ItemBlueprint level) => f(number, @base, level));

    public static Custom<T> Custom<T>(Func<ICatalog, int, ItemBlueprint, ItemBlueprint, Validated<T>> f) => new(f);

    /// <summary>
    /// The base is an Option here, for progressions without one, such as those from
    /// CatalogProgressionsFactory.CreateLevelsOnlyProgression. The function has to handle the empty
    /// case.
    /// </summary>
    public static Custom<T> Custom<T>(Func<int, Option<ItemBlueprint>, ItemBlueprint, T> f) =>
        new((ICatalog _, int number, Option<ItemBlueprint> @base, ItemBlueprint level) => f(number, @base, level));

    public static Custom<T> Custom<T>(Func<int, Option<ItemBlueprint>, ItemBlueprint, Validated<T>> f) =>
        new((ICatalog _, int number, Option<ItemBlueprint> @base, ItemBlueprint level) => f(number, @base, level));

    /// <summary>
    /// Goes through the form with a plain ItemBlueprint as base. The explicit parameter types
    /// matter: they alone tell this lambda from the one with an optional base, which has as many
    /// parameters.
    /// </summary>
    public static Custom<T> CustomFromBase<T>(Func<ItemBlueprint, T> f) =>
        new((ICatalog _, ItemBlueprint @base, ItemBlueprint _) => f(@base));

    public static Custom<T> CustomFromBase<T>(Func<ItemBlueprint, Validated<T>> f) =>
        new((ICatalog _, ItemBlueprint @base, ItemBlueprint _) => f(@base));

    /// <summary>
    /// Takes the base as an Option although it ignores it, so the signature does not ask for a base
    /// blueprint.
    /// </summary>
    public static Custom<T> CustomFromLevel<T>(Func<ItemBlueprint, T> f) =>
        new((ICatalog _, Option<ItemBlueprint> _, ItemBlueprint level) => f(level));

    public static Custom<T> CustomFromLevel<T>(Func<ItemBlueprint, Validated<T>> f) =>
        new((ICatalog _, Option<ItemBlueprint> _, ItemBlueprint level) => f(level));
}
