/*
 * Defines how each kind of value is read from a blueprint. Converting an attribute to its value
 * runs Convert in the base class, which picks the blueprint, calls Read, applies the validators in
 * order and hands the outcome to the parse context. Read returns its outcome as a Validated, so a
 * bad value can be recorded while the constructor goes on. Types with a default use it for a
 * missing attribute, while the Opt types yield an Option.
 */
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Description;

public sealed class StringAttribute(BundlePath name, Option<string> defaultValue) : BlueprintAttribute<string>(name, defaultValue)
{
    /// <summary>
    /// With a default the optional reader is used, and the default only fills a gap: with the
    /// default "common", a missing attribute gives "common" and a set "rare" stays "rare".
    /// </summary>
    protected override Validated<string> Read(ItemBlueprint blueprint) => DefaultValue.TryGetValue(out var value)
        ? Validate.ShouldHasOptStringAttr(blueprint, Name).Map(text => text.GetOrElse(value))
        : Validate.ShouldHasStringAttr(blueprint, Name);
}

/// <summary>A text that may be missing.</summary>
public sealed class StringOptAttribute(BundlePath name) : BlueprintAttribute<Option<string>>(name, default)
{
    protected override Validated<Option<string>> Read(ItemBlueprint blueprint) => Validate.ShouldHasOptStringAttr(blueprint, Name);
}

public sealed class BoolAttribute(BundlePath name, Option<bool> defaultValue) : BlueprintAttribute<bool>(name, defaultValue)
{
    /// <summary>
    /// Absence has to be tested first, because the reader takes a fallback and so could not report
    /// a missing flag. Without a default, the false passed to it is reached only when the attribute
    /// is there.
    /// </summary>
    protected override Validated<bool> Read(ItemBlueprint blueprint) => DefaultValue.IsEmpty && IsAbsent(blueprint)
        ? Validated.Fail<bool>(Name.Value, $"Blueprint with id '{blueprint.Id}' should has attribute '{Name}'.", blueprint)
        : Validate.ShouldHasBoolAttr(blueprint, Name, DefaultValue.GetOrElse(false));
}

/// <summary>A flag that may be missing.</summary>
public sealed class BoolOptAttribute(BundlePath name) : BlueprintAttribute<Option<bool>>(name, default)
{
    /// <summary>
    /// Returns before Read runs, since Read would turn a missing flag into Some(false). A missing
    /// flag therefore skips the validators as well.
    /// </summary>
    protected override Option<bool> Convert() => IsAbsent(GetBlueprint()) ? default : base.Convert();

    protected override Validated<Option<bool>> Read(ItemBlueprint blueprint) =>
        Validate.ShouldHasBoolAttr(blueprint, Name, false).Map(Option.Some);
}

public sealed class IntAttribute(BundlePath name, Option<int> defaultValue) : BlueprintAttribute<int>(name, defaultValue)
{
    /// <summary>
    /// Adds a check and returns the same object so that calls can be chained. It has an effect only
    /// if called before the conversion to int.
    /// </summary>
    public IntAttribute Positive()
    {
        Demand(value => value > 0, "Value should be greater then zero");
        return this;
    }

    public IntAttribute NonNegative()
    {
        Demand(value => value >= 0, "Value should be zero or positive");
        return this;
    }

    /// <summary>
    /// The default selects the overload: with one, the reader gets it as fallback; without one, the
    /// attribute is required.
    /// </summary>
    protected override Validated<int> Read(ItemBlueprint blueprint) => DefaultValue.TryGetValue(out var value)
        ? Validate.ShouldHasIntAttr(blueprint, Name, value)
        : Validate.ShouldHasIntAttr(blueprint, Name);
}

/// <summary>A whole number that may be missing.</summary>
public sealed class IntOptAttribute(BundlePath name) : BlueprintAttribute<Option<int>>(name, default)
{
    protected override Validated<Option<int>> Read(ItemBlueprint blueprint) => Validate.ShouldHasOptIntAttr(blueprint, Name);
}

public sealed class DoubleAttribute(BundlePath name, Option<double> defaultValue) : BlueprintAttribute<double>(name, defaultValue)
{
    /// <summary>
    /// The check covers the default too: Double("rate", 0).Positive() with no such attribute reads
    /// 0, and 0 &gt; 0 is false, so it ends in an error. NaN fails here and in NonNegative, as its
    /// comparisons are false.
    /// </summary>
    public DoubleAttribute Positive()
    {
        Demand(value => value > 0, "Value should be greater then zero");
        return this;
    }

    public DoubleAttribute NonNegative()
    {
        Demand(value => value >= 0, "Value should be zero or positive");
        return this;
    }

    /// <summary>
    /// The default stands in only for a missing attribute. One that is present goes to the reader
    /// even if it is malformed, so the default does not hide a bad value.
    /// </summary>
    protected override Validated<double> Read(ItemBlueprint blueprint) => DefaultValue.IsExists && IsAbsent(blueprint)
        ? Validated.Success(DefaultValue.Value)
        : Validate.ShouldHasDoubleAttr(blueprint, Name);
}

/// <summary>A number that may be missing.</summary>
public sealed class DoubleOptAttribute(BundlePath name) : BlueprintAttribute<Option<double>>(name, default)
{
    protected override Validated<Option<double>> Read(ItemBlueprint blueprint) => Validate.ShouldHasOptDoubleAttr(blueprint, Name);
}

/// <summary>A text that names a member of an enumeration.</summary>
public sealed class EnumAttribute<T>(BundlePath name, Option<T> defaultValue) : BlueprintAttribute<T>(name, defaultValue)
    where T : struct, Enum
{
    /// <summary>
    /// An absent attribute without a default also goes to the reader, which is left to report it.
    /// </summary>
    protected override Validated<T> Read(ItemBlueprint blueprint) => DefaultValue.IsExists && IsAbsent(blueprint)
        ? Validated.Success(DefaultValue.Value)
        : Validate.ShouldHasEnumAttr<T>(blueprint, Name);
}
